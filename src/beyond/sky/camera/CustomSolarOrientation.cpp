/*
 * Tells from which side a body wants to be seen. OnCreate switches the component off if it has no
 * source for an orientation, AppliesNow tests that switch along with the new life and the
 * cutscene, and GetWorldTargetCameraOrientation works the orientation out afresh at each call.
 */
#include "beyond/sky/camera/CustomSolarOrientation.h"

#include "beyond/sky/camera/UniverseRankUpCutsceneOverride.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "core/NewLife.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void CustomSolarOrientation::OnCreate() {
    if (matchOrientation || (focusTarget && Get<OrbitBindings>())) return;
    if (focusTarget) {
        LogError(
            "WARN: CustomSolarOrientation has no matchOrientation, and lacks an OrbitBindings - you must manually "
            "create and bind the matchOrientation transform if we don't have an OrbitBindings. It should be a child of "
            "whatever gets moved by the floating origin stuff. Typically for a star thats a CelestialLocation.");
    } else {
        LogError("WARN: CustomSolarOrientation has no matchOrientation nor focusTarget!");
    }
    SetEnabled(false);
}

bool CustomSolarOrientation::AppliesNow() const {
    if (!enableCSO || !IsEnabled()) return false;
    if (onlyApplyDuringNewLife) return newLifeInProgress;
    auto* rankUp = skyState().inRankUpCutscene ? Get<UniverseRankUpCutsceneOverride>() : nullptr;
    return !rankUp || !rankUp->disableCutsceneCSO;
}

Quaternion CustomSolarOrientation::GetWorldTargetCameraOrientation() const {
    auto* own = focusTarget ? Get<OrbitBindings>() : nullptr;
    // The view runs from focusTarget to the body, so the camera stands on focusTarget's side. As
    // the right-hand factor, focusOffset turns the view about its own axes.
    if (own)
        return LookRotation((own->realSolution - focusTarget->realSolution).Normalized().ToVec3()) * Euler(focusOffset);
    return matchOrientation ? matchOrientation->WorldRotation() : Quaternion(1, 0, 0, 0);
}

}   // namespace game
