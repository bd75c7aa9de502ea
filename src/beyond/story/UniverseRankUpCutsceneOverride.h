#pragma once

#include "engine/scene/Component.h"

// What an object says about the cutscenes in which it has a part.
namespace game {

// On a region of the Beyond: which moves the camera leaves out when a new rank reaches it.
class UniverseRankUpCutsceneOverride final : public engine::Component {
public:
    bool disableCutsceneCSO = false;        // the region's own orientation doesn't count
    bool disableCutsceneRotation = false;   // no turn at the start
    bool doRotationLaterInstead = false;    // that turn comes when the camera sets off instead
    bool disableCameraPanUp = false;        // no turn, pan and tilt towards the region
    bool disableCutsceneZoomIn = false;     // no first zoom, if that would go nearer
};

}   // namespace game
