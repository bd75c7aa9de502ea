#include "nanobots/rules/AutomationList.h"

#include "nanobots/rules/AutomationManager.h"

namespace game {

// Rows keep their places while the player buys from them.
AutomationList::AutomationList() {
    AutomationManager::OnAutomationBought.Connect(this, [this](ItemInfo&) { Invalidate(); });
}

void AutomationList::Sort() {
    Items sorted = Entries();
    std::ranges::stable_sort(sorted, {}, [](const auto& item) { return AutomationManager::GetAutomationSort(*item); });
    SetOrder(std::move(sorted));
}

bool AutomationList::CanPayFor(const ItemInfo& item) const {
    return AutomationManager::CanPlayerAffordAutomation(item);
}

bool AutomationList::Sells(const ItemInfo& item) const {
    return AutomationManager::IsItemPrimaryMainSim(item) && item.IsSoldInTree();
}

bool AutomationList::IsShown(const ItemInfo& item) const { return AutomationManager::IsAvailableForPurchase(item); }

}   // namespace game
