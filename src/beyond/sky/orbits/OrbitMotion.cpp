/*
 * Advances a body's phase with the sky's time, turns the phase into a position on its path and
 * decides how strongly its trail shows. The clock must run before the position is solved, or the
 * body lags by a frame. Bindings supply the planes and the solved position where they exist, and
 * the component's own references are used otherwise. Trail strength is worked out from the
 * camera's distance and handed to the line.
 */
#include "beyond/sky/orbits/OrbitMotion.h"

#include "beyond/sky/lines/BeyondLineOrbit.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "beyond/sky/rules/Ramps.h"
#include "beyond/sky/rules/SpaceTime.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

void OrbitMotion::OnCreate() {
    bindings = Get<OrbitBindings>();
    manager = object().GetInParents<OrbitMotionManager>(Inactive::Include);
    SolarRegistry::Join(object());
    // `bindings` must be set by now, since ReferencePlane() reads it. Without a plane the clock
    // stays off and no trail is made, but the body has already joined the registry.
    if (!ReferencePlane()) {
        LogError("OrbitMotion: NULL reference plane! OrbMotion Disabling: {}", object().name);
        orbitActive = false;
        return;
    }
    if (distNearFadeStart >= distFarFadeStart) {
        LogError("OrbitMotion: trails fade -- near/far fade starts probably reversed! near={}, far={}, this={}",
                 distNearFadeStart, distFarFadeStart, object().name);
    }
    if (!distOverideFadeTarget) distOverideFadeTarget = ReferencePlane();
    if (hasTrail) trail = BeyondLineOrbit::AddTo(*this);
}

void OrbitMotion::OnDisable() {
    if (trail) trail->HideAtOnce();
}

SceneObject* OrbitMotion::ReferencePlane() const {
    return bindings && bindings->referencePlane ? bindings->referencePlane.Get() : orbitingObject.Get();
}

SceneObject* OrbitMotion::OrbitParent() const {
    SceneObject* plane = bindings ? bindings->ParentReferencePlane() : nullptr;
    // A body measured in the garden itself has no plane from its bindings, so it also falls back
    // to orbitObj.
    return plane ? plane : orbitObj.Get();
}

SceneObject* OrbitMotion::OrbitParentIgnoreReferenceSystem() const {
    return bindings ? bindings->ParentReferencePlaneIgnoringReferenceSystem() : nullptr;
}

void OrbitMotion::SetOrbitalPath(IOrbitalPath* path) { orbitalPath = path; }

// The phase stays between 0 and 1, so that rounding doesn't swallow a frame's step after a million days.
void OrbitMotion::TryUpdateClock() {
    if (!orbitActive) return;
    double days = (ignoreSpacetime ? 1 : SpaceTime::Speed()) * clocks().DeltaTime();
    if (!orbitalPath) {
        // Without a path there is no position to solve, but Revolutions() still advances: with a
        // period of 3, one day adds a third.
        if (days > 0) orbitProgress += days / orbitPeriod;
        return;
    }
    orbitProgress = orbitalPath->SolveUAtTime(0, days, orbitProgress);
    // Taking the floor works in both directions: 1.25 becomes 0.25 and one more orbit, -0.1
    // becomes 0.9 and one less. Revolutions() stays continuous either way. An open path has no
    // orbits to count, so its phase isn't wrapped.
    double completed = orbitalPath->IsClosed() ? std::floor(orbitProgress) : 0;
    orbitProgress -= completed;
    wholeOrbits += completed;
    // The path is told last, so that it gets the wrapped phase.
    orbitalPath->HandleOrbitalU(orbitProgress);
}

DVector3 OrbitMotion::SolveOrbitalPositionAtU(double u, bool bFromMeanAnomaly) const {
    return orbitalPath ? orbitalPath->SolveOrbitAtU(u, bFromMeanAnomaly) : DVector3();
}

int OrbitMotion::CalcVisibility() const {
    double squared = bindings ? bindings->realSolution.SqrMagnitude() : 0;
    // The test for a positive reach is needed because squares lose the sign: a reach of -1 would
    // otherwise match within a distance of 1. Without bindings the distance is 0, so a positive
    // reach always matches.
    auto isWithin = [=](double reach) { return reach > 0 && squared <= reach * reach; };
    return (isWithin(maxRenderDistance) ? SolarGardenObject::Visible_Model_Full : 0) |
           (isWithin(maxTrailRenderDistance) ? SolarGardenObject::Visible_Trails_Full : 0);
}

// With the default values the trail is strongest from 100 to 5000, and fades out towards 50 on the
// near side and 7000 on the far side. The near side is tested first, so the near start must be
// below the far start, which OnCreate() checks.
float OrbitMotion::DistanceFadeAlpha(double distance) const {
    if (distDisableAbove >= 0 && distance > distDisableAbove) return 0;
    if (distance <= distNearFadeStart) {
        // `gone` is the part of the fade that is complete: 0 keeps the greatest alpha, 1 gives the
        // least.
        double gone = Ramps::FadeOut(distance, distNearFadeStart * (1 - distNearFadeRangeFraction), distNearFadeStart);
        return glm::mix(distFadeMaxAlpha, distNearMinAlpha, float(gone));
    }
    double gone = Ramps::FadeIn(distance, distFarFadeStart, distFarFadeStart * (1 + distFarFadeRangeFraction));
    return glm::mix(distFadeMaxAlpha, distFarMinAlpha, float(gone));
}

bool OrbitMotion::IsTrailSwitchedOff() const {
    return disableTrail || GetHideTrailsTemporarily() || (manager && manager->bHack_DisableAllTrails);
}

void OrbitMotion::UpdateTrails() {
    if (!trail) return;
    const SceneObject* plane = ReferencePlane();
    // The plane's state counts too, because the body stays active for its moons while its plane is
    // hidden.
    bool isWanted = IsActive() && !IsTrailSwitchedOff() && plane && plane->IsActive();
    const SceneObject* measured = distOverideFadeTarget.Get();
    // The camera sits at the engine's origin, so the length of a world position is its distance
    // from the camera.
    float alpha = measured ? DistanceFadeAlpha(DVector3(measured->WorldPosition()).Magnitude()) : distFadeMaxAlpha;
    // An unwanted trail is still updated, with an alpha of 0, so that it learns that it must not
    // show.
    trail->DoUpdateWorkload(isWanted ? alpha : 0);
}

// The Sun is found by name, so this gives null until its OrbitBindings have been created.
SceneObject* OrbitMotionManager::GetSunBase() { return OrbitBindings::LookupNamedSolarTransform("s_sol"); }

}   // namespace game
