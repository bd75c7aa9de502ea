// The tools of developers and testers. As the game is shipped, none of them opens and none has a widget.

#include "beyond/constellations/Constellation_Node.h"
#include "beyond/constellations/GameViewConstellationGarden.h"
#include "beyond/rules/Beyond.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "core/TreeLoadingProfile.h"
#include "debug/menu/DebugGates.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rules/BeyondDebugController.h"
#include "debug/rules/BeyondJumpSaves.h"
#include "debug/rules/Cheats.h"
#include "debug/rules/DebugController.h"
#include "debug/rules/ModeGates.h"
#include "debug/rules/PressSaveManager.h"
#include "debug/saves/BeyondJumpUI.h"
#include "debug/saves/ConventionSaveManager.h"
#include "debug/saves/PressSaveMenu.h"
#include "debug/tools/CompletionTimers.h"
#include "debug/tools/HiddenCodes.h"
#include "debug/tools/LockReset.h"
#include "debug/tools/StoreDebugUI.h"
#include "debug/tools/TrailerBuddy.h"
#include "engine/physics/Collider.h"
#include "gallery/garden/TreeStoryBtn.h"
#include "menu/settings/Credits.h"
#include "online/rules/backend/BackendLogin.h"
#include "save/SaveFileIO.h"
#include "save/tools/SaveHashes.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/ConnectionUpdates.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Open sets it and FirstFrame uses it up.
Lasting<bool> isFirstStart = false;   // the first start with this data folder

// Shared by the check at the start and the button in the settings, so that both offer jumps under
// the same conditions.
bool OffersJumps() { return GameScene::IsBeyond() && Constants::Feature_BetaOrDebug(); }

// -- Rules

void Open(const Mortal& run) {
    BackendLogin::OnDebugAllowed.Connect(&run, DebugController::EnableZurDebugOverride);
    OnCreditsShown.Connect(&run, DebugGestures::AddTo);
    std::error_code ignored;
    // With the error code, exists doesn't throw. A file that can't be examined counts as missing,
    // and so as a first start. Only the current slot is looked at.
    isFirstStart = !exists(SaveFileIO::GetSaveSlotFilename(SaveFileIO::GetCurrentSaveSlotIndex()), ignored);
}

void Close() {
    // The snapshot is null unless something was recorded, so an ordinary run prints nothing.
    if (const auto* capture = TreeLoadingProfile::Snapshot()) fmt::print(stderr, "{}", capture->Report());
}

void Load(SaveFile& save) {
    // The hash is worked out inside the condition, so that loading doesn't pay for it while the
    // switch is off.
    if (SaveFileIO::LogSaveLoadAndHashes) LogInfo("[Save] Loaded {}", SaveFileIO::GenerateSHA256Hash(save));
}

void Start(Simulation& simulation) {
    Beyond::OnBeyondReset.Connect(&simulation, BeyondJumpSaveController::GenerateJumpPoint);
}

// -- Shows

void ShowCheats(const Component& owner) {
    // Cheats change items from outside the views, so the connections and the game state are told
    // to refresh.
    Cheats::OnItemsChanged.Connect(&owner, [] {
        ConnectionUpdates::TriggerUpdateAll();
        GameStateManager::TriggerGSMRefresh();
    });
    BeyondDebugController::OnConstellationUnlocked.Connect(&owner, [](ItemInfo& constellation) {
        auto* sky = FindLoaded<GameViewConstellationGarden>();
        // Does nothing while the garden isn't loaded or has no node for this constellation.
        if (Constellation_Node* node = sky ? sky->NodeOf(constellation) : nullptr) node->RevealWhole();
    });
}

// Adds a tile above the root of the tree. It shows with the debug objects.
void AddEventTile(SceneObject& world) {
    // Inactive objects are searched, too, because the tree's view may be hidden while the scene is
    // put together.
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    if (!tree) return;
    SceneObject& tile = tree->object().AddChild("event tile");
    tile.SetPosition({0, 4, 0});
    tile.Add<CircleCollider>().radius = 1;
    tile.Add<TreeStoryBtn>();
    // The world keeps the gate, not the tile, so that hiding the tile doesn't switch off its own
    // keeper.
    PutBehind(DebugGates::DebugGameObject, tile, &world);
}

void AddToScene(SceneObject& world) {
    // Comes before the event tile is added, since the tile's gate enters it in the
    // DebugController's list once it starts.
    DebugController::Clean();
    ShowCheats(world.Add<DebugMenu>());
    if (GameScene::IsMainSim()) {
        world.Add<CompletionTimers>();
        if (DebugController::CheckDebugMode()) AddEventTile(world);
    }
    if (Constants::Feature_NotProd()) ui().hudCanvasGroup->object().Add<HideHUD>();
    if (ConventionSaveManager::IsWanted()) world.Add<ConventionSaveManager>();
    // The order matters: CheckPressModeOnce is asked only where press mode is allowed at all.
    if (PressSaveManager::AllowPressMode() && PressSaveManager::CheckPressModeOnce()) world.Add<PressSaveMenu>();
}

void AddToHud(Hud& hud) {
    if (Constants::Feature_NotProd()) AddStoreDebugUI(*hud.left);
}

void FirstFrame() {
    AddHiddenFeatures();
    if (GameScene::IsMainSim()) DebugController::CheckDebug();
    if (TrailerBuddy::ShowTrailerBuddy) TrailerBuddy::Spawn();
    if (OffersJumps()) BeyondJumpUI::CheckAtStart();

    ConventionSaveManager* convention = ConventionSaveManager::i.Get();
    // The exchange stands first, so the flag is spent by this call even if there is no convention
    // manager or it declines. A later first frame then can't open the picker again.
    if (std::exchange(*isFirstStart, false) && convention && convention->AutoSetSave()) {
        convention->OpenConventionSaveManager();
        // The picker opened by itself here, so its close button is taken away as well.
        convention->HideCloseButton();
    }
}

void AddToSettings(SceneObject& list) {
    if (GameScene::IsMainSim()) AddLockReset(list);
    if (OffersJumps()) Look::AddButton(list, "Beyond Jump", Look::PREMIUM, BeyondJumpUI::ShowJumpPanel);
    // At most one of the two buttons is added: the convention manager goes before the press menu,
    // which is looked for only when there is no such manager.
    if (ConventionSaveManager::i) {
        Look::AddButton(list, "save_pick_title", Look::MAIN, {})
            .object()
            .Add<ShowInConventionMode>([](ShowInConventionMode& button) { button.allowInCannedSaveMode = false; });
    } else if (Ref<PressSaveMenu> menu = FindLoaded<PressSaveMenu>()) {
        Look::AddButton(list, "save_pick_title", Look::MAIN, [menu] { menu->OpenPressSaveMenu(); });
    }
}

// The functions above are local to this namespace, so the rest of the game reaches them through
// these hooks. The object is made with the other static objects; a new hook has to be entered here
// to be called.
const RegisterRoom room("debug", {.open = Open,
                                  .close = Close,
                                  .load = Load,
                                  .start = Start,
                                  .addToScene = AddToScene,
                                  .addToHud = AddToHud,
                                  .firstFrame = FirstFrame,
                                  .addToSettings = AddToSettings});

}   // namespace

}   // namespace game
