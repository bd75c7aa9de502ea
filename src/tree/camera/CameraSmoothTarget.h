#pragma once

#include "engine/motion/SmoothDamp.h"
#include "engine/scene/Component.h"

namespace game {

// Goes softly after another object.
class CameraSmoothTarget final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;
    float lerpSpeed = 0.075f;   // seconds

    void OnFrame() override;

private:
    engine::Smoothed<engine::Vector3> way;
};

}   // namespace game
