#include "game/GameController.h"

#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "game/GardenLoader.h"
#include "game/Preloader.h"
#include "game/rules/StoryUnlocks.h"
#include "game/rules/TimeManager.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "prestige/rules/AscensionCanisters.h"
#include "rewards/rules/OneOffEffects.h"
#include "save/SaveRepairs.h"
#include "save/SaveRestore.h"
#include "tree/nodes/ConnectionUpdates.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/LifeTile.h"
#include "tree/nodes/TreeBuilder.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

// -- The start: what is needed before the first frame ...

void GameController::OnCreate() {
    live = this;
    GameControllerBase::OnCreate();
    FindParts();
    RegisterWorld();
    LoadProgress();
    StartEconomy();
    SetUpScreens();
    SetUpViews();
    BuildTree();
}

void GameController::FindParts() {
    Preloader::bLoadComplete = Preloader::bStartViewReady = false;
    camHandler = object().GetInChildren<CameraHandler>(Inactive::Include);
    TimeManager::instance();
}

void GameController::RegisterWorld() {
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
}

void GameController::LoadProgress() {
    constexpr int ALL_CONTENT = 7;
    SaveSystem::InitSave();
    if (!Calculator::isAscending) PatchGlitches();
    "primary_lock_level"_item->SetOwned(ALL_CONTENT);
}

void GameController::StartEconomy() {
    EconomyLoop::instance();
    Calculator::OnItemBought.Connect(this, [](ItemInfo& item) {
        GiveOneOffGift(item);
        if (ItemDefs::LinkedModulesToGlitch().Find(item.type)) UpdateGlitchNodes();
    });
    OnWorldLoaded.Raise();
}

void GameController::SetUpScreens() { initTracker.InitObject(&ui()); }

void GameController::BuildTree() {
    TreeBuilder* builder = Get<TreeBuilder>();
    if (!builder) return;
    builder->OnNodeFinishSpawn.Connect(this, [this] {
        Preloader::bLoadComplete = true;
        CompletePendingViewLoad();
        if (auto* gardens = Get<GardenLoader>()) gardens->InitiateGardenLoad();
    });
    auto treeOf = [this](GameViewID id) {
        auto* view = dynamic_cast<TreeView*>(GetView(id));
        return view ? view->Tree() : nullptr;
    };
    builder->InitBuildFromTree(treeOf(GameViewID::TREE), treeOf(GameViewID::ASCENSION));
}

// -- ... and what comes with it.

void GameController::OnStart() {
    ShowStartView();
    CatchUpUnlocks();
    GameViewTechTree::SetCurrentInfo(nullptr);
    clocks().SetTimeScale(1);
    ui().EnableUIInput();
    StartBase();
    SetAutoBuySpeed();
    SaveRestore::SafteyCheck();
}

void GameController::ShowStartView() {
    bool hasPlayed = Calculator::HasPrestigedMainSim() || Calculator::statTotal > 0;
    if (hasPlayed) PlayerPrefsUtil::SetInt("FirstRun", 1);
    currentViewID = GameViewID::NONE;
    if (Calculator::isAscending) return ShowReborn();
    LoadView(PlayerPrefsUtil::GetInt("FirstRun") == 0 ? GameViewID::INTRO : GameViewID::EARTH);
    Preloader::bStartViewReady = true;

    // Once in a run of the program, the player is welcomed.
    static Lasting<bool> isWelcome = true;
    AudioController& audio = AudioController::getSingleton();
    bool isWelcomed = currentViewID == GameViewID::EARTH && std::exchange(*isWelcome, false);
    audio.PlayBgmInterlude(isWelcomed ? "bgmWelcome" : audio.GetIDForBgm());
}

// Between two worlds there is only the reality engine. It comes as soon as its tree is built.
void GameController::ShowReborn() {
    TimeManager::instance().ResetIdleTimer();
    if (GameView* tree = GetView(GameViewID::TREE)) tree->lastCamPos.reset();
    LoadView(GameViewID::ASCENSION);
    StartRoutine(StartRecoveryCR(AscensionCanisters::PayForLastRun()));
}

void GameController::CatchUpUnlocks() {
    AscensionCanisters::PayForLastRun();
    CheckReptileUnlock();
    UpdateGlitchNodes();
}

// -- While it runs

void GameController::OnFrame() {
    auto update = [](ItemInfo& item) {
        if (item.lifeTile) item.lifeTile->Refresh();
    };
    ConnectionUpdates::Handle(update, [&] {
        for (auto& [id, item] : ItemInfo::items()) update(*item);
    });
    HandleKeys();
}

void SetAutoBuySpeed() { LifeTile::autoBuyRate = "a_buy_speed"_item->OwnsAnyAmountOf() ? 0.018f : 0.1f; }

void GameController::OnDestroy() {
    pending.reset();
    currentViewID = GameViewID::NONE;
    GameControllerBase::OnDestroy();
}

}   // namespace game
