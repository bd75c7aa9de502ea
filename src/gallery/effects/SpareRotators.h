#pragma once

#include "engine/scene/Component.h"
#include "presentation/effects/motion/Rotators.h"

namespace game {

struct RotationAxisBoost final : RotationAxis {
    RotationAxisBoost() { boostFactor = 8; }
};

struct RotationImage final : FacingRotator {
    RotationImage() : FacingRotator(true, false) {}
};

struct SpinnerCorutine final : FacingRotator {
    SpinnerCorutine() : FacingRotator(false, false) {}
};

// Spins each blade about its z axis.
class Droneblades final : public engine::Component {
public:
    std::array<engine::Ref<engine::SceneObject>, 4> blades;
    float speed = 600;

    void OnFrame() override;
};

// Lets a tail wag between two angles about y.
class CatTail final : public engine::Component {
public:
    float minRot = 40, maxRot = 100;

    void OnFrame() override;
};

// Keeps its object upright, whatever the object's parents do.
class ArtifactParticleUI final : public engine::Component {
public:
    void OnFrame() override { object().SetWorldRotation({1, 0, 0, 0}); }
};

}   // namespace game
