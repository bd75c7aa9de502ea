#include "beyond/sky/camera/CustomSolarOrientation.h"

#include "beyond/sky/orbits/OrbitBindings.h"
#include "core/NewLife.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

void CustomSolarOrientation::OnCreate() {
    if (matchOrientation || (focusTarget && Get<OrbitBindings>())) return;
    LogError("WARN: CustomSolarOrientation has no matchOrientation{}! {}",
             focusTarget ? ", and lacks an OrbitBindings" : " nor focusTarget", object().name);
    SetEnabled(false);
}

bool CustomSolarOrientation::AppliesNow() const {
    if (!enableCSO || !IsEnabled()) return false;
    return onlyApplyDuringNewLife ? newLifeInProgress : !(disableCutsceneCSO && skyState().inRankUpCutscene);
}

Quaternion CustomSolarOrientation::GetWorldTargetCameraOrientation() const {
    auto* own = focusTarget ? Get<OrbitBindings>() : nullptr;
    if (own)
        return LookRotation((own->realSolution - focusTarget->realSolution).Normalized().ToVec3()) * Euler(focusOffset);
    return matchOrientation ? matchOrientation->WorldRotation() : Quaternion(1, 0, 0, 0);
}

}   // namespace game
