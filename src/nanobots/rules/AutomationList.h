#pragma once

#include "stores/rules/StoreList.h"

namespace game {

// The items whose next automation level is on offer, the cheapest first.
class AutomationList final : public StoreList {
public:
    AutomationList();
    void Sort();
    bool CanPayFor(const ItemInfo& item) const override;

private:
    bool Sells(const ItemInfo& item) const override;
    void OnListed() override { Sort(); }
    bool IsShown(const ItemInfo& item) const override;
    bool IsCounted(const ItemInfo&) const override { return false; }
};

}   // namespace game
