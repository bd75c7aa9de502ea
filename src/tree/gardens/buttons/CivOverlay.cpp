/*
 * Keeps a marker over a garden object and fades it with the camera's distance. AddTo sets up the
 * layer, GetGeneratorOverlay puts a marker in it, and Init ties that to its object. From then on,
 * each frame works out one presence, which decides how visible the marker is, whether it takes
 * taps and whether it tracks its target.
 */
#include "tree/gardens/buttons/CivOverlay.h"

#include "core/GameController.h"
#include "core/NewLife.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameView.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

void CivOverlayController::AddTo(SceneObject& layer) {
    SceneObject& markers = AddRect(layer, "Markers").object();
    markers.MoveToBack();
    instance = markers.Add<CivOverlayController>();
}

// Each call makes a new marker; it doesn't look for an earlier one.
CivOverlay& CivOverlayController::GetGeneratorOverlay(GardenObject& obj) const {
    constexpr float SIZE = 40;
    std::string name = "marker of " + obj.object().name;
    Image& lens = Look::AddLens(object(), name, obj.item ? obj.item->icon() : nullptr, obj.overlayColor, SIZE);
    lens.takesPointer = true;
    lens.rect().PlaceAt(CENTER, {0, 0}, Vector2(SIZE));
    CivOverlay& marker = lens.object().Add<CivOverlay>();
    marker.Init(obj);
    return marker;
}

void CivOverlay::Init(GardenObject& obj) {
    gardenObj = obj;
    group = object().Add<CanvasGroup>();
    // Stays invisible until OnAfterFrame has worked out the first presence.
    group->SetAlpha(0);
    OverlayTracker& tracker = object().Add<OverlayTracker>();
    tracker.target = obj.CamHandlerTarget().TargetTransform();
    tracker.worldOffset = obj.civOverlayWorldOffset;
}

// Full at minDist and gone at maxDist: with 10 and 30, a distance of 25 gives 0.25. Equal
// distances give 0 instead of a division by zero.
float CivOverlay::Presence(float distance, float minDist, float maxDist) {
    return minDist == maxDist ? 0 : std::clamp((distance - maxDist) / (minDist - maxDist), 0.f, 1.f);
}

float CivOverlay::Presence() const {
    if (!gardenObj->IsActive() || GameController::currentViewID != GameViewID::GARDEN_MAN) return 0;
    if (!CameraHandlerTarget::allowSelectionGlobal || PhotoManager::IsLoaded() || newLifeInProgress) return 0;
    // Comes after the checks above, so those hide markers on the map too.
    if (GameController::CurrentView()->mapViewActive) return 1;
    float distance =
        glm::distance(GameController::camHandler->cam().object().WorldPosition(), gardenObj->Body().WorldPosition());
    return Presence(distance, gardenObj->minCivDist, gardenObj->maxCivDist);
}

void CivOverlay::OnAfterFrame() {
    if (!gardenObj) return object().Destroy();
    float presence = Presence();
    // A presence of 0 isn't skipped: the alpha is 0 from the start, and the tracker and the
    // blocking of taps still have to be switched off.
    if (presence == group->Alpha() && presence > 0) return;
    group->SetAlpha(presence);
    group->SetBlocksPointer(presence > 0);
    Get<OverlayTracker>()->SetEnabled(presence > 0);
}

void CivOverlay::OnPointerClick(PointerEvent&) {
    if (!gardenObj) return;
    gardenObj->Select();
    gardenObj->CamHandlerTarget().ApplyCamSettings();
}

}   // namespace game
