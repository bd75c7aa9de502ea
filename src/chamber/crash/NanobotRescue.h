#pragma once

#include "chamber/breach/FutureBreachAnimation.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class GameViewMapRoom;

// The nanobots that mend the semblance. They spiral up from below, circle it with beams of sparks, and leave upwards.
// Angles are degrees, and a progress runs from 0 to 1.
class NanobotRescue {
public:
    NanobotRescue(GameViewMapRoom& chamber, float orbitSpeed, float arrivalDuration, float departureDuration);
    ~NanobotRescue();
    NanobotRescue(const NanobotRescue&) = delete;

    engine::Vector3 ArrivalPoint(int index, float progress) const;
    engine::Vector3 OrbitPoint(int index, float angle) const;
    engine::Vector3 DeparturePoint(int index, float progress, float startDegrees) const;

    void FlyBotsIn(float progress);
    void OrbitBots(float degrees);
    void FlyBotsOut(float progress, float startDegrees);

private:
    struct Bot {
        engine::Ref<engine::SceneObject> object, eye;
        FutureBreachPose rest;
        engine::Quaternion eyeCorrection;   // turns the bot so that its eye is in front, wherever the model has it
        engine::Ref<engine::ParticleSystem> repair;
    };
    void PlaceBot(const Bot& bot, const engine::Vector3& position, const engine::Vector3& direction,
                  float upright) const;

    engine::Ref<GameViewMapRoom> chamber;
    engine::Vector3 middle;
    float arrivalDegrees, departureDegrees;   // by which the ring turns while the bots come, and while they leave
    std::vector<Bot> bots;
};

}   // namespace game
