#pragma once

#include "engine/motion/Turns.h"

namespace game {

// An orientation of the solar camera, given as angles or as a quaternion. Until the first turn, it answers angles as
// they were given.
class SolarRotator {
public:
    SolarRotator(const engine::Quaternion& rotation) : rotation(rotation) {}
    explicit SolarRotator(const engine::Vector3& degrees) : rotation(engine::Euler(degrees)), euler(degrees) {}

    const engine::Quaternion& GetQuaternion() const { return rotation; }

    // Turns about the parent's axes with `bPrefix`, otherwise about its own.
    SolarRotator& ApplyRotation(const engine::Quaternion& turn, bool bPrefix) {
        return *this = glm::normalize(bPrefix ? turn * rotation : rotation * turn);
    }

    // --- For tests and tools

    engine::Vector3 GetEuler() const { return euler ? *euler : engine::EulerAngles(rotation); }

private:
    engine::Quaternion rotation;
    std::optional<engine::Vector3> euler;
};

}   // namespace game
