#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "tree/gardens/life/GardenObject.h"

namespace game {

class BeyondLineOrbit;
class IOrbitalPath;
class OrbitBindings;
class OrbitMotionManager;

// Moves a body along its path as the sky's time runs, and says how its trail looks. SolarRegistry calls its steps in
// each frame.
class OrbitMotion final : public engine::Component, public GardenObject::OrbitTint {
public:
    double orbitProgress = 0;                                    // the phase, from 0 to 1, at which the body starts
    bool orbitActive = true;                                     // the body moves
    bool ignoreSpacetime = false;                                // always moves by a day in each second
    double orbitPeriod = 3;                                      // used if there is no path
    engine::Ref<engine::SceneObject> orbitObj, orbitingObject;   // the parent and the plane, if there are no bindings

    // -- The trail. `trailFraction` and `trailFadeStart` are parts of the orbit, from the body backwards.

    bool hasTrail = false, disableTrail = false;
    float lineWidth = 2;   // in points
    engine::Color tintColor;
    float trailFraction = 0.5f, trailFadeStart = 0;
    float trailMinAlpha = 0, trailMaxAlpha = 1;
    bool invertTrailDir = false;   // the trail lies towards the line's start, not its end

    // The trail fades when the camera is nearer than distNearFadeStart or further than distFarFadeStart, over a part of
    // that distance.
    engine::Ref<engine::SceneObject> distOverideFadeTarget;   // the distance is measured to this object, or to the body
    double distNearFadeStart = 100, distNearFadeRangeFraction = 0.5;
    double distFarFadeStart = 5000, distFarFadeRangeFraction = 0.4;
    float distNearMinAlpha = 0, distFadeMaxAlpha = 1, distFarMinAlpha = 0;
    double distDisableAbove = -1;   // the trail is off beyond this distance; below 0: never

    // The greatest distance from the garden's origin at which the body and its trail count as visible. With 0 or less
    // they never do.
    double maxRenderDistance = -1, maxTrailRenderDistance = -1;

    engine::SceneObject* ReferencePlane() const;
    engine::SceneObject* OrbitParent() const;
    OrbitBindings* Bindings() const { return bindings.Get(); }
    void SetOrbitalPath(IOrbitalPath* path);
    IOrbitalPath* GetOrbitalPath() const { return orbitalPath.Get(); }
    double Revolutions() const { return wholeOrbits + orbitProgress; }   // whole orbits since the start, plus the phase
    BeyondLineOrbit* Trail() const { return trail.Get(); }

    // -- The steps of a solve

    void TryUpdateClock();
    DVector3 SolvePosition() const { return SolveOrbitalPositionAtU(orbitProgress, true); }
    DVector3 SolveOrbitalPositionAtU(double u, bool bFromMeanAnomaly) const;
    int CalcVisibility() const;   // SolarGardenObject::Visible_...
    void UpdateTrails();

    engine::Color TintColor() const override { return tintColor; }
    float DistanceFadeAlpha(double distance) const;   // 0 where the trail is off
    static void SetHideTrailsTemporarily(bool hides) { skyState().bHideTrailsTemporarily = hides; }
    static bool GetHideTrailsTemporarily() { return skyState().bHideTrailsTemporarily; }

    void OnCreate() override;
    void OnDisable() override;

    // --- For tests and tools

    engine::SceneObject* OrbitParentIgnoreReferenceSystem() const;

private:
    bool IsTrailSwitchedOff() const;

    engine::Ref<OrbitMotionManager> manager;
    engine::Ref<OrbitBindings> bindings;
    engine::Ref<IOrbitalPath> orbitalPath;
    engine::Ref<BeyondLineOrbit> trail;
    double wholeOrbits = 0;
};

// A switch for all trails of a garden, on an object above the bodies.
class OrbitMotionManager final : public engine::Component {
public:
    bool bHack_DisableAllTrails = false;

    // --- For tests and tools

    static engine::SceneObject* GetSunBase();
};

}   // namespace game
