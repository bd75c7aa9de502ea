#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class SpriteRenderer;
}

// Components that let things drift and wobble without ever repeating themselves.
namespace game {

// Tilts its object a little about x and y.
class NoiseBillboard final : public engine::Component {
public:
    float intensity = 1;    // how fast the object tilts
    float moveRange = 10;   // in degrees
    float xMult = 1, yMult = 1;

    void OnFrame() override;

private:
    float perlinSample = 0;
};

// Lets its object's height flicker between 0 and `intensity`.
class NoiseScale final : public engine::Component {
public:
    float speed = 1, intensity = 1;

    void OnFrame() override;
};

// Swings its object about all three axes, in the same way for the same seed. Angles are in degrees.
class RotationNoise final : public engine::Component {
public:
    int seed = 1337;
    float uniformScaleTime = 1, uniformScaleAmplitude = 1;
    engine::Vector3 scaleTimeRate{1, 1, 1}, scaleVec{1, 1, 1}, scaleRandom{1, 1, 1}, offset{0, 0, 0};

    void OnStart() override;
    void OnFrame() override;

private:
    engine::Vector3 randomVec{0, 0, 0};
};

// Lets the crystal tree drift slowly, by moving the parent of this object's parent.
class LegacyProtocolCrystalTreeBehavior final : public engine::Component {
public:
    engine::Vector4 noiseVec{35.82449f, -25.34002f, 82.77707f, -59.61824f};
    float noiseMag = 1;

    // Children that are missing are logged and left out.
    static std::vector<engine::SpriteRenderer*> FindSprites(const engine::SceneObject& tHolder,
                                                            std::span<const std::string> childNames);

    void OnStart() override;
    void OnFrame() override;

private:
    engine::Ref<engine::SceneObject> tHolder;
    double startTime = 0;
};

}   // namespace game
