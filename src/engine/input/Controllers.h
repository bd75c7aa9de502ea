#pragma once

#include <bitset>

#include "engine/input/Input.h"

union SDL_Event;

namespace engine {

// The game controllers of this machine, all as one. They may come and go at any time; what they do goes into input().
namespace ControllerDevices {

bool Open();
void Close();
void Take(const SDL_Event& event);   // for a window, which gets all events
void Poll();                         // for a run without a window

}   // namespace ControllerDevices

// A controller's buttons, with its two triggers behind them.
enum class PadButton : uint8_t { LeftTrigger = uint8_t(ControllerButton::COUNT), RightTrigger, COUNT };
constexpr PadButton PadButtonOf(ControllerButton button) { return PadButton(button); }

// What the player does with the controller's buttons in this frame.
class Pad {
public:
    bool WasPressed(PadButton button) const { return pressed[size_t(button)]; }
    bool WasReleased(PadButton button) const { return released[size_t(button)]; }
    bool IsDown(PadButton button) const { return down[size_t(button)] && !forgotten[size_t(button)]; }
    double HeldFor(PadButton button) const;   // seconds of real time
    bool HasChanged() const { return pressed.any() || released.any(); }

    // Whether there is a controller that was used later than mouse, touches and keys.
    bool WasUsedLast() const { return wasUsedLast; }

    // Buttons that went down before this frame count as up, and are not reported as released: those presses were meant
    // for somebody else.
    void Forget();

private:
    friend Pad& pad();
    using Buttons = std::bitset<size_t(PadButton::COUNT)>;

    void Update();
    void Set(PadButton button, bool isDown);

    Buttons down, pressed, released, forgotten;
    std::array<double, size_t(PadButton::COUNT)> downSince{};
    std::array<float, size_t(ControllerAxis::COUNT)> axes{};
    bool wasUsedLast = false;
    int64_t frame = -1;
};

Pad& pad();   // the controller's buttons in this frame

}   // namespace engine
