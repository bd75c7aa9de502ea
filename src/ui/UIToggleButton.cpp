/*
 * Paints a button as the current one or as one of the rest, setting fill, border and sign together
 * on each call.
 */
#include "ui/UIToggleButton.h"

#include "ui/Look.h"

using namespace engine;

namespace game {

void UIToggleButton::SetActiveMenuItem(bool active) {
    isToggled = active;
    ImageStyle style = face->Style();
    style.top = style.bottom = Look::LIFE.WithAlpha(active ? 0.14f : 0.03f);
    style.border = active ? Look::LIFE.WithAlpha(0.35f) : CLEAR;
    face->SetStyle(style);
    sign->SetColor(active ? Look::LIFE : Look::NOTE);
}

}   // namespace game
