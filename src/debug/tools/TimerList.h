#pragma once

#include "engine/scene/Component.h"

namespace game {

// The timers of the save over the game, each with what is left of it.
class TimerList final : public engine::Component {
public:
    static bool IsShown() { return bool(shown); }
    static void Toggle();

    void OnFrame() override;

private:
    inline static engine::Ref<engine::SceneObject> shown;
};

}   // namespace game
