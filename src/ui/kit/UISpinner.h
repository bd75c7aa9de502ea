#pragma once

#include "engine/scene/Component.h"

namespace game {

// A sign that turns while the player has to wait for something.
class UISpinner final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> icon;
    int spinMod = -1;   // the speed in hundreds of degrees a second, counterclockwise

    void OnFrame() override;
};

}   // namespace game
