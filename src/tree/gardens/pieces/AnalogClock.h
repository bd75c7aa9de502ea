#pragma once

#include "engine/scene/Component.h"
#include "presentation/audio/SfxHandle.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// A clock that shows the player's own time. The first clock in a garden also strikes the hours, for a player who is in
// the modern world during the first minute of an hour.
class AnalogClock final : public engine::Component {
public:
    enum class RotationAxis { X, Y, Z };
    inline static engine::Ref<AnalogClock> masterClock;

    engine::Ref<engine::SceneObject> hourHand, minuteHand;
    RotationAxis rotationAxis = RotationAxis::Y;
    float handAngleOffset = 0;   // where twelve is, in degrees
    bool useSystemTime = true;
    int testHour = 12, testMinute = 0;
    // The first play with the chime, the second with each stroke.
    engine::Ref<engine::ParticleSystem> soundWaves, burstWaves;

    void SetTime(int hour24, int minute);

    void OnStart() override;
    void OnFixedStep() override;
    void OnDisable() override;

    // --- For tests and tools

    void ForceChime();

private:
    void ApplyLocalRotation(engine::SceneObject& hand, float angle) const;
    void ChimeBell(int hour12);
    void PlayBurst() const;

    bool rungThisHour = false;
    std::vector<SfxHandle> sfxHandles;
};

}   // namespace game
