#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "tree/gardens/life/GardenObject.h"

namespace game {

class BeyondLineOrbit;
class IOrbitalPath;
class OrbitBindings;
class OrbitMotionManager;

// Moves a body along its path as the sky's time runs, and says how its trail looks. The solve drives it.
class OrbitMotion final : public engine::Component, public GardenObject::OrbitTint {
public:
    double orbitProgress = 0;                                    // its phase; the body starts there
    bool orbitActive = true;                                     // its clock runs
    bool ignoreSpacetime = false;                                // a day a second, whatever the player has set
    double orbitPeriod = 3;                                      // without a path
    engine::Ref<engine::SceneObject> orbitObj, orbitingObject;   // parent and plane, without bindings

    // -- The trail. Parts of an orbit count from the body backwards.

    bool hasTrail = false, disableTrail = false;
    float lineWidth = 2;   // in points
    engine::Color tintColor;
    float trailFraction = 0.5f, trailFadeStart = 0;
    float trailMinAlpha = 0, trailMaxAlpha = 1;
    bool invertTrailDir = false;   // it lies towards smaller phases

    // It fades when the camera is nearer or further than this, over a part of that distance.
    engine::Ref<engine::SceneObject> distOverideFadeTarget;   // to where; the body if none
    double distNearFadeStart = 100, distNearFadeRangeFraction = 0.5;
    double distFarFadeStart = 5000, distFarFadeRangeFraction = 0.4;
    float distNearMinAlpha = 0, distFadeMaxAlpha = 1, distFarMinAlpha = 0;
    double distDisableAbove = -1;   // below 0: never

    // How near the garden's origin the body and its trail count as visible; never with 0 or less.
    double maxRenderDistance = -1, maxTrailRenderDistance = -1;

    engine::SceneObject* ReferencePlane() const;
    engine::SceneObject* OrbitParent() const;
    OrbitBindings* Bindings() const { return bindings.Get(); }
    void SetOrbitalPath(IOrbitalPath* path);
    IOrbitalPath* GetOrbitalPath() const { return orbitalPath.Get(); }
    double Revolutions() const { return wholeOrbits + orbitProgress; }   // the phase, as if it never wrapped
    BeyondLineOrbit* Trail() const { return trail.Get(); }

    // -- The steps of a solve

    void TryUpdateClock();
    DVector3 SolvePosition() const { return SolveOrbitalPositionAtU(orbitProgress, true); }
    DVector3 SolveOrbitalPositionAtU(double u, bool bFromMeanAnomaly) const;
    int CalcVisibility() const;   // bits of SolarGardenObject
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

// Switches for all trails of a garden. It stands above the bodies; without one they are as below.
class OrbitMotionManager final : public engine::Component {
public:
    bool bNewCullingMethod = true;   // a motion's `disableTrail` counts
    bool bHack_DisableAllTrails = false;

    // --- For tests and tools

    static engine::SceneObject* GetSunBase();
};

}   // namespace game
