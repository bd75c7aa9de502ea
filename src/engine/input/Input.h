#pragma once

#include <bitset>

#include "engine/base/Vector.h"

namespace engine {

// Keys by their place on the keyboard, with the letters of the American layout.
enum class Key : uint8_t {
    None,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Insert,
    Delete,
    Backspace,
    Enter,
    Escape,
    Tab,
    Space,
    Minus,
    Equals,
    LeftBracket,
    RightBracket,
    Backslash,
    Semicolon,
    Quote,
    Backquote,
    Comma,
    Period,
    Slash,
    CapsLock,
    PrintScreen,
    ScrollLock,
    Pause,
    Menu,
    Back,
    LeftShift,
    RightShift,
    LeftControl,
    RightControl,
    LeftAlt,
    RightAlt,
    LeftCommand,
    RightCommand,
    Pad0,
    Pad1,
    Pad2,
    Pad3,
    Pad4,
    Pad5,
    Pad6,
    Pad7,
    Pad8,
    Pad9,
    PadPlus,
    PadMinus,
    PadTimes,
    PadDivide,
    PadPeriod,
    PadEnter,
    COUNT
};

enum class ControllerButton : uint8_t {
    South,
    East,
    West,
    North,
    Back,
    Guide,
    Start,
    LeftStick,
    RightStick,
    LeftShoulder,
    RightShoulder,
    Up,
    Down,
    Left,
    Right,
    COUNT
};
enum class ControllerAxis : uint8_t { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger, COUNT };   // y upwards

// Pointers have numbers: the mouse's buttons, and the touches from 0 up.
constexpr int LEFT_BUTTON = -1, RIGHT_BUTTON = -2, MIDDLE_BUTTON = -3;

struct InputEvent {
    // A pointer is lost when it leaves the window, or when the window loses the focus: what the pointer held is let go,
    // but not clicked.
    enum Kind { PointerDown, PointerMove, PointerUp, PointerLost, Wheel, KeyDown, KeyUp, Text, ButtonDown, ButtonUp };

    Kind kind = PointerMove;
    int pointer = LEFT_BUTTON;   // a moving mouse counts as its left button, held or not
    Vector2 position{0, 0};      // in pixels from the screen's lower left corner
    Vector2 wheel{0, 0};         // in notches; y is away from the player
    Key key = Key::None;
    bool isRepeat = false;                         // the key is held
    bool withShift = false, withControl = false;   // whether these keys were down at the event; Input fills them in
    std::string text{};                            // what was typed, in UTF-8
    ControllerButton button = ControllerButton::South;
};

// What the player does with mouse, fingers, keys and controllers. The window adds events as they come; a test adds its
// own.
class Input {
public:
    // Begins a frame: the events of the last one are over.
    void BeginFrame();
    void Add(const InputEvent& event);

    // The events of this frame, in their order.
    const std::vector<InputEvent>& Events() const { return events; }

    bool IsDown(Key key) const { return keys[size_t(key)]; }
    // Whether the key went down in this frame; repeats don't count.
    bool WasPressed(Key key) const { return Happened(InputEvent::KeyDown, key); }
    bool WasReleased(Key key) const { return Happened(InputEvent::KeyUp, key); }
    bool IsAnyKeyDown() const { return keys.any(); }
    bool WasAnyKeyPressed() const;

    Vector2 MousePosition() const { return mouse; }
    bool IsDown(int pointer) const { return pressed.contains(pointer); }
    // Touches that are down, by number.
    const std::map<int, Vector2>& Touches() const { return touches; }

    bool IsDown(ControllerButton button) const { return buttons[size_t(button)]; }
    bool WasPressed(ControllerButton button) const;
    // From -1 to 1, triggers from 0 to 1; small moves are 0.
    float Axis(ControllerAxis axis) const { return axes[size_t(axis)]; }
    void SetAxis(ControllerAxis axis, float value);
    bool HasController() const { return controllers > 0; }
    void CountController(int change) { controllers += change; }

    // Everything that is held is let go, as when the window loses the focus.
    void ReleaseAll();

private:
    bool Happened(InputEvent::Kind kind, Key key) const;

    std::vector<InputEvent> events;
    std::bitset<size_t(Key::COUNT)> keys;
    std::bitset<size_t(ControllerButton::COUNT)> buttons;
    std::array<float, size_t(ControllerAxis::COUNT)> axes{};
    std::set<int> pressed;
    std::map<int, Vector2> touches;
    Vector2 mouse{0, 0};
    int controllers = 0;
};

Input& input();

// The system's clipboard, or one of our own where there is no window.
std::string ClipboardText();
void SetClipboardText(const std::string& text);

// Typed characters come as Text events while this is on. `at` is where the text stands, so that the system can show its
// input help there.
void BeginTextInput(const Rect& at);
void EndTextInput();

// Opens a page in the player's browser. Only http and https addresses are followed; others are logged and answer false.
bool OpenUrl(const std::string& url);

}   // namespace engine
