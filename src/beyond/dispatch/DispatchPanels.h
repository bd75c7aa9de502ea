#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The panels for choosing and following missions. One of them is open at a time.

// The panel with the missions that can be sent, and a tab for each kind. Its buttons are pressed by "tab other" and
// "send beyond_dispatch_phobos".
namespace DispatchMissionSelect {
void Show(int slot);
void ShowSlots();   // the dashboard's panel of missions
// For an idle mission: opens Show for a free slot, or ShowSlots if there is none.
void OpenMissionSelect(const ItemInfo& mission);
}   // namespace DispatchMissionSelect

// The panel of one mission: its rewards, its progress, and buttons for what can be done now.
namespace DispatchInProgressUI {
void ShowPopup(ItemInfo& mission);
void Collect(ItemInfo& mission);   // collects the mission's rewards and shows them
}   // namespace DispatchInProgressUI

void OfferPremiumSlot();
void OpenPopupResearchBoost();

}   // namespace game
