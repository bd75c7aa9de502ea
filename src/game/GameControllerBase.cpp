/*
 * Runs a simulation's scene from start to end: OnCreate starts the simulation and builds the
 * scene, OnStart shows the first view, OnFrame refreshes tiles before it reads keys, and OnDestroy
 * clears the shared state. The tree may be finished later than OnCreate; FinishLoading then takes
 * up the view that was asked for meanwhile. Autosaving is paused in OnCreate and resumed by
 * StartBase, which OnStart calls.
 */
#include "game/GameControllerBase.h"

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/render/Camera.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/UIQualitySettings.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/ConnectionUpdates.h"
#include "tree/nodes/GameNodeMappingManager.h"
#include "tree/nodes/ItemTree.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TreeBuilder.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

static void InitGraphicsOnce() {
    static Lasting<bool> isDone = false;
    if (!std::exchange(*isDone, true)) UIQualitySettings::Init();
}

// Later steps read what earlier ones have made.
void GameControllerBase::OnCreate() {
    GameController::live = this;
    GameController::camHandler = object().GetInChildren<CameraHandler>(Inactive::Include);
    // Cleared before a view can be asked for: LoadView holds the trees back while bLoadComplete is
    // false.
    Preloader::bLoadComplete = Preloader::bStartViewReady = false;
    InitGraphicsOnce();
    surroundings().hasFog = false;
    autoSavePause = SaveSystem::PauseAutoSave();
    simulation = Simulation::Start(origin, EventName());
    AddShowsOfRooms();
    initTracker.InitObject(&ui());
    SetUpGardens(object());
    // This step and BuildTree look up views by id, so SetUpGardens has to register them first.
    RestoreTreeCamera();
    BuildTree();
}

void GameControllerBase::AddShowsOfRooms() {
    auto* hud = dynamic_cast<Hud*>(ui().hud.Get());
    BuildScope building;
    Rooms::Call(&Room::addToScene, object());
    if (hud) Rooms::Call(&Room::addToHud, *hud);
}

void GameControllerBase::BuildTree() {
    TreeBuilder* builder = Get<TreeBuilder>();
    if (!builder) return FinishLoading();
    // Connected before the build starts, so that a build that ends at once is heard too. Without a
    // builder, loading counts as finished right away.
    builder->OnNodeFinishSpawn.Connect(this, [this] { FinishLoading(); });
    auto treeOf = [this](GameViewID id) {
        auto* view = dynamic_cast<TreeView*>(GetView(id));
        return view ? view->Tree() : nullptr;
    };
    builder->InitBuildFromTree(treeOf(GameViewID::TREE), treeOf(GameViewID::ASCENSION));
}

void GameControllerBase::FinishLoading() {
    // Set before the pending view is loaded; otherwise LoadView would put a request for a tree
    // back into waiting.
    Preloader::bLoadComplete = true;
    CompletePendingViewLoad();
    Rooms::Call(&Room::treeIsBuilt);
    OnTreeBuilt();
}

void GameControllerBase::OnStart() {
    // With NONE as the current view the start view counts as new, even if the last scene ended in
    // the same one.
    GameController::currentViewID = GameViewID::NONE;
    ui().EnableUIInput();   // comes first: a cutscene that opens the game takes the input again
    ShowStartView();
    GameViewTechTree::SetCurrentInfo(nullptr);
    StartBase();
    GameController::SetAutoBuySpeed();
    Calculator::OnItemBought.Connect(this, [](ItemInfo& item) {
        if (item.type == "a_buy_speed"_id) GameController::SetAutoBuySpeed();
    });
    Rooms::Call(&Room::firstFrame);
}

// The scene is complete: from now on the game may be saved again.
void GameControllerBase::StartBase() {
    SaveSystem::CompleteSaveDeletion();
    autoSavePause.EndWithOlder();
}

void GameControllerBase::OnFrame() {
    auto update = [](ItemInfo& item) {
        if (item.lifeTile) item.lifeTile->Refresh();
    };
    ConnectionUpdates::Handle(update, [&] {
        for (auto& [id, item] : ItemInfo::items()) update(*item);
    });
    OnHandleDebugKeys();
    HandleKeys();
}

void GameControllerBase::OnDestroy() {
    pending.reset();
    initTracker.CleanupAll();
    // A newer controller has started its own simulation.
    if (GameController::instance() != this) return;
    // From here on the state belongs to whichever controller is live. An outdated one has to stop
    // above, or it would wipe the current view of its successor.
    GameController::live = nullptr;
    GameController::currentViewID = GameViewID::NONE;
    AudioController::OnUnloadSceneHandler();
    Tarn::Quill::GameNodeMappingManager::UnloadScene_ClearMappings();
    if (simulation) Simulation::End();
}

}   // namespace game
