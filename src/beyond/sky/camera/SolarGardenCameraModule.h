#pragma once

#include "beyond/sky/camera/SolarCameraRig.h"
#include "beyond/sky/debug/DebugPlot.h"
#include "tree/camera/ICameraModule.h"

namespace game {

class GameViewBeyondGarden;
class SolarGardenObject;

// Which lines the plot of the camera shows.
struct SolarGardenCameraDebugState {
    bool showFloatingOrigin = true, showCameraTransform = true, showTOuter = true, showTarget = true;
};

// Leads the game's camera while the solar garden is shown. Its UpdateLogic drives the whole garden: first the rig
// moves, then the bodies are placed.
class SolarGardenCameraModule final : public Quill::CameraLogic::ICameraModule {
public:
    SolarGardenCameraModule(GameViewBeyondGarden& garden, const Quill::CameraLogic::CameraRigContext& parts,
                            SolarTransform target, double orbitRadius);

    SolarCameraRig& Rig() { return rig; }

    void OnEnterModule() override;
    void OnExitModule() override;
    void UpdateLogic(float seconds) override;
    engine::Vector3 GetRotationEuler() const override;
    void SetRotationEuler(engine::Vector3 degrees) override { rig.SetRotationEuler(degrees); }
    void OnDragStart() override { rig.OnDragStart(); }
    void CompleteMovementInstantly() override {}
    void SetCamDistance(double targetDistance) override { rig.orbitRadiusTarget = targetDistance; }
    double GetCameraZoomTarget() const override { return rig.orbitRadiusTarget; }
    void SetUserLookAtTarget(engine::SceneObject* target, bool isInstant) override;   // at once for the first target
    double GetCameraDistanceSquaredTo(const DVector3& position) const override { return position.SqrMagnitude(); }

    const DVector3& GetFloatingOrigin() const { return rig.GetFloatingOrigin(); }
    double GetCurrentOrbitalRadius() const { return rig.orbitRadius; }
    void SetSunPosition(const engine::Vector3& position) { sunPosition = position; }

    // -- For sequences

    CancelQueuedTerm QueueZoomTo(double zoomTarget, float duration) {
        return rig.QueueZoomTo(zoomTarget, duration, false);
    }
    CancelQueuedTerm QueueRotation(const engine::Quaternion& step, float duration, bool bInfinite) {
        return rig.QueueRotation(step, duration, bInfinite);
    }
    CancelQueuedTerm QueueRotation2(const engine::Quaternion& step, float duration, bool bInfinite) {
        return rig.QueueRotation2(step, duration, bInfinite);
    }
    CancelQueuedTerm QueueEulerLerp(const engine::Vector3& target, const engine::Vector3& mask, float duration,
                                    bool bInfinite = false) {
        return rig.QueueEulerLerp(target, mask, duration, bInfinite);
    }
    void CancelAllQueued() { rig.CancelAllQueued(); }

    // -- The camera's target

    // Goes to the body of this item or, without one, of the item whose card is open. The player must own the item.
    void CheckForChangedSelection(bool forceInstant, bool keepDistance, std::string_view forceItemID = "");
    void TryToSelectCHT(CameraHandlerTarget& newCHT, bool bKeepDistance, bool forceInstant);
    SolarGardenObject* GetActiveSolarGardenObject();

    // -- A plot of the camera's path, for tools

    enum PlotId { IFloatingOrigin = 4, ITOuter, ICam, ITarget };
    void SetDebugState(bool showsPlot, const SolarGardenCameraDebugState& lines);

    // --- For tests and tools

    DebugPlot& Plot() { return dpo; }

    // --- Called by nobody today

    double CalculateCameraDistance() const;   // the distance to the last target; 100 without one
    void ModifyOrbitDistance(double amount) { rig.orbitRadiusTarget += amount; }

private:
    CameraHandlerTarget* PickChangedCHT(std::string_view forceItemID) const;
    void UpdatePlot(float seconds);

    GameViewBeyondGarden& owningGarden;
    engine::SceneObject &tOuter, &tInner;
    SolarCameraRig rig;
    SaveTransformState sOuterMe, sInnerMe, sOuterOther, sInnerOther;
    engine::Ref<engine::SceneObject> internalTarget, resolvedTarget;
    engine::Ref<SolarGardenObject> activeEntry;   // the body of `resolvedTarget`
    engine::Vector3 sunPosition{0};

    DebugPlot dpo;
    bool useDebugPlot = false, bLookAtTargetChanged = false;
};

}   // namespace game
