#pragma once

#include "engine/scene/Component.h"

namespace game {

// Refreshes something that changes by itself, a few times a second while its object is shown, and whenever the object
// comes into view.
class Refresher final : public engine::Component {
public:
    std::function<void()> refresh;
    double interval = 0;

    void OnEnable() override;
    void OnFixedStep() override;

private:
    double untilNext = 0;
};

// `refresh` may use whatever lives as long as the object.
void RefreshEvery(engine::SceneObject& object, engine::Duration interval, std::function<void()> refresh);

}   // namespace game
