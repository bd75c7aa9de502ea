#pragma once

#include "engine/scene/Component.h"

namespace game {

// After a reboot the reality engine is all there is, until the player presses this button and a new world begins.
class StartUniverse final : public engine::Component {
public:
    // Starts the new world's clocks, gives it what upgrades let it begin with, and saves.
    static void RebootUniverse();

    // The same, for the player to see. It ends in the tree.
    void OnPressedYes();

    void OnCreate() override;
    void OnFixedStep() override;

private:
    static engine::Routine Show();

    engine::Ref<engine::SceneObject> button;
    double untilLook = 0;
};

}   // namespace game
