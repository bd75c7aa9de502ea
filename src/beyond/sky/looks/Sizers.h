#pragma once

#include "beyond/sky/rules/SkyState.h"
#include "beyond/sky/rules/Units.h"

namespace engine {
class ParticleSystem;
class Renderer;
}   // namespace engine

namespace game {

// Sets the size of a body. At its true size a planet would be lost within its orbit, so each body has an enlarged size
// as well. One value for the whole garden blends between the two.
class CelestialBodySizer final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> modify;   // taken from the OrbitBindings beside the sizer, if there are some
    engine::Ref<engine::Renderer> reference;   // its object is sized if there is no `modify`
    double unitSize = 1;                       // the diameter of the body's model
    double realDiameter = 12756;
    std::string diameterUnits = "km";   // "" for units of the engine
    double comicScaleMultiplier = 25;
    float localSizeU = 0;   // added to the garden's globalSizeU
    engine::Event<> OnResize;

    void OnCreate() override;
    void OnFrame() override;

private:
    double realScale = 1;
    float lastSizeU = -1;
};

// Holds the garden's value, and raises OnResize once the bodies have followed a change.
class SolarGardenCelestialBodyResizeManager final : public engine::Component {
public:
    float globalSizeU = 0;   // 0 is enlarged, 1 true size

    // At its end, bodies are enlarged again.
    inline static engine::Ref<SolarGardenCelestialBodyResizeManager> Instance;
    static engine::Event<>& OnResize() { return skyState().OnResize; }

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    engine::Ref<SkyState> sky;
    float lastGlobalSizeU = -1;
    bool bDidResize = false;
};

// Gives belts of particles their radius and width, and lets them circle as the sky's time runs. A belt that is shown
// again looks as it did.
class ResizeAsteroidField final : public engine::Component {
public:
    struct AsteroidFieldInfo {
        engine::Ref<engine::ParticleSystem> sys;
        float distScalar = 1, radiusScalar = 1;
        uint64_t runtimeSeed = 0;
        bool isFilled = false;
    };
    std::vector<AsteroidFieldInfo> asteroidFields;
    engine::Ref<UnitsManager> usingUnits;
    std::string distanceUnits = "Gm";
    bool enableDistance = true, enableDispersal = true;
    double averageOrbitalDistance = 389, averageDispersalRadius = 112.65408;
    bool ignoreSpacetime = false;

    void OnInvalidateAsteroidField(const engine::SceneObject& belt);   // the belt is filled anew in the next frame

    void OnCreate() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    void Fill(AsteroidFieldInfo& field) const;
};

// A component of a belt that has it filled anew whenever it is shown again.
class WakeResizer final : public engine::Component {
public:
    engine::Ref<ResizeAsteroidField> source;

    void OnEnable() override;
};

}   // namespace game
