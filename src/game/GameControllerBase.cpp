#include "game/GameControllerBase.h"

#include "core/GameScene.h"
#include "engine/base/Lasting.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "ui/settings/UIQualitySettings.h"

using namespace engine;

namespace game {

static void InitGraphicsOnce() {
    static Lasting<bool> isDone = false;
    if (!std::exchange(*isDone, true)) UIQualitySettings::Init();
}

void GameControllerBase::OnCreate() {
    InitGraphicsOnce();
    GameScene::SetSimulation(simulation);
    autoSavePause = SaveSystem::PauseAutoSave();
    baseInstance = this;
    surroundings().hasFog = false;
}

void GameControllerBase::StartBase() {
    if (!std::exchange(bNeedStartBaseOnce, false)) return;
    SaveSystem::CompleteSaveDeletion();
    autoSavePause.EndWithOlder();
}

void GameControllerBase::OnDestroy() {
    initTracker.CleanupAll();
    // A newer controller has said which simulation runs, and filled the registry.
    if (baseInstance && !(baseInstance == this)) return;
    baseInstance = nullptr;
    AudioController::OnUnloadSceneHandler();
    ItemInfo::Clean();
    GameScene::InvalidateSimulation();
}

}   // namespace game
