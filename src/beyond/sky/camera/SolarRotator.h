#pragma once

#include "engine/motion/Turns.h"

namespace game {

// An orientation of the solar camera, given as angles or as a quaternion. Angles are answered as they were given until
// it is first turned.
class SolarRotator {
public:
    SolarRotator(const engine::Quaternion& rotation) : rotation(rotation) {}
    explicit SolarRotator(const engine::Vector3& degrees) : rotation(engine::Euler(degrees)), euler(degrees) {}

    const engine::Quaternion& GetQuaternion() const { return rotation; }

    // With `bPrefix` about the axes of its parent, otherwise about its own.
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
