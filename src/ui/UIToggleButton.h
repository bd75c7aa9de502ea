#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"

namespace game {

// One of several buttons that stand side by side, of which one is the current: a tab, or a place in a menu. It can act
// when it is pressed and when it is let go.
class UIToggleButton : public engine::Component, public engine::PointerDownHandler {
public:
    std::vector<engine::Ref<engine::Graphic>>
        colorTargets;   // icons and labels that tell whether it is the current one
    engine::Color activeIconColor{0, 1, 1, 1}, inactiveIconColor{0.5f, 0.5f, 0.5f, 1};
    engine::Color activeBGColor = engine::CLEAR, inactiveBGColor = engine::CLEAR;
    std::function<void()> onButtonDown, onButtonUp;
    bool delay = false;   // both act 0.25 s late

    engine::Button* Button() const;
    bool IsToggled() const { return isToggled; }
    void SetActiveMenuItem(bool active);
    void OnButtonClick();   // both at once, as keys and controllers press it

    void OnCreate() override;
    void OnPointerDown(engine::PointerEvent& event) override;

private:
    void Call(std::function<void()> UIToggleButton::*action);

    bool isToggled = false;
};

}   // namespace game
