/*
 * Adds a pointer finder that goes through the hits of a ray and passes over colliders of garden
 * objects until it meets a marked one.
 */
#include "tree/gardens/life/BeforeAnimals.h"

#include "engine/canvas/Pointers.h"
#include "engine/physics/Collider.h"
#include "tree/gardens/life/GardenObject.h"

using namespace engine;

namespace game {

namespace {

std::optional<PointerHit> FindBeforeAnimals(Vector2 screenPoint) {
    Camera* camera = Camera::Main();
    if (!camera || !camera->takesPointers) return {};
    for (const RayHit& hit : CastRayThrough(camera->ScreenToRay(screenPoint))) {
        if (hit.collider->Get<BeforeAnimals>())
            return PointerHit{.object = &hit.collider->object(), .camera = camera, .position = hit.point};
        if (!hit.collider->object().GetInParents<GardenObject>(Inactive::Include)) return {};
    }
    return {};
}

}   // namespace

void BeforeAnimals::OnCreate() {
    // The static is initialised once for all instances, so many marked objects still add a single
    // finder.
    [[maybe_unused]] static const bool isFound = (pointers().AddFinder(-1, FindBeforeAnimals), true);
}

}   // namespace game
