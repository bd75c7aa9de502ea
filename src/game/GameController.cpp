#include "game/GameController.h"

#include "economy/EconomyLoop.h"
#include "engine/base/Log.h"
#include "game/GameScene.h"
#include "game/TimeManager.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "presentation/CameraHandler.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveRepairs.h"
#include "tree/GameViewTechTree.h"
#include "tree/ItemTree.h"
#include "tree/TreeBuilder.h"

using namespace engine;

namespace game {

void GameController::OnCreate() {
    live = this;
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    autoSavePause = SaveSystem::PauseAutoSave();
    camHandler = object().GetInChildren<CameraHandler>(Inactive::Include);
    TimeManager::instance();
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    SaveSystem::InitSave();
    PatchGlitches();
    "primary_lock_level"_item->SetOwned(7);
    EconomyLoop::instance();
    SetUpGardens();
    auto* tree = dynamic_cast<GameViewTechTree*>(GetView(GameViewID::TREE));
    if (tree) Get<TreeBuilder>()->InitBuildFromTree(*tree->Tree());
}

void GameController::OnStart() {
    currentViewID = GameViewID::NONE;
    LoadView(GameViewID::TREE);
    autoSavePause.EndWithOlder();
    SaveSystem::CompleteSaveDeletion();
}

void GameController::OnDestroy() {
    initTracker.CleanupAll();
    currentViewID = GameViewID::NONE;
    GameScene::InvalidateSimulation();
    ItemInfo::Clean();
}

// -- Views

void GameController::SetUpGardens() {
    for (GameView* view : object().GetAllInChildren<GameView>(Inactive::Include)) {
        gameViews.emplace(view->viewID, view);
        initTracker.InitObject(view);
    }
}

GameView* GameController::GetView(GameViewID id) const {
    auto found = gameViews.find(id);
    return found == gameViews.end() ? nullptr : found->second.Get();
}

GameView* GameController::CurrentView() { return live ? live->GetView(currentViewID) : nullptr; }

void GameController::LoadView(GameViewID id, ItemInfo* info) {
    GameView* view = GetView(id);
    if (!view) return LogError("There is no view {}", int(id));
    bool isNew = id != currentViewID;
    if (isNew) {
        prevViewID = currentViewID;
        if (GameView* before = CurrentView()) before->Unload();
    }
    currentViewID = id;
    if (isNew && !view->enterSfx.empty()) AudioController::getSingleton().PlaySfx(view->enterSfx);
    view->Load(info);
    OnViewChange.Raise(id);
}

}   // namespace game
