#pragma once

#include "stores/rules/StoreList.h"

namespace game {

// What the reality engine sells for metabits, or for knowledge. An upgrade that costs both stands in both lists.
class BitList final : public StoreList {
public:
    static BitList& Entrobits();
    static BitList& Ideabits();

    // Whether the upgrade can be bought now or later. The row of one that was just completed may still stand.
    bool ShouldMaterialize(const ItemInfo& item) const;
    bool IsSoldOut();   // the player has everything, also what opens late

    // The suggestion; then what can be paid; then what the reboot will pay. In each group the dearest comes first.
    // Upgrades that are complete lose their row here, and not before: a row that vanished at once would put the next
    // one under the player's click.
    void SortValue();

    PurchaseOrder GetStorePurchaseOrder() const override { return PurchaseOrder::One; }

    const CurrencyType currency;

private:
    explicit BitList(CurrencyType currency) : currency(currency) {}

    bool Sells(const ItemInfo& item) const override;
    bool IsShown(const ItemInfo& item) const override;
    void OnListed() override;

    Items registered;                     // the newest first; equal entries stay in this order
    std::set<const ItemInfo*> complete;   // at the last sorting
};

}   // namespace game
