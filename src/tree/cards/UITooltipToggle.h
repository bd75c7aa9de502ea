#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/Lasting.h"
#include "tree/cards/UIToolTip.h"

namespace game {

// Shows the card of the selected item in its place. The player can fold the card to a small one, and the card steps
// aside where there is no room for it.
class UITooltipToggle final : public engine::Component, public Quill::Util::IInit {
public:
    engine::Ref<UIToolTip> expandedTooltip, collapsedTooltip;   // one of the two is shown
    // True for the card of the reality engine and the chamber, false for the card of the tree. The card follows what
    // the player selects there.
    bool ascensionTooltip = false;

    void OnFrame() override;
    void Init() override;
    void Cleanup() override { connections.clear(); }

    void SetInfo(ItemInfo* info);
    void UpdateInfo() { SetInfo(currentInfo.Get()); }
    void UnloadTooltips();

    // Shows a card for something that is no item: a hint, a player. That card takes the place of the selected item's
    // until another item is selected.
    void SetOverRideTooltip(ItemCard card);
    void SetPlayerProfileTooltip(ItemCard card);   // shows the card of an avatar in the tree

    // Whether the whole card is in use, not the small one, in all scenes. At each start of the program it is. Above the
    // open list of a tall window, the whole card would hide the tile or the animal that the player looks at, so there
    // the small one is in use until the player unfolds it.
    bool IsMaximized() const { return IsAboveList() ? maximizedAboveList : maximized; }
    void Toggle();
    // Unfolds the card when the player selects another upgrade of the reality engine, to read what it does.
    void CheckForAutoExpandInAscension(const ItemInfo& info);

    // How much of the right and the lower edge the view leaves to cards, also while there is none: what the player taps
    // must not move away from the finger.
    engine::Vector2 Room() const;
    // The card in pixels. Empty while there is none.
    engine::Rect Area() const;

    // --- For tests and tools

    void SetOverRideIcon(const engine::Sprite* icon);
    void ToggleMaxOverride();

private:
    void Arrange();
    bool IsPutAway() const;
    bool HasRoom() const;
    bool IsAboveList() const;
    UIToolTip& UsedCard() const { return *(IsMaximized() ? expandedTooltip : collapsedTooltip); }
    void UpdateActiveState();

    inline static engine::Lasting<bool> maximized = true, maximizedAboveList = false;

    engine::Ref<ItemInfo> currentInfo;
    ItemCard overRide;
    std::vector<engine::ScopedConnection> connections;
};

}   // namespace game
