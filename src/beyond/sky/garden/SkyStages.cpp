#include "beyond/sky/garden/SkyStages.h"

#include "beyond/sky/garden/Beyond_Cam_Layers.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/hud/SpaceTimeController.h"
#include "beyond/sky/labels/BeyondOverlayController.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/Turns.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

void NewLifeCutsceneOverride::Apply(float overrideDuration, bool playSound, CameraHandlerTarget& originalCHT) const {
    (useCHT ? *useCHT : originalCHT).ApplyCamSettings(overrideDuration, playSound, overrideDistance);
}

void SkyRevealStage::Begin(double timeRate) {
    SpaceTime::EnterNewLife(timeRate);
    hider = SpaceLineArt::AcquireHider();
    Get<GameViewBeyondGarden>()->bDisableSyncTarget = true;
    BeyondOverlayController::allowOverlay() = false;
}

void SkyRevealStage::PlaceCamera(GardenObject& life) {
    CameraHandlerTarget& target = life.CamHandlerTarget();
    auto* framing = target.Get<NewLifeCutsceneOverride>();
    if (!framing || !framing->disableCameraRotationPart) swayingSince = clocks().RealTime();
    framing ? framing->Apply(-1, true, target) : target.ApplyCamSettings(-1, true);
}

// The camera sways to and fro, so that it stays on the body's day side.
void SkyRevealStage::OnFrame() {
    constexpr double FASTEST = 3, PERIOD = 90;   // degrees a second, and seconds
    if (!swayingSince) return;
    double part = (clocks().RealTime() - *swayingSince) / PERIOD;
    auto degrees = float(FASTEST * std::cos(2 * glm::pi<double>() * part));
    turning = Get<GameViewBeyondGarden>()->GetSolarCamera().QueueRotation(AboutAxis(Y_AXIS, degrees), 1, true);
}

void SkyRevealStage::StopSwaying() {
    swayingSince.reset();
    turning.Cancel();
}

void SkyRevealStage::OnCardConfirmed() {
    StopSwaying();
    BeyondOverlayController::allowOverlay() = true;
}

void SkyRevealStage::End() {
    SpaceTime::ExitNewLife();
    hider.Exit();
    StopSwaying();
    if (scene().IsUnloading()) return;
    auto* garden = Get<GameViewBeyondGarden>();
    garden->bDisableSyncTarget = false;
    if (garden->IsActive()) Get<Beyond_Cam_Layers>()->UnCullCachedBeyondGarden();
}

void SkyPhotoStage::ShowOrbits(bool areShown) {
    hider = areShown ? SpaceLineArtHider() : SpaceLineArt::AcquireHider();
    OrbitMotion::SetHideTrailsTemporarily(!areShown);
}

void SkyPhotoStage::ShowOverlays(bool areShown) { BeyondOverlayController::allowOverlay() = areShown; }

void SkyPhotoStage::HoldTime(bool isHeld) {
    SpeedModifier& modifier = SpaceTime::AllocModifier("beyondPhotoModifier");
    modifier.Scalar = 0.0001;
    modifier.Enabled = isHeld;
    isHeld ? SpaceTime::InstallModifier(modifier) : SpaceTime::RemoveModifier(modifier);
}

void SkyPhotoStage::AddSpaceTimeControls(SceneObject& place) {
    if (place.GetInChildren<SpaceTimeSlave>(Inactive::Include)) return;
    SceneObject& controls = AddRect(place, "space-time of the photo").object();
    controls.Add<SpaceTimeSlave>();
    RectOf(controls).SetAnchors(TOP).SetPivot(TOP);
}

// Gives the speed of time back; all else ends with the scene.
void SkyPhotoStage::OnDestroy() { HoldTime(false); }

void BeyondRankupFlipRotateDirection::ApplyLogic() const {
    if (masterEnable && flipRotationAxis) flipRotationAxis->axis = -flipRotationAxis->axis;
}

}   // namespace game
