#include "beyond/sky/camera/SolarGardenCameraModule.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Property.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

static void TellShadersOfSun(const Vector3& position) {
    static const PropertyId SUN("_SpotLightWorldPosition");
    sharedProperties().Set(SUN, Vector4(position, 0));
}

SolarGardenCameraModule::SolarGardenCameraModule(GameViewBeyondGarden& garden,
                                                 const Quill::CameraLogic::CameraRigContext& parts,
                                                 SolarTransform target, double orbitRadius)
    : owningGarden(garden),
      tOuter(parts.dampTransform),
      tInner(parts.cameraTransform.object()),
      rig(tOuter, tInner, garden, std::move(target), orbitRadius) {
    constexpr int SAMPLES = 2000;
    for (int line : {IFloatingOrigin, ICam, ITOuter, ITarget}) dpo.SetPerSamplePlot(line, SAMPLES);
    // The camera is inside these samples, whose boxes would cover the whole picture.
    for (int line : {IFloatingOrigin, ICam}) dpo.GetRecorder(line).localPlotStyle.setDrawPointBoxes = false;
}

void SolarGardenCameraModule::OnEnterModule() {
    sOuterOther.StoreTransformLocal(tOuter);
    sInnerOther.StoreTransformLocal(tInner);
    sOuterMe.ApplyToLocal(tOuter);
    sInnerMe.ApplyToLocal(tInner);
    rig.EnterModel();
}

void SolarGardenCameraModule::OnExitModule() {
    sOuterMe.StoreTransformLocal(tOuter);
    sInnerMe.StoreTransformLocal(tInner);
    sOuterOther.ApplyToLocal(tOuter);
    sInnerOther.ApplyToLocal(tInner);
    TellShadersOfSun(Vector3(0));
}

void SolarGardenCameraModule::UpdateLogic(float seconds) {
    rig.Update(seconds);
    owningGarden.SolveGardenObjects();
    TellShadersOfSun(sunPosition);
    if (useDebugPlot) UpdatePlot(seconds);
    bLookAtTargetChanged = false;
}

Vector3 SolarGardenCameraModule::GetRotationEuler() const { return EulerAngles(tOuter.Rotation()); }

// -- The camera's target

void SolarGardenCameraModule::SetUserLookAtTarget(SceneObject* target, bool isInstant) {
    bool isFirst = !std::exchange(internalTarget, target);
    if (!target)
        return LogError("SetUserLookAtTarget(null): should use StopFollowingLookAtTarget if that was intended");
    SolarTransform newTarget(*target);
    bLookAtTargetChanged = newTarget.GetWorldCameraAnchor() != rig.GetTarget().GetWorldCameraAnchor();
    rig.SetNewTarget(newTarget, rig.orbitRadiusTarget, isFirst || isInstant);
}

CameraHandlerTarget* SolarGardenCameraModule::PickChangedCHT(std::string_view forceItemID) const {
    const ItemInfo* wanted = forceItemID.empty() ? GameViewTechTree::CurrentInfo() : &ItemInfo::FindItem(forceItemID);
    if (!wanted) return nullptr;
    if (wanted->owned() < 1) {
        LogInfo("SKIP TRANSITION TO {}: none owned!", wanted->type);
        return nullptr;
    }
    return owningGarden.FindTargetOf(wanted->type);
}

void SolarGardenCameraModule::CheckForChangedSelection(bool forceInstant, bool keepDistance,
                                                       std::string_view forceItemID) {
    if (!owningGarden.IsActive()) return LogError("CheckForChangedSelection: garden not active!");
    CameraHandlerTarget* newCHT = PickChangedCHT(forceItemID);
    if (newCHT && CameraHandlerTarget::lastTarget != newCHT) TryToSelectCHT(*newCHT, keepDistance, forceInstant);
}

void SolarGardenCameraModule::TryToSelectCHT(CameraHandlerTarget& newCHT, bool bKeepDistance, bool forceInstant) {
    double distance = -1;
    if (bKeepDistance && CameraHandlerTarget::lastTarget)
        distance = std::max<double>(std::sqrt(newCHT.GetCameraDistanceSquared()), newCHT.GetMinCameraDist());
    if (auto* body = newCHT.Get<GardenObject>()) body->Select();
    newCHT.ApplyCamSettingsAdvanced(-1, true, float(distance), forceInstant);
}

SolarGardenObject* SolarGardenCameraModule::GetActiveSolarGardenObject() {
    if (CameraHandlerTarget::lastTarget) internalTarget = CameraHandlerTarget::lastTarget->object();
    if (resolvedTarget != internalTarget || !activeEntry) {
        resolvedTarget = internalTarget;
        activeEntry = owningGarden.ResolveSGO(internalTarget.Get(), true);
    }
    return activeEntry.Get();
}

double SolarGardenCameraModule::CalculateCameraDistance() const {
    if (CameraHandlerTarget::lastTarget) return std::sqrt(CameraHandlerTarget::lastTarget->GetCameraDistanceSquared());
    LogError("CalculateCameraDistance: lastTarget is null!");
    return 100;
}

// -- A plot of the camera's path, for tools

void SolarGardenCameraModule::SetDebugState(bool showsPlot, const SolarGardenCameraDebugState& lines) {
    useDebugPlot = showsPlot;
    if (!showsPlot) return;
    dpo.SetRecorderVisible(IFloatingOrigin, lines.showFloatingOrigin);
    dpo.SetRecorderVisible(ICam, lines.showCameraTransform);
    dpo.SetRecorderVisible(ITOuter, lines.showTOuter);
    dpo.SetRecorderVisible(ITarget, lines.showTarget);
}

void SolarGardenCameraModule::UpdatePlot(float seconds) {
    constexpr float POINT_SIZE = 15, AXIS_LENGTH = 25, INTERVAL = 0.1f, DURATION = 5;
    Vector3 camera = rig.GetFloatingOrigin().ToVec3(), target = rig.GetFloatingOriginTarget().ToVec3();
    dpo.GetPlotEntry(IFloatingOrigin).CapturePoint(camera);
    dpo.GetPlotEntry(ICam).CaptureTR(camera, tInner.WorldRotation());
    dpo.GetPlotEntry(ITOuter).CaptureTR(target, tOuter.WorldRotation());
    dpo.GetPlotEntry(ITarget).CapturePoint(target);
    dpo.EasyUpdate(seconds, INTERVAL, DURATION, bLookAtTargetChanged);
    dpo.SetGlobalTranslation(-camera);
    dpo.EasyDrawGizmos(AXIS_LENGTH, POINT_SIZE, true);
}

}   // namespace game
