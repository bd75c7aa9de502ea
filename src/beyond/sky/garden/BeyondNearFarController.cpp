/*
 * Picks the controller that fits the camera's distance from the focused body and applies its star
 * and line levels. RunUpdate finds the nearest controller at or above the focus, ApplyFarness
 * measures the distance from there, and ResolveFarnessController may pass the decision up the
 * chain of far parents. The last choice is kept in the shared sky state, so the levels are set
 * only when it changes.
 */
#include "beyond/sky/garden/BeyondNearFarController.h"

#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/sky/looks/LoadMilkyway.h"
#include "beyond/sky/orbits/ApplyFloatingOrigin.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "engine/base/Log.h"
#include "tree/gardens/life/GameStateManager.h"

using namespace engine;

namespace game {

void BeyondNearFarController::OnCreate() {
    if (!farParentController && !isExpectedRoot)
        LogWarning("WARN: BNFC: !isExpectedRoot, but farParentController is null!: {}", object().name);
    if (isDefault) skyState().defaultBNFC = this;
    location = Get<ITruePosition>();
    // A true position on the object itself comes first; the target of a CelestialLocation is only
    // the fallback.
    if (auto* coordinates = Get<CelestialLocation>(); coordinates && !location) location = coordinates->target;
    if (!location)
        LogError("BNFC: no location component (missing OrbitBindings AND ApplyFloatingOrigin)!: {}", object().name);
}

void BeyondNearFarController::RunUpdate(SolarRegistry& registry, SolarGardenObject& focus) {
    BeyondNearFarController* controller = nullptr;
    // The walk starts at the focus itself and goes up through its parents. Bodies without a scene
    // object are passed over, and the default controller serves when the walk finds none.
    for (SolarGardenObject* body = &focus; body && !controller; body = registry.GetParentSGO(*body))
        controller = body->go ? body->go->Get<BeyondNearFarController>() : nullptr;
    if (!controller) controller = skyState().defaultBNFC.Get();
    if (!controller) return LogError("BNFC: <not found>");
    controller->ApplyFarness();
}

bool BeyondNearFarController::IsUnlocked() const {
    return !unlockCondition || unlockCondition->IsUnlocked(whichUnlockInstruction);
}

// The same distance is tested at each step, not measured again. With far distances of 100 and then
// 1000, a distance of 500 climbs once and stops. A locked or absent parent ends the climb, even if
// the camera is far.
BeyondNearFarController& BeyondNearFarController::ResolveFarnessController(double distance) {
    bool climbs = !IsNear(distance) && farParentController && farParentController->IsUnlocked();
    return climbs ? farParentController->ResolveFarnessController(distance) : *this;
}

void BeyondNearFarController::ProcessObject(SceneObject& object, bool bShow) const {
    object.SetActive(bShow);
    auto bracket = objectToBracketDict.find(&object);
    if (bracket != objectToBracketDict.end() && bracket->second) bracket->second->SetActive(bShow);
}

void BeyondNearFarController::ApplyFarness() {
    SkyState& sky = skyState();
    double distance = ((location ? location->GetRealSolution() : DVector3()) - sky.floatingOrigin).Magnitude();
    // NaN fails each comparison, so it would count as far for any controller with a positive
    // farDistance and climb the chain.
    if (std::isnan(distance)) {
        LogError("dist too far? {} -> (float) NaN!: {}", distance, float(distance));
        distance = 102;
    }
    BeyondNearFarController& inForce = ResolveFarnessController(distance);
    // Nearness is compared as well, because the same controller can stay in force while the camera
    // crosses its farDistance.
    if (sky.lastBNFC == &inForce && sky.lastWasNear == inForce.IsNear(distance)) return;
    sky.lastBNFC = inForce;
    sky.lastWasNear = inForce.IsNear(distance);
    LoadMilkyway::SetStarLevel(inForce.showStarsLevel);
    SpaceLineArt::SetShowLineLevel(inForce.showLineLevel);
}

}   // namespace game
