#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The questions around missions. One of them is open at a time.

// The missions that can be sent, a tab for each kind: "tab other", "send beyond_dispatch_phobos".
namespace DispatchMissionSelect {
void Show(int slot);
void ShowSlots();   // in the dashboard
// For a mission that is idle: the choice for a free slot or, without one, the slots.
void OpenMissionSelect(const ItemInfo& mission);
}   // namespace DispatchMissionSelect

// One mission: what it brings and how far it has come, with what can be done about it.
namespace DispatchInProgressUI {
void ShowPopup(ItemInfo& mission);
void Collect(ItemInfo& mission);   // and shows what it has brought
}   // namespace DispatchInProgressUI

void OfferPremiumSlot();
void OpenPopupResearchBoost();

}   // namespace game
