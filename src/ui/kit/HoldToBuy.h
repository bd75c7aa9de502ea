#pragma once

#include "core/GameController.h"

namespace game {

class UIButtonBase;

// A press that stays on something for sale goes on buying: first after a moment, then again and again. What is pressed
// owns one, and asks it in each frame whether the next purchase is due.
class HoldToBuy {
public:
    static constexpr double BEFORE_BUYING = 0.4;   // seconds
    static constexpr engine::Lasting<float>& rate = GameController::autoBuyRate;

    void Press(double untilFirst = BEFORE_BUYING + rate);
    void Release() { isHeld = false; }
    // For buttons, in each frame: presses and releases it as the button is. True while the button is held.
    bool Follow(const UIButtonBase& button, double untilFirst = BEFORE_BUYING + rate);

    bool IsHeld() const { return isHeld; }
    // Counts the frame's time, so it is asked once a frame. What is due stays due until Next is called.
    bool IsDue();
    // The press buys now, or tries to. The next purchase is due `wait` seconds after this frame.
    void Next(double wait = rate);
    // The same, but the wait counts from when this purchase was due, so that long frames cost none.
    void NextInStep();
    bool HasBought() const { return hasBought; }
    // Asked by the tap that ends the press. True if that has bought already, so that the tap buys nothing more.
    bool EndWithTap();

    static void PlaySound(bool isFirst);   // of a purchase by a press that stays

private:
    bool isHeld = false, hasBought = false;
    double untilNext = 0;   // seconds
};

}   // namespace game
