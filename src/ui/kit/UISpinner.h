#pragma once

#include "engine/scene/Component.h"

namespace game {

// Turns as long as something goes on.
class UISpinner final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> icon;
    int spinMod = -1;   // hundreds of degrees a second, counterclockwise

    void OnFrame() override;
};

}   // namespace game
