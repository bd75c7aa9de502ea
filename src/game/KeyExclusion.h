#pragma once

#include "engine/input/Input.h"

namespace game {

// Keys that don't count as a press of any key, since they have a meaning of their own.
class KeyExclusion {
public:
    KeyExclusion(std::initializer_list<engine::Key> keys) : set(keys) {}
    KeyExclusion(std::initializer_list<KeyExclusion> parts) {
        for (const KeyExclusion& part : parts) set.insert(part.set.begin(), part.set.end());
    }

    bool CheckKey(engine::Key key) const { return set.contains(key); }

private:
    std::set<engine::Key> set;
};

// Moving around, going back and the full screen. The side panel's key also taps.
inline const KeyExclusion NAVIGATION_KEYS{engine::Key::W,      engine::Key::A,     engine::Key::S,  engine::Key::D,
                                          engine::Key::Left,   engine::Key::Right, engine::Key::Up, engine::Key::Down,
                                          engine::Key::Escape, engine::Key::F11};

// In an event and in the Beyond, these don't tap either.
inline const KeyExclusion MEANINGFUL_KEYS{NAVIGATION_KEYS,
                                          KeyExclusion{engine::Key::Tab, engine::Key::Digit1, engine::Key::Digit2}};

inline bool IsModifierDown() {
    using enum engine::Key;
    return std::ranges::any_of(
        std::array{LeftShift, RightShift, LeftAlt, RightAlt, LeftControl, RightControl, LeftCommand, RightCommand},
        [](engine::Key key) { return engine::input().IsDown(key); });
}

// Whether a key went down in this frame that counts as a tap on the empty background.
inline bool CheckAnyKeyboardButtonDown(const KeyExclusion& excluded = NAVIGATION_KEYS) {
    return std::ranges::any_of(engine::input().Events(), [&](const engine::InputEvent& event) {
        return event.kind == engine::InputEvent::KeyDown && !event.isRepeat && !excluded.CheckKey(event.key);
    });
}

}   // namespace game
