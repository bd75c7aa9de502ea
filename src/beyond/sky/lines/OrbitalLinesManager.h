#pragma once

#include "engine/scene/Component.h"

namespace game {

class BeyondLineOrbit;
class CameraHandlerTarget;
class SolarHierarchy;
struct SolarRuntimeEntry;

// Decides whose orbits are drawn: those of the planets while the Sun is in focus, those of its moons near a planet.
class OrbitalLinesManager final : public engine::Component {
public:
    bool showLinesOnDefaultSelection = true;
    bool distanceBased = true;   // decides anew when the camera's distance changes

    // All orbits show while the camera is further away than solarDistance (nearer, if solarGreater is false). The
    // orbits of the moons go by childDistance in the same way.
    bool solarGreater = true, childGreater = false;
    double solarDistance = 1200, childDistance = 1200;
    // Between currentDistanceMin and currentDistanceMax, the orbit of the focused body shows.
    double currentDistanceMin = 800, currentDistanceMax = std::numeric_limits<double>::infinity();

    // Whether the camera is further away than `distance` or, if `bGreater` is false, not further.
    bool IsViewDistance(double distance, bool bGreater) const { return (lastDistance > distance) == bGreater; }

    void OnFrame() override;

private:
    void LoadSolar();
    void OnSRE(const SolarRuntimeEntry& entry, bool bDefault);
    void SetLineVisible(const SolarRuntimeEntry& entry, bool isVisible);

    engine::Ref<SolarHierarchy> hierarchy;
    std::map<const SolarRuntimeEntry*, engine::Ref<BeyondLineOrbit>> lines;
    engine::Ref<CameraHandlerTarget> currentHandler;
    const SolarRuntimeEntry* activeSRE = nullptr;
    bool bFirstUpdate = true;
    double lastDistance = -1;
};

}   // namespace game
