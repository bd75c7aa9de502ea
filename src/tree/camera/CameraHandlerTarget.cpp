#include "tree/camera/CameraHandlerTarget.h"

#include "beyond/sky/camera/SolarCameraUtil.h"
#include "chamber/singularity/SingularityNode.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/Geometry.h"
#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraReticule.h"
#include "tree/cinema/CinemaController.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/hud/HudStage.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

bool CameraHandlerTarget::CanSelectWithPointer() const {
    return allowSelection && allowSelectionGlobal && !object().GetInParents<Singularity_Node>(Inactive::Include);
}

void CameraHandlerTarget::TakePointer(const PointerEvent& event, ApplySettings on) {
    // Nobody means what has come below the hand since the last click.
    bool isMeant = !event.isDragging && !event.isStray;
    if (CanSelectWithPointer() && isMeant && applySettings == on) ApplyCamSettings();
}

// Sets how the player moves around this target, and how far the player can zoom.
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

// How much further away than usual the camera has to be for all of a target to be in the picture.
static float FartherForShape() {
    // The ratio of width to height in the narrowest picture in which the target fits at its own distance.
    constexpr float LEAST_SHAPE = 0.9f;
    // How much further the camera goes at most. On a low stage, the target has less room around it.
    constexpr float FURTHEST = 2.6f;
    Vector2 picture = GameController::camHandler->cam().PictureSize();
    Rect stage = HudStage::Area();
    float height = stage.IsEmpty() ? picture.y : stage.Height();
    return std::max(std::min(picture.y / height, FURTHEST), LEAST_SHAPE * picture.y / picture.x);
}

// What a map shows lies all around its middle. In a picture that is about square, the HUD would cover some of it.
static float FartherForMap() {
    constexpr float LEAST_SHAPE = 1.5f, FURTHEST = 1.2f;
    Vector2 picture = GameController::camHandler->cam().PictureSize();
    return std::max(FartherForShape(), std::min(LEAST_SHAPE * picture.y / picture.x, FURTHEST));
}

float CameraHandlerTarget::FittingDistance() const { return followCamDist4 * FartherForShape(); }

float CameraHandlerTarget::GetOverlayRadius() const {
    if (bracketRadius > 0) return bracketRadius * BracketTargetTransform().Scale().x * overlayRadiusScalar;
    float radius = 0;
    for (const Renderer* renderer : BracketTargetTransform().GetAllInChildren<Renderer>())
        radius = std::max(radius, renderer->Extent().w);
    return radius * overlayRadiusScalar;
}

MeshRenderer* CameraHandlerTarget::GetFirstRenderer() const {
    std::vector<MeshRenderer*> shown = object().GetAllInChildren<MeshRenderer>(Inactive::Include), marked;
    std::erase_if(shown, [](const MeshRenderer* renderer) { return !renderer->object().IsActive(); });
    std::ranges::copy_if(shown, std::back_inserter(marked),
                         [](const MeshRenderer* renderer) { return renderer->Get<CHTImportantRendererMarker>(); });
    if (marked.size() == 1) return marked.front();
    if (marked.size() > 1) LogError("ImportantRends Count > 1");
    return shown.empty() ? nullptr : shown.back();
}

Rect CameraHandlerTarget::ScreenRect() const {
    const Camera& eye = GameController::camHandler->cam();
    Vector3 place = BracketTargetTransform().WorldPosition();
    Vector3 corner = eye.object().WorldRotation() * Vector3(1, 1, 0) * GetOverlayRadius() * 0.75f;
    return {Vector2(eye.WorldToScreen(place - corner)), Vector2(eye.WorldToScreen(place + corner))};
}

std::optional<Rect> CameraHandlerTarget::GetScreenSpaceRectAdvanced() const {
    const Camera& eye = GameController::camHandler->cam();
    glm::dvec3 way = glm::dvec3(BracketTargetTransform().WorldPosition()) - glm::dvec3(eye.object().WorldPosition());
    way = glm::inverse(glm::dquat(eye.object().WorldRotation())) * way;
    if (!(way.z > 0)) return std::nullopt;
    Vector2 picture = eye.PictureSize();
    double pixelsAUnit = picture.y / (2 * way.z * std::tan(glm::radians(double(eye.fieldOfView)) / 2));
    Vector2 middle = picture * (0.5f - eye.lensShift) + Vector2(glm::dvec2(way) * pixelsAUnit);
    return Rect::Around(middle, Vector2(float(GetOverlayRadius() * pixelsAUnit)));
}

double CameraHandlerTarget::GetCameraDistanceSquared() const {
    return GameController::camHandler->CalcActualDistanceSquaredDoublePrecision(
        Quill::Util::DVector3(BracketTargetTransform().WorldPosition()));
}

void CameraHandlerTarget::Follow(CameraHandler& camera, float overrideCamDist, bool bInstant) {
    SceneObject& place = TargetTransform();
    if (SolarCameraUtil::IsSolarGarden()) {
        camera.SetCamDistance(overrideCamDist > 0 ? overrideCamDist : SolarCameraUtil::DistanceToLookFrom(*this));
    } else {
        camera.PlaceAt(place.WorldPosition());
        camera.SetViewHeight(followHeight3);
        camera.SetCamDistance(overrideCamDist > 0 ? overrideCamDist : FittingDistance());
        camera.goFollowing = camera.focusTransform = place;
    }
    camera.focusCHT = this;
    camera.SetTargetHelper(&place, bInstant);
}

void CameraHandlerTarget::ApplyCamSettingsAdvanced(float overrideDuration, bool playSound, float overrideCamDist,
                                                   bool bInstant) {
    CameraHandler* camera = GameController::camHandler.Get();
    if (!camera) return;
    GameView* view = GameController::CurrentView();
    if (view) {
        SetUpView(*view);
        // On a map, and in the main simulation's photo mode, the camera jumps to its place instead of gliding.
        if (view->mapViewActive || (GameScene::IsMainSim() && PhotoManager::IsLoaded())) {
            overrideDuration = 0;
            if (lastTarget != this) allowPan ? cinema().ExitRuzizudedEffect() : cinema().EnterRuzizudedEffect();
        }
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
        camera->SetViewHeight(panCamHeight * FartherForMap());
        camera->SetCamDistance(panCamDist * FartherForMap());
        camera->goFollowing = camera->focusTransform = nullptr;
        camera->focusCHT = nullptr;
    } else {
        Follow(*camera, overrideCamDist, bInstant);
    }

    bool hasDuration = overrideDuration >= 0;
    camera->LookSmoothing(hasDuration ? overrideDuration : followSmoothTime2,
                          hasDuration ? overrideDuration : lookSmoothTime3);
    camera->lockLooking = false;
    // A sequence may have moved the camera off its rig. In the solar system, the camera belongs off the rig.
    if (GameController::currentViewID != GameViewID::SOLAR) camera->cam().object().SetPosition(Vector3(0));
    float newFov = isPanned ? (panMinFov + panMaxFov) / 2 : fov;
    camera->ZoomTo(newFov, hasDuration ? overrideDuration : followSmoothTime2);
    if (view) view->fov = newFov;
    if (playSound && !PhotoManager::ShowsPhoto())
        AudioController::getSingleton().PlayOneOfMany(showReticule2 ? "SelectDino"_sound : "swipeOut"_sound);
    if (GameController::UI) GameController::UI->reticule->ShowFor(this);
    lastTarget = this;
}

CameraHandlerTarget* ResolveCHT(const SceneObject& object) {
    if (auto* pointer = object.Get<CameraHandlerTargetPointer>()) return pointer->referenceTarget.Get();
    return object.Get<CameraHandlerTarget>();
}

void DoCancelSelectionHelper() {
    GameView* view = GameController::CurrentView();
    if (!view || !GameController::camHandler) return;
    if (SolarCameraUtil::IsSolarGarden()) {
        if (SolarCameraUtil::HandleSolarCancel()) SolarCameraUtil::ShowTheWhole();
        return;
    }
    GardenObject::Deselect();
    GameViewTechTree::SetCurrentInfo(nullptr);
    GameController::camHandler->SetRotateX(0);
    if (CameraHandlerTarget* whole = ResolveCHT(view->object())) return whole->ApplyCamSettings();
    // A view without a target of its own also lets go of what the camera looked at.
    GameController::camHandler->focusCHT = nullptr;
    if (GameController::UI) GameController::UI->reticule->Hide();
}

}   // namespace game
