#include "ui/UIToggleButton.h"

using namespace engine;

namespace game {

void UIToggleButton::OnCreate() {
    if (engine::Button* button = Button()) {
        button->OnClick.Connect(this, [this] { Call(&UIToggleButton::onButtonUp); });
    }
}

engine::Button* UIToggleButton::Button() const { return object().GetInChildren<engine::Button>(Inactive::Include); }

void UIToggleButton::SetActiveMenuItem(bool active) {
    isToggled = active;
    for (auto& target : colorTargets) {
        if (target) target->SetColor(active ? activeIconColor : inactiveIconColor);
    }
    if (Image* background = Get<Image>()) background->SetColor(active ? activeBGColor : inactiveBGColor);
}

void UIToggleButton::Call(std::function<void()> UIToggleButton::*action) {
    auto call = [this, action] {
        if (std::function<void()> current = this->*action) current();
    };
    if (delay) {
        CallLater(*this, 0.25_s, call).InRealTime();
    } else {
        call();
    }
}

void UIToggleButton::OnButtonClick() {
    if (onButtonDown) onButtonDown();
    if (onButtonUp) onButtonUp();
}

void UIToggleButton::OnPointerDown(PointerEvent& event) {
    if (event.IsPrimary()) Call(&UIToggleButton::onButtonDown);
}

}   // namespace game
