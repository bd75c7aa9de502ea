#pragma once

#include "core/GameController.h"

namespace game {

class UIButtonBase;

// A press that stays on something for sale goes on buying: first after a moment, then again and again. The pressed
// object owns a HoldToBuy, and asks it in each frame whether the next purchase is due.
class HoldToBuy {
public:
    static constexpr double BEFORE_BUYING = 0.4;   // in seconds
    static constexpr engine::Lasting<float>& rate = GameController::autoBuyRate;

    void Press(double untilFirst = BEFORE_BUYING + rate);
    void Release() { isHeld = false; }
    // Makes the press begin and end as a button is pressed and let go, and has to be called in each frame. True while
    // the button is held.
    bool Follow(const UIButtonBase& button, double untilFirst = BEFORE_BUYING + rate);

    bool IsHeld() const { return isHeld; }
    // Counts the frame's time, so it may be called only once a frame. A purchase stays due until Next is called.
    bool IsDue();
    // Call this when the press buys, or tries to. The wait for the next purchase counts from when this one was due, so
    // that long frames cost no purchase. True for the first purchase of the press.
    bool Next();
    // Called by the tap that ends the press. True if the press has bought already, so that the tap buys nothing more.
    bool EndWithTap();

    static void PlaySound(bool isFirst);   // the sound of a purchase by a press that stays
    void SoundPurchase();                  // the same, for the next purchase of this press

private:
    bool isHeld = false, hasBought = false, hasSounded = false;
    double untilNext = 0;   // in seconds
};

}   // namespace game
