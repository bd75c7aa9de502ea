#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

// Tools for laying out a scene by hand; play uses none of them.
namespace game {

// While a probe lives, the ground of a scene is all that rays meet; afterwards, rays meet only what takes the player's
// touches.
class GroundProbe {
public:
    explicit GroundProbe(engine::Scene& scene) : scene(scene) { ToggleGroundColliders(scene, true); }
    ~GroundProbe() { ToggleGroundColliders(scene, false); }
    GroundProbe(const GroundProbe&) = delete;

    static void ToggleGroundColliders(const engine::Scene& scene, bool groundValue);
    // The ground below the point, or up to 50 above it.
    std::optional<engine::Vector3> Below(const engine::Vector3& point) const;
    // Without ground, the object goes to the height 0.
    void Drop(engine::SceneObject& object, const engine::Vector3& offset = {0, 0, 0}) const;

private:
    engine::Scene& scene;
};

}   // namespace game
