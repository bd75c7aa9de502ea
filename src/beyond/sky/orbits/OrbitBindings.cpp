/*
 * Links each body to the plane in which its orbit is measured, and turns positions in that plane
 * into positions in the garden. Creation resets the body's objects, makes the equator plane if
 * needed and enters the body in the shared sky state and the registry. After that, a child asks
 * its parent's bindings for a plane, so the parent's reference and equator planes must be kept up
 * to date. The suns are kept in the same sky state, and the nearest one is searched for on demand.
 */
#include "beyond/sky/orbits/OrbitBindings.h"

#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "engine/base/Log.h"

using namespace engine;

namespace game {

void OrbitBindings::OnCreate() {
    // This comes first because it clears a parent that is the body itself, which would otherwise
    // make the body circle its own plane.
    CheckParent();
    // Offsets left in these objects would add to the solved position, turn and size, so each
    // starts from the identity. An object that isn't set is skipped.
    for (SceneObject* part : {&object(), referencePlane.Get(), scaleTarget.Get(), rotationTarget.Get()}) {
        if (!part) continue;
        part->SetPosition(Vector3(0));
        part->SetRotation({1, 0, 0, 0});
        part->SetScale(1);
    }
    if (!laplaceTarget && referencePlane) laplaceTarget = referencePlane->AddChild("LocalLaplace");
    if (!laplaceTarget) LogError("missing laplaceTarget: {}", object().name);
    config = Get<OrbitalConfig>();
    // Names are keys, so a later body with the same name takes the place of the earlier one.
    skyState().namedBodies[object().name] = object();
    if (isSun) SunManager::RegisterSun(*this);
    SolarRegistry::Join(object());
}

void OrbitBindings::CheckParent() {
    if (parentBindings == this) {
        LogError("OrbitBindings: WARN: parentBindings is self: {}", object().name);
        parentBindings = nullptr;
    }
    // A custom parent overrides the other planes, so their settings don't matter.
    if (customParentTransform) return;
    using enum OrbitalReferencePlane;
    // This only reports. ParentReferencePlane() gives null for such a value, and the orbit is then
    // measured in the garden itself.
    if (whichParentReferencePlane < DefaultMagic || whichParentReferencePlane > SystemEcliptic)
        LogError("OrbitalBindings: parent reference frame case unhandled: {}", int(whichParentReferencePlane));
    if (whichParentReferencePlane == LocalLaplacePlane && !parentBindings)
        LogError("LocalLaplacePlane relative: needs parent transform!: {}", object().name);
    if (whichParentReferencePlane == MeanOrbitalElements && !parentBindings)
        LogError("MeanOrbitalElements: needs parent transform!: {}", object().name);
}

SceneObject* OrbitBindings::ParentReferencePlane() const {
    if (customParentTransform) return customParentTransform.Get();
    if (!parentBindings) return nullptr;
    using enum OrbitalReferencePlane;
    bool isEquator = whichParentReferencePlane == DefaultMagic || whichParentReferencePlane == LocalLaplacePlane;
    if (isEquator) return parentBindings->laplaceTarget.Get();
    // SystemEcliptic gives null even if the body has a parent, which keeps the orbit around the
    // garden's origin.
    return whichParentReferencePlane == MeanOrbitalElements ? parentBindings->referencePlane.Get() : nullptr;
}

SceneObject* OrbitBindings::ParentReferencePlaneIgnoringReferenceSystem() const {
    if (customParentTransform) return customParentTransform.Get();
    return parentBindings ? parentBindings->referencePlane.Get() : nullptr;
}

Vector3 OrbitBindings::GetParentPosition() const {
    const SceneObject* plane = ParentReferencePlane();
    return plane ? plane->WorldPosition() : Vector3(0);
}

// Turns the local solution with the plane and then adds the parent's place, in doubles; the
// plane's scale plays no part. With the plane turned by 90 degrees about y and the parent at (100,
// 0, 0), a local (3, 0, 0) becomes (100, 0, -3).
DVector3 OrbitBindings::TransformChildParenting(const DVector3& localSolution) {
    SceneObject* plane = ParentReferencePlane();
    if (!plane) return localSolution;
    // The entry is kept between calls and looked up again if the plane changes or no entry was
    // found. `resolvedPlane` is set after the error check, so a plane that stays missing is
    // reported once, not in each frame.
    if (!parentEntry || resolvedPlane != plane) {
        SolarRegistry* registry = SolarRegistry::Above(object());
        parentEntry = registry ? registry->ResolveSGO(plane, true) : nullptr;
        if (!parentEntry && resolvedPlane != plane) LogError("Failed to find SGO for: {}", plane->name);
        resolvedPlane = plane;
    }
    glm::dvec3 turned =
        glm::dquat(plane->WorldRotation()) * glm::dvec3(localSolution.x, localSolution.y, localSolution.z);
    return DVector3(turned) + (parentEntry ? parentEntry->GetParentedSolution() : DVector3());
}

void OrbitBindings::UpdateLaplacePlane() {
    if (!laplaceTarget || !scaleTarget) return;
    Quaternion tilt = config ? config->GetRotationalPrefix() : Quaternion(1, 0, 0, 0);
    // The equator follows the scale target, not the rotation target below it, so the body's spin
    // doesn't carry its moons around. The tilt is applied in the scale target's own axes.
    laplaceTarget->SetWorldRotation(scaleTarget->WorldRotation() * tilt);
}

SceneObject* OrbitBindings::LookupNamedSolarTransform(std::string_view name) {
    auto found = skyState().namedBodies.find(name);
    return found == skyState().namedBodies.end() ? nullptr : found->second.Get();
}

SceneObject* GetReferencePlane(const SceneObject* body) {
    if (!body) return nullptr;
    auto* bindings = body->Get<OrbitBindings>();
    // Bindings without a reference plane don't end the search; the OrbitMotion may still name one.
    if (bindings && bindings->referencePlane) return bindings->referencePlane.Get();
    auto* motion = body->Get<OrbitMotion>();
    return motion ? motion->ReferencePlane() : nullptr;
}

// -- Suns

void SunManager::RegisterSun(OrbitBindings& sun) { skyState().registeredSuns.push_back(sun); }

void SunManager::UnregisterSun(OrbitBindings& sun) {
    std::vector<Ref<OrbitBindings>>& suns = skyState().registeredSuns;
    auto first = std::ranges::find(suns, &sun, &Ref<OrbitBindings>::Get);
    if (first != suns.end()) suns.erase(first);
}

OrbitBindings* SunManager::FindClosestSun() {
    SkyState& sky = skyState();
    OrbitBindings* closest = nullptr;
    double least = std::numeric_limits<double>::max();
    // Suns that are gone must leave the list before the loop uses its entries, and before the list
    // is tested for being empty.
    std::erase_if(sky.registeredSuns, [](const Ref<OrbitBindings>& sun) { return !sun; });
    for (const Ref<OrbitBindings>& sun : sky.registeredSuns) {
        // The plane is tested because the body itself stays active even when it isn't shown.
        if (!sun->referencePlane || !sun->referencePlane->IsActive()) continue;
        // Squares order the same way as distances. At equal distance the sun registered first
        // wins.
        double distance = (sun->realSolution - sky.floatingOrigin).SqrMagnitude();
        if (distance >= least) continue;
        closest = sun.Get();
        least = distance;
    }
    // Suns that are registered but not bought yet are no error.
    if (sky.registeredSuns.empty() && !std::exchange(sky.bWarnedMissingSun, true))
        LogError("findClosestSun: No Sun Found!");
    return closest;
}

}   // namespace game
