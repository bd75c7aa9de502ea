#pragma once

#include "beyond/sky/labels/SolarBracketConfig.h"

namespace game {

// An overlay as its neighbours see it.
struct OccludableLabel : engine::Mortal {
    engine::Rect cachedRect;
    int cachedImportance = 1;    // the smaller wins
    bool wasValidRect = false;   // it lies in front of the camera
    const SolarBracketConfig::DistanceCase* distanceCase = nullptr;
    engine::Ref<engine::SceneObject> sourceTemplateRoot;   // its body

    int occluderCount = 0;   // it is hidden with more than 0
    engine::Ref<OccludableLabel> lastOccluder;
};

// Where two labels overlap, the more important one stays, and of two equals the earlier in this list. Who has hidden a
// label goes on doing so while they overlap, so that two don't take turns.
void SolveOcclusion(std::span<OccludableLabel* const> labels);

}   // namespace game
