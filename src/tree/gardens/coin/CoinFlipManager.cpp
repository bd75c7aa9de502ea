/*
 * Begins and ends the coin game and steers the camera through it. Entering makes the coin if there
 * is none, swaps the garden's colliders for the play area's, hides the HUD and holds the selection
 * locks. EndGame gives all this back, both when the player leaves the game and when the component
 * is disabled. In between, the coin reports its flip through FlipBegan, BeginDescent and
 * FlipEnded, which do nothing unless a game is loaded.
 */
#include "tree/gardens/coin/CoinFlipManager.h"

#include "core/GameController.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraSmoothTarget.h"
#include "tree/gardens/coin/CoinFlipCoin.h"
#include "tree/gardens/coin/CoinFlipUI.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

void CoinFlipArea::OnPointerClick(PointerEvent&) {
    if (!PhotoManager::IsLoaded()) CoinFlipManager::instance->EnterCoinFlipMode();
}

// The length of the matrix's first column is the scale along x. A table with 13 there gives 2, and
// camera distances and the recovery depth double.
float CoinFlipManager::WorldScale() const { return glm::length(Vector3(object().WorldMatrix()[0])) / USUAL_SCALE; }

bool CoinFlipManager::HasFallenBelowGarden(const Vector3& position, const Vector3& spawn) const {
    return position.y < spawn.y - recoveryDepth * WorldScale();
}

// -- Beginning and end

void CoinFlipManager::OnCreate() {
    instance = this;
    GameController::OnStepBack.Connect(this, [this](bool& isTaken) {
        if (!isLoaded) return;
        // Marks the step back as used up, so that it ends the game and isn't taken for something
        // else.
        isTaken = true;
        ExitCoinFlipMode();
    });
}

void CoinFlipManager::CreateCoin() {
    SceneObject& made = coinPrefab.Make(object());
    made.SetWorldPosition(coinDummy->WorldPosition());
    coinDummy->Destroy();
    coinFollower->target = made;
    // Puts the follower on the coin at once, so the camera doesn't start from wherever the
    // follower stood.
    coinFollower->object().SetWorldPosition(made.WorldPosition());
    coin = made.Get<CoinFlipCoin>();
    // Has to come after the coin is placed, because Init makes the present place its home.
    coin->Init();
}

void CoinFlipManager::EnterCoinFlipMode() {
    // Further taps during a game do nothing. Otherwise lastTarget would be overwritten with the
    // coin's follower.
    if (std::exchange(isLoaded, true)) return;
    if (!coin) CreateCoin();
    lastTarget = GameController::camHandler->focusTransform;
    GardenObject::Deselect();
    SetPlayAreaActive(true);
    // Must follow SetPlayAreaActive, which can switch off the coin's own colliders along with the
    // rest of the view's.
    coin->ToggleColliders(true);

    CameraHandlerTarget& closeUp = *coin->Get<CameraHandlerTarget>();
    closeUp.followCamDist4 = WorldScale() * 6.5f;
    closeUp.followHeight3 = WorldScale() * 5.5f;
    closeUp.ApplyCamSettings();
    MoveCamera(6.5f, 1.75f, 5.5f, 2.13f);
    FollowCoin(0);

    hud = ui().HideHud();
    if (!flipUI) flipUI = CoinFlipUI::AddTo(ui().object());
    flipUI->Load();
    selection = {GardenObject::allowSelectGlobal.Forbid(), CameraHandlerTarget::allowSelectionGlobal.Forbid()};
}

// Gives back what the game has taken.
void CoinFlipManager::EndGame() {
    isFlipping = isLoaded = false;
    // Replacing the holds with empty ones releases both locks.
    selection = {};
    // The camera may already be gone when the scene is closing.
    if (CameraHandler* camera = GameController::camHandler.Get()) {
        camera->PanTo(camera->GetRootPosition(), 0.3f);
        camera->focusTransform = lastTarget;
        camera->focusCHT = nullptr;
    }
    if (flipUI) flipUI->Unload();
    hud.End();
    SetPlayAreaActive(false);
    if (!coin) return;
    coin->ResetCoinPosition();
    // Comes after SetPlayAreaActive, which may have switched the coin's colliders back on.
    coin->ToggleColliders(false);
}

void CoinFlipManager::ExitCoinFlipMode() {
    if (!isLoaded) return;
    EndGame();
    // Follows EndGame, so the selection locks are already released. OnDisable skips this step and
    // the HUD change.
    DoCancelSelectionHelper();   // plays the sound of a swipe, too
    ui().hud->SetState(HudState::Minimized);
}

// Called when the player has left the garden, or the scene.
void CoinFlipManager::OnDisable() {
    if (isLoaded) EndGame();
}

void CoinFlipManager::SetPlayAreaActive(bool active) {
    auto turn = [](const std::vector<Ref<Collider>>& colliders, bool on) {
        for (const Ref<Collider>& collider : colliders)
            if (collider) collider->SetEnabled(on);
    };
    // Records the enabled colliders just once per game. A second call would find them switched off
    // and lose track of them.
    if (active && gardenSelectionColliders.empty()) {
        for (Collider* collider : object().GetInParents<GameView>()->object().GetAllInChildren<Collider>())
            if (collider->IsEnabled()) gardenSelectionColliders.emplace_back(collider);
    }
    turn(gardenSelectionColliders, !active);
    // The play area goes last, so a collider in both lists ends up on during the game and off
    // after it.
    turn(playAreaColliders, active);
    if (!active) gardenSelectionColliders.clear();
    if (auto* physics = Get<ManualPhysics>()) physics->SetEnabled(active);
}

// -- The camera

void CoinFlipManager::MoveCamera(float distance, float distanceTime, float height, float heightTime) const {
    GameController::camHandler->MoveCamDistance(WorldScale() * distance, distanceTime);
    GameController::camHandler->MoveViewHeight(WorldScale() * height, heightTime);
}

void CoinFlipManager::FollowCoin(float smoothTime) const {
    CameraHandler& camera = *GameController::camHandler;
    // The camera pans to the follower, not to the coin itself. A time of 0 is used on entering,
    // 0.6 when a flip begins.
    camera.PanTo(coinFollower->object().WorldPosition(), smoothTime);
    camera.goFollowing = camera.focusTransform = coinFollower->object();
}

void CoinFlipManager::FlipBegan() {
    if (!isLoaded) return;
    isFlipping = true;
    flipUI->Unload();
    FollowCoin(0.6f);
    MoveCamera(34.5f, 1.35f, -2, 4.54f);
}

void CoinFlipManager::BeginDescent() {
    // The flag keeps the camera still if a descent is reported outside a flip.
    if (isLoaded && isFlipping) MoveCamera(5.5f, 3.35f, 5.5f, 2.34f);
}

void CoinFlipManager::FlipEnded() {
    if (!isLoaded) return;
    isFlipping = false;
    flipUI->Load();
    MoveCamera(8.5f, 1.15f, 5.5f, 2.34f);
}

}   // namespace game
