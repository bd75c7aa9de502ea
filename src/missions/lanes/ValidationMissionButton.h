#pragma once

#include "engine/scene/Component.h"

namespace game {

class Hud;

// Calls the player to the finished experiment, and on into the chamber.
class ValidationMissionButton final : public engine::Component {
public:
    static ValidationMissionButton& AddTo(Hud& hud);
    void RefreshVisibility();
    void OnButtonPressed();

private:
    engine::Ref<engine::SceneObject> button;
};

}   // namespace game
