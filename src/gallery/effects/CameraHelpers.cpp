/*
 * Ties objects, taps and screens to the game's camera. What needs the camera reaches it through
 * GameController::camHandler and does nothing while that is empty. SetCameraOffsets and
 * MagicCutsceneFixer remember what they changed, so that they can take back just that.
 */
#include "gallery/effects/CameraHelpers.h"

#include "core/GameController.h"
#include "engine/physics/Collider.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/hud/HudStage.h"
#include "tree/photo/PhotoManager.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

static std::optional<Vector3> CameraPlace() {
    const CameraHandler* handler = GameController::camHandler.Get();
    return handler ? std::optional(handler->cam().object().WorldPosition()) : std::nullopt;
}

void PlaceAtCameraLate::OnStart() { InitialPos = object().WorldPosition(); }

void PlaceAtCameraLate::OnAfterFrame() {
    // Mixes from the first place and not the current one, so the object does not drift: at mask
    // 0.5, start 10 and camera 30 give 20.
    if (auto camera = CameraPlace())
        object().SetWorldPosition(glm::mix(InitialPos, *camera, glm::clamp(LerpMask, 0.f, 1.f)));
}

void ScaleObjectByCamDistance::OnAfterFrame() {
    auto camera = CameraPlace();
    if (!camera) return;
    float distance = glm::distance(*camera, object().WorldPosition());
    // Equal limits would divide by zero.
    float part = maxDist == minDist ? 0 : std::clamp((distance - minDist) / (maxDist - minDist), 0.f, 1.f);
    object().SetScale(std::lerp(minScale * artisticMinScale, maxScale * artisticMaxScale, part));
}

void SetCameraOffsets::Trigger(bool bApply) {
    // A repeated call changes nothing, so an offset is not added twice. The offset is kept in
    // applied, so a revert takes off the same amount even after the screen has turned.
    if (!GameController::camHandler || std::exchange(bLastTriggered, bApply) == bApply) return;
    if (bApply) applied = UIManager::Orientation() == GameOrientation::Portrait ? portrait : landscape;
    Vector2& offset = GameController::camHandler->lensShiftOffset;
    if (op == ModifierOperator::OpAdd) offset += bApply ? applied : -applied;
    else if (bApply) offset = applied;
    else LogError("ApplyModifier: OpSet: NonRevertable!");
}

void CameraHideColliderWhenActive::OnFixedStep() {
    if (!cameraHandler || !cameraHandlerCollider || !GameController::camHandler) return;
    // Off while the camera follows this very target, on otherwise.
    cameraHandlerCollider->SetEnabled(GameController::camHandler->goFollowing != &cameraHandler->TargetTransform());
}

void MagicCutsceneFixer::OnEnable() {
    if (!bCaseTransitionCamera || !GameController::UI) return;
    hideUI = GameController::UI->object();
    hideUI->SetActive(false);
}

void MagicCutsceneFixer::OnDisable() {
    // hideUI is set only once OnEnable has hidden the screens.
    if (hideUI) hideUI->SetActive(true);
}

}   // namespace game
