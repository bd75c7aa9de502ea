#pragma once

#include "engine/canvas/Layout.h"

namespace game {

// Keeps the buttons of a column where they are while the mouse is among them or on its way there, so that no other
// button slides under the next click. What is new appears once the mouse has left, or has rested for a minute. A finger
// counts as being where it was lifted.
class StillUnderMouse final : public engine::Component {
public:
    bool HoldsStill() const { return holdsStill; }
    void LetSettle();   // the buttons may take new places now: the player has pressed something that changes them

    void OnCreate() override;
    void OnEnable() override { LetSettle(); }
    void OnFrame() override;
    void OnDisable() override { Hold(false); }

private:
    bool IsMouseHere();
    void Hold(bool isHeldNow);

    bool holdsStill = false;
    engine::Rect area;                    // where the buttons are, or were when the mouse came; in pixels
    engine::Vector2 lastPosition{0, 0};   // of the hand, but for its trembling
    double freeUntil = 0, comingUntil = 0, heldSince = 0;   // real time
    std::vector<engine::Ref<engine::LayoutGroup>> groups;
};

// Lets a part of such a column change as soon as the column doesn't hold still.
void OnceMouseHasLeft(engine::Component& part, std::function<void()> change);

}   // namespace game
