#include "ui/kit/UIToggleButton.h"

#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void UIToggleButton::SetActiveMenuItem(bool active) {
    isToggled = active;
    ImageStyle style = rest;
    if (SceneObject* line = face->object().FindChild("line")) {
        line->SetActive(active);
    } else if (active) {
        style.top = Mix(rest.top, Look::LIFE, 0.13f);
        style.bottom = Mix(rest.bottom, Look::LIFE, 0.13f);
        style.border = Look::LIFE.WithAlpha(0.35f);
    }
    face->SetStyle(style);
    sign->SetColor(active ? Look::LIFE : Look::NOTE);
}

}   // namespace game
