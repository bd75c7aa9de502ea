#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/motion/Tween.h"

namespace game {

class HudBar;

}   // namespace game

// What stands on the screen during the first crash and the repair. The templates "ui/UINewLifeSingularity" and
// "ui/UINewLifeSingularityCrash" are the card of the overload and the screen of the failure.
namespace game::FirstCrashVisuals {

// The button begins below the screen's edge. Nothing else can be pressed while its parent lives.
engine::CanvasRect& CreateRecoverButton(engine::SceneObject& layer, std::function<void()> pressed);

// Hides all of a HUD but some of its branches while it lives, also what would show itself meanwhile.
class HudScope {
public:
    HudScope(engine::SceneObject& root, const std::vector<engine::SceneObject*>& allowed);
    ~HudScope();
    HudScope(const HudScope&) = delete;

private:
    struct Group {
        engine::Ref<engine::CanvasGroup> group;
        bool isAdded;
        float alpha;
        bool isInteractable, blocksPointer, ignoresParents;
    };
    void HideBelow(engine::SceneObject& parent, const std::vector<engine::SceneObject*>& allowed);
    void Hide() const;

    std::vector<Group> groups;
    engine::Tween hiding;
};

// Lets the banks come in from above, without the rest of the HUD. At its end the HUD is hidden, and moves its banks
// itself again.
class BankSlide {
public:
    BankSlide();
    ~BankSlide();

    engine::Tween Slide(bool isIn);

private:
    engine::Tween sliding;
    engine::Ref<HudBar> banks;
    HudScope scope;
};

}   // namespace game::FirstCrashVisuals
