#pragma once

#include "engine/scene/Component.h"

namespace game {

// After a reboot the reality engine is all there is, until the player presses this button and a new world begins.
class StartUniverse final : public engine::Component {
public:
    // The world is there and saved at once; the show ends in its tree.
    static void OnPressedYes();
    static bool IsShowRunning();

    void OnCreate() override;

private:
    static engine::Routine Show();
};

}   // namespace game
