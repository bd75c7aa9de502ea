#pragma once

#include "beyond/sky/orbits/ApplyFloatingOrigin.h"

namespace game {

class OrbitalConfig;
class SolarGardenObject;

// Ties a body into the solar system: which body it circles, in which plane, and which of its objects move, grow and
// spin.
//
//     body                  this component, the orbit; always active, so that its moons find it
//         reference plane   is put where the body is, and lies in its orbit
//             LocalLaplace  lies in its equator
//             scale target
//                 rotation target
class OrbitBindings final : public engine::Component, public ITruePosition {
public:
    enum class OrbitalReferencePlane : int {
        DefaultMagic,          // the parent's equator, if there is a parent
        LocalLaplacePlane,     // the parent's equator
        MeanOrbitalElements,   // the parent's orbit
        SystemEcliptic,        // the garden itself, around its origin
    };

    engine::Ref<OrbitBindings> parentBindings;
    engine::Ref<engine::SceneObject> customParentTransform;   // used instead of any other plane
    OrbitalReferencePlane whichParentReferencePlane = OrbitalReferencePlane::DefaultMagic;
    bool isSun = false;
    engine::Ref<engine::SceneObject> referencePlane, laplaceTarget, scaleTarget, rotationTarget;
    DVector3 realSolution;   // the true position after the last solve

    DVector3 GetRealSolution() const override { return realSolution; }
    // The plane in which the orbit is measured; null for the garden itself.
    engine::SceneObject* ParentReferencePlane() const;
    engine::SceneObject* ParentReferencePlaneIgnoringReferenceSystem() const;
    // From the plane in which the orbit is measured to the garden.
    DVector3 TransformChildParenting(const DVector3& localSolution);
    void UpdateLaplacePlane();

    static engine::SceneObject* LookupNamedSolarTransform(std::string_view name);

    void OnCreate() override;

    // --- For tests and tools

    engine::Vector3 GetParentPosition() const;   // in the engine's space

private:
    void CheckParent();

    engine::Ref<OrbitalConfig> config;
    engine::Ref<engine::SceneObject> resolvedPlane;
    engine::Ref<SolarGardenObject> parentEntry;   // the body of `resolvedPlane`
};

// The reference plane of a body, from its OrbitBindings or OrbitMotion; null if it has neither.
engine::SceneObject* GetReferencePlane(const engine::SceneObject* body);

// The suns that light the garden.
namespace SunManager {
void RegisterSun(OrbitBindings& sun);
void UnregisterSun(OrbitBindings& sun);
OrbitBindings* FindClosestSun();   // the shown sun that is nearest to the camera
}   // namespace SunManager

// Lets others find the Sun.
class SunFinderHack final : public engine::Component {
public:
    static engine::SceneObject* GetInstance() { return skyState().sunFinder.Get(); }
    void OnCreate() override { skyState().sunFinder = object(); }
};

}   // namespace game
