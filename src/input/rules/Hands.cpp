/*
 * Remembers whether the last pointer press was a touch and derives from it the ending for a term's
 * variant.
 */
#include "input/rules/Hands.h"

#include "engine/input/Input.h"
#include "input/rules/GamepadNavUtil.h"
#include "text/Localization.h"

using namespace engine;

namespace game {

using Tarn::Quill::Gamepad::GamepadNavUtil::IsGamepadActive;

static Lasting<bool> usesTouch = false;

void WatchHands() {
    for (const InputEvent& event : input().Events())
        if (event.kind == InputEvent::PointerDown) usesTouch = event.pointer >= 0;
}

bool UsesTouch() { return usesTouch; }

// An active gamepad wins over the remembered touch.
std::string_view EndingForHands() { return IsGamepadActive() ? "_pad" : usesTouch ? "_touch" : ""; }

// A term without that variant falls back to itself.
std::string TermForHands(std::string_view term) {
    std::string variant = std::string(term).append(EndingForHands());
    return localization().Find(variant) ? variant : std::string(term);
}

}   // namespace game
