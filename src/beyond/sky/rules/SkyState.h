#pragma once

#include "core/DVector3.h"
#include "engine/scene/Component.h"

namespace game {

using Quill::Util::DVector3;

class BeyondNearFarController;
class OrbitBindings;
class SolarHierarchy;

// Values that all parts of the solar garden share. They end with the scene, so every visit to the Beyond begins alike.
class SkyState final : public engine::Component {
public:
    // -- Bodies

    DVector3 floatingOrigin;   // the camera's true position; in the engine the camera stays at 0
    std::map<std::string, engine::Ref<engine::SceneObject>, std::less<>> namedBodies;
    std::vector<engine::Ref<OrbitBindings>> registeredSuns;
    bool bWarnedMissingSun = false;
    engine::Ref<engine::SceneObject> sunFinder;
    engine::Ref<SolarHierarchy> theSolSystem;
    float globalSizeU = 0;   // 0 is enlarged, 1 true size
    engine::Event<> OnResize;

    // -- What is shown

    engine::Ref<BeyondNearFarController> defaultBNFC, lastBNFC;
    bool lastWasNear = false;
    int starLevel = 0, showLineLevel = -1;
    int lineArtHiders = 0, gardenResets = 0;
    bool bHideTrailsTemporarily = false, orbitLinesCulled = false;
    bool allowOverlay = true;
    bool inRankUpCutscene = false;
};

// The state of the active scene, made at the first call. Not to be called while a scene is taken down.
SkyState& skyState();

}   // namespace game
