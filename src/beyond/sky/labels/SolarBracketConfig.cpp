/*
 * Fills in the open bounds of the distance cases when created, and then answers which case fits a
 * squared distance.
 */
#include "beyond/sky/labels/SolarBracketConfig.h"

#include "engine/base/Log.h"
#include "tree/camera/CameraHandlerTarget.h"

using namespace engine;

namespace game {

// Both bounds belong to the case, so at a shared bound two neighbours match.
bool SolarBracketConfig::DistanceCase::CheckDistanceSquared(double squared) const {
    return enableCase && (minDistance < 0 || squared >= minDistance * minDistance) &&
           (maxDistance < 0 || squared <= maxDistance * maxDistance);
}

bool SolarBracketConfig::DistanceCase::Spares(const SceneObject* body) const {
    return std::ranges::any_of(dontOccludeOverlays, [=](const Ref<SceneObject>& spared) { return spared == body; });
}

// If case 0 ends at 100 and case 1 has UseAdjacentCase as its minimum, case 1 starts at 100. Where
// the neighbour is absent or just as open, std::max turns the -2 into -1, which means no limit.
void SolarBracketConfig::OnCreate() {
    for (size_t i = 0; i < distanceCases.size(); ++i) {
        DistanceCase& own = distanceCases[i];
        if (own.minDistance == UseAdjacentCase)
            own.minDistance = std::max(i > 0 ? distanceCases[i - 1].maxDistance : -1, IgnoreDistance);
        if (own.maxDistance == UseAdjacentCase)
            own.maxDistance =
                std::max(i + 1 < distanceCases.size() ? distanceCases[i + 1].minDistance : -1, IgnoreDistance);
    }
}

void SolarBracketConfig::OnStart() {
    if (!Get<CameraHandlerTarget>()) LogError("null cht for solarbracketconfig: {}", object().name);
}

const SolarBracketConfig::DistanceCase* SolarBracketConfig::GetDistanceSquaredCase(double squared) {
    if (lastCase && lastCase->CheckDistanceSquared(squared)) return lastCase;
    auto found =
        std::ranges::find_if(distanceCases, [=](const DistanceCase& one) { return one.CheckDistanceSquared(squared); });
    // lastCase points into distanceCases, so that vector must not grow or shrink once a case has
    // been answered.
    return lastCase = found == distanceCases.end() ? nullptr : &*found;
}

}   // namespace game
