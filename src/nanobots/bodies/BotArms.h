#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

// What moves the arms of small robots. Arms turn about their own y axis; angles are in degrees.
namespace game {

// Claws, which grab whenever they are told to.
class BotArms final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> targets;
    // If true, an action is one quick snap from the least angle to the most and back. Otherwise the claws swing for
    // some seconds.
    bool useNewAnimationMethod = false;
    bool useUpAndDownRotation = false;   // claws snap along their x axis like pistons, neighbours against each other
    float minAngle = 35, maxAngle = 125;
    float duration = 0.5f;   // of a snap, in seconds

    void PlayClawAnimation();   // begins anew if an action is under way
    void OnFrame() override;

private:
    void Snap(engine::SceneObject& arm, bool isEven) const;

    float delta = 0;   // of the swing, in radians
};

// An arm that keeps turning to random angles.
class BotArm final : public engine::Component {
public:
    void OnFixedStep() override;
    void OnFrame() override;

private:
    engine::Quaternion dest{1, 0, 0, 0};
};

// Arms that swing slowly, for ever.
class BotArmsInTree final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> targets;

    void OnFrame() override;
};

}   // namespace game
