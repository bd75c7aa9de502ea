/*
 * Finds the ground under a point with a ray cast straight down, once colliders have been switched
 * so that rays meet the ground alone.
 */
#include "tree/gardens/building/GroundTools.h"

#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

// A collider counts as ground if it has no WorldTouchHandler above it. False enables exactly the
// others, whatever was enabled before.
void GroundProbe::ToggleGroundColliders(const Scene& scene, bool groundValue) {
    for (const auto& top : scene.Objects()) {
        for (Collider* collider : top->GetAllInChildren<Collider>())
            collider->SetEnabled(bool(collider->object().GetInParents<WorldTouchHandler>()) != groundValue);
    }
}

std::optional<Vector3> GroundProbe::Below(const Vector3& point) const {
    constexpr float ABOVE = 50;
    constexpr uint32_t IGNORED_LAYER = 2;
    // For a point at height 3, the ray runs from 53 down to -47.
    std::optional<RayHit> hit = CastRay({point + Y_AXIS * ABOVE, -Y_AXIS}, 2 * ABOVE, ~(1u << IGNORED_LAYER));
    return hit ? std::optional(hit->point) : std::nullopt;
}

void GroundProbe::Drop(SceneObject& object, const Vector3& offset) const {
    Vector3 place = object.WorldPosition();
    std::optional<Vector3> ground = Below(place);
    object.SetWorldPosition(ground ? *ground + offset : Vector3(place.x, 0, place.z));
}

}   // namespace game
