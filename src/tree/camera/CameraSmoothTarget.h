#pragma once

#include "engine/motion/SmoothDamp.h"
#include "engine/scene/Component.h"

namespace game {

// Lets its object follow another one softly.
class CameraSmoothTarget final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> target;
    float lerpSpeed = 0.075f;   // how long the object takes to arrive, in seconds

    void OnFrame() override;

private:
    engine::Smoothed<engine::Vector3> way;
};

}   // namespace game
