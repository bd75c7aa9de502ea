#pragma once

#include "engine/scene/Component.h"

namespace game {

// A component of a region of the Beyond. Says which moves the camera leaves out in the flight to that region.
class UniverseRankUpCutsceneOverride final : public engine::Component {
public:
    bool disableCutsceneCSO = false;        // the region's CustomSolarOrientation is ignored
    bool disableCutsceneRotation = false;   // no turn at the start
    bool doRotationLaterInstead = false;    // the turn comes when the camera sets off
    bool disableCameraPanUp = false;        // no turn, pan and tilt towards the region
    bool disableCutsceneZoomIn = false;     // no first zoom, if that would go nearer
};

}   // namespace game
