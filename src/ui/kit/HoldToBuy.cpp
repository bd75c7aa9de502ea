#include "ui/kit/HoldToBuy.h"

#include "engine/base/Clocks.h"
#include "engine/canvas/Pointers.h"
#include "engine/system/Loop.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

void HoldToBuy::Press(double untilFirst) {
    isHeld = true;
    hasBought = hasSounded = false;
    untilNext = untilFirst + clocks().RealDeltaTime();   // the frame of the press lies before it
}

bool HoldToBuy::Follow(const UIButtonBase& button, double untilFirst) {
    bool isDown = button.State() == UIButtonBase::ButtonState::DOWN;
    if (isDown && !isHeld) Press(untilFirst);
    // A button that was hidden and shown again under a finger counts as released; the finger's tap still belongs to
    // this press.
    if (!isDown && !pointers().IsDown(LEFT_BUTTON) && !pointers().IsDown(0)) isHeld = hasBought = false;
    return isDown;
}

bool HoldToBuy::IsDue() {
    // After a picture that hung, frames come all at once. The player may have let go since then.
    if (!isHeld || !loop().FollowsPicture()) return false;
    untilNext -= clocks().RealDeltaTime();
    return untilNext <= 0;
}

bool HoldToBuy::Next() {
    untilNext = std::max(untilNext + rate, 0.0);
    return !std::exchange(hasBought, true);
}

bool HoldToBuy::EndWithTap() {
    isHeld = false;
    return std::exchange(hasBought, false);
}

void HoldToBuy::PlaySound(bool isFirst) {
    AudioController::getSingleton().PlayOneOfMany(isFirst ? "buy"_sound : "holdbuy"_sound, isFirst ? 0.4f : 1);
}

void HoldToBuy::SoundPurchase() { PlaySound(!std::exchange(hasSounded, true)); }

}   // namespace game
