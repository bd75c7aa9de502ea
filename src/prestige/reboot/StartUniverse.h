#pragma once

#include "engine/scene/Component.h"

namespace game {

// The button that begins a new world after a reboot. Until then the player only has the reality engine.
class StartUniverse final : public engine::Component {
public:
    // Begins and saves the new world at once, and then shows it.
    static void OnPressedYes();
    static bool IsShowRunning();

    void OnCreate() override;

private:
    static engine::Routine Show();
};

}   // namespace game
