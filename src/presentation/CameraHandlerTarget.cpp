#include "presentation/CameraHandlerTarget.h"

#include "core/AngleUtil.h"
#include "game/GameController.h"
#include "presentation/CameraHandler.h"
#include "tree/GameViewTechTree.h"

using namespace engine;

namespace game {

void CameraHandlerTarget::TakePointer(const PointerEvent& event, ApplySettings on) {
    if (CanSelectWithPointer() && !event.isDragging && applySettings == on) ApplyCamSettings();
}

// How one moves around this target, and how far one can zoom.
void CameraHandlerTarget::SetUpView(GameView& view) const {
    bool isPanned = allowPan && view.mapViewActive;
    view.camMovement = isPanned ? GameView::CamMovement::XZPan : GameView::CamMovement::Spin;
    if (isPanned) {
        view.SetFovLimits(panMinFov, panMaxFov);
    } else if (spinFov) {
        view.SetFovLimits(spinFov->first, spinFov->second);
    } else {
        view.RestoreMinMaxFov();
    }
}

void CameraHandlerTarget::ApplyCamSettings(float overrideDuration, bool, float overrideCamDist) {
    CameraHandler* camera = GameController::camHandler.Get();
    if (!camera) return;
    GameView* view = GameController::CurrentView();
    if (view) {
        SetUpView(*view);
        if (view->mapViewActive) overrideDuration = 0;
        camera->RefreshClipPlanes(this);
    }
    bool isPanned = view && view->camMovement == GameView::CamMovement::XZPan;
    SceneObject& place = TargetTransform();
    Vector3 way = place.WorldPosition() - camera->cam().object().WorldPosition();
    if (rotateAwayFromCenter && glm::distance(place.WorldPosition(), camera->GetRootPosition()) > 1) {
        camera->SetRotateY(VectorUtility::VectorToAngle(way));
    }

    if (isPanned) {
        view->EnforceMapCameraBounds();
        camera->SetViewHeight(panCamHeight);
        camera->SetCamDistance(panCamDist);
        camera->goFollowing = camera->focusTransform = nullptr;
        camera->focusCHT = nullptr;
    } else {
        camera->PlaceAt(place.WorldPosition());
        camera->SetViewHeight(followHeight3);
        camera->SetCamDistance(overrideCamDist > 0 ? overrideCamDist : followCamDist4);
        camera->goFollowing = camera->focusTransform = place;
        camera->focusCHT = this;
        camera->SetTargetHelper(&place, false);
    }

    bool hasDuration = overrideDuration >= 0;
    camera->LookSmoothing(hasDuration ? overrideDuration : followSmoothTime2,
                          hasDuration ? overrideDuration : lookSmoothTime3);
    camera->lockLooking = false;
    float newFov = isPanned ? (panMinFov + panMaxFov) / 2 : fov;
    camera->ZoomTo(newFov, hasDuration ? overrideDuration : followSmoothTime2);
    if (view) view->fov = newFov;
    lastTarget = this;
}

CameraHandlerTarget* ResolveCHT(const SceneObject& object) {
    if (auto* pointer = object.Get<CameraHandlerTargetPointer>()) return pointer->referenceTarget.Get();
    return object.Get<CameraHandlerTarget>();
}

void DoCancelSelectionHelper() {
    GameView* view = GameController::CurrentView();
    if (!view || !GameController::camHandler) return;
    GameController::camHandler->SetRotateX(0);
    GameViewTechTree::SetCurrentInfo(nullptr);
    if (CameraHandlerTarget* target = ResolveCHT(view->object())) target->ApplyCamSettings();
}

}   // namespace game
