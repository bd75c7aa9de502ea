/*
 * Places objects that have a fixed true position, and lets them stand as bodies in the solar
 * registry. On creation an object enters the registry above it, which later calls Place() with the
 * floating origin. Celestial coordinates take the same path, as they are turned into a true
 * position on the target.
 */
#include "beyond/sky/orbits/ApplyFloatingOrigin.h"

#include "beyond/sky/orbits/OrbitBindings.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

void ApplyFloatingOrigin::OnCreate() {
    // This must be read before the first Place(), which overwrites the position.
    if (bCaptureTruePositionAtStart) truePosition = DVector3(ResolveTransform().WorldPosition());
    SolarRegistry* registry = SolarRegistry::Above(object());
    if (!registry) return;
    registry->KeepPlaced(*this);
    if (dontRegister) return;
    SceneObject& body = registry->TryResolveAFOTarget(GetRegistrationTarget());
    // A mere part of another body doesn't register that body, but its camera target is still added
    // as an alias below.
    if (&body == &object()) registry->RegisterForSGO(body);
    if (overrideCameraTargetPosition) registry->RegisterAliasForSGO(body, *overrideCameraTargetPosition);
}

DVector3 ApplyFloatingOrigin::GetRealSolutionCameraOffset() const {
    if (!overrideCameraTargetPosition) return truePosition;
    Vector4 aim(overrideCameraTargetPosition->WorldPosition(), 1);
    // In the object's own space the floating origin drops out. An aim at (0, 2, 0) there and a
    // true position of (10, 0, 0) give (10, 2, 0).
    return truePosition + DVector3(Vector3(glm::inverse(object().WorldMatrix()) * aim));
}

void ApplyFloatingOrigin::Place(const DVector3& floatingOrigin) const {
    // A local position is enough: all parents of a body stay at the engine's origin.
    ResolveTransform().SetPosition((truePosition - floatingOrigin).ToVec3());
}

SceneObject* ApplyFloatingOrigin::TryResolveTemplateRoot(SceneObject& part) {
    auto* placed = part.Get<ApplyFloatingOrigin>();
    if (placed && placed->registerRoot) return placed->registerRoot.Get();
    return part.Get<OrbitBindings>() ? &part : part.Parent();
}

// -- Coordinates

void CelestialLocation::OnCreate() {
    SyncPosition();
    SolarRegistry::Join(object());
}

void CelestialLocation::SyncPosition() {
    if (!target) return LogError("The coordinates of {} have nothing to place", object().name);
    target->SetTruePosition(coordinate.ConvertToPosition());
}

}   // namespace game
