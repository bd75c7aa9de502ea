#pragma once

#include "engine/canvas/Pointers.h"
#include "items/Badge_Info.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

class ItemInfo;

// Shows the badges that the player has won, one at a time and large. Arrows, a swipe, or a tap at an edge of the window
// turn the page; a tap anywhere else closes it.
class Badge_View_UI final : public UIBasePanel,
                            public engine::PointerClickHandler,
                            public engine::DragHandler,
                            public engine::EndDragHandler {
public:
    static Badge_View_UI* Init(const ItemInfo& info);   // null, and no viewer, unless the player has this badge

    const Badge_Info::Badge& currentBadge() const { return playerUnlockedBadges[currentIndex]; }
    void ScrollLeft() { Turn(playerUnlockedBadges.size() - 1); }
    void ScrollRight() { Turn(1); }
    // For the arrows, which a swipe may cross.
    void ScrollLeftCheckingDrag() { dragging ? void() : ScrollLeft(); }
    void ScrollRightCheckingDrag() { dragging ? void() : ScrollRight(); }

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent&) override { dragging = false; }

private:
    void Turn(size_t pages);
    void UpdateBadgeUI();
    void AddArrows(engine::SceneObject& stage);

    std::vector<Badge_Info::Badge> playerUnlockedBadges;
    size_t currentIndex = 0;
    bool dragging = false;   // this swipe has turned a page already
    engine::Ref<engine::SceneObject> page, previous, next;
};

}   // namespace game
