#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

namespace game {

// Lets what stands below its object come into view, each part at its own pace, so that a grove rises unevenly.
class LteSpawnEffect final : public engine::Component {
public:
    enum class SpawnEffect { Wireframe, Grow, Animation, GrowZero, GoToLocal, RotateLocal, Dissolve };

    std::vector<SpawnEffect> effects{SpawnEffect::GrowZero};   // all effects run at the same time
    bool bPlayOnAwake = false;
    double minTime = 4, maxTime = 18, minDelay = 0, maxDelay = 2;   // in seconds
    // For GoToLocal and RotateLocal: how each part stands at first, measured from where it comes to rest.
    engine::Vector3 startPos{0}, startEuler{0};
    std::string clips, clip;   // for the effect Animation

    void Play();

    void OnCreate() override {
        if (bPlayOnAwake) Play();
    }

    // --- Called by nobody today

    void TestDissolve() const { Dissolve(); }

private:
    void Play(SpawnEffect effect);
    void Move(engine::SceneObject& part, SpawnEffect effect) const;
    void Dissolve() const;
    engine::Duration SomeTime() const;
};

}   // namespace game
