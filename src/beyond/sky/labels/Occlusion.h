#pragma once

#include "beyond/sky/labels/SolarBracketConfig.h"

namespace game {

// What the occlusion of labels needs to know of an overlay.
struct OccludableLabel : engine::Mortal {
    engine::Rect cachedRect;
    int cachedImportance = 1;    // the label with the smaller number stays
    bool wasValidRect = false;   // the label lies in front of the camera
    const SolarBracketConfig::DistanceCase* distanceCase = nullptr;
    engine::Ref<engine::SceneObject> sourceTemplateRoot;   // the body that the label belongs to

    int occluderCount = 0;   // how many labels hide this one
    engine::Ref<OccludableLabel> lastOccluder;
};

// Where two labels overlap, the more important one stays, and of two equals the earlier in this list. A label that has
// hidden another one goes on hiding it while they overlap, so that they don't take turns.
void SolveOcclusion(std::span<OccludableLabel* const> labels);

}   // namespace game
