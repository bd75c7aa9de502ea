#pragma once

#include "economy/PurchaseOrder.h"
#include "items/ItemInfo.h"

namespace game {

// What a store sells, in which order, and how much of it the player can pay. A list needs no widget. Derived types say
// what belongs to the list; it follows the registry, purchases and the purchase order by itself.
class StoreList : public engine::Mortal {
public:
    using Items = std::vector<engine::Ref<ItemInfo>>;

    StoreList();
    StoreList(const StoreList&) = delete;

    const Items& Entries();   // all entries, shown or not, in the order of the display
    const Items& Shown();     // the entries that have a row
    bool Has(const ItemInfo& item);
    int64_t Version();   // grows whenever Shown() becomes another list

    // The badge: how many entries the player could buy now. Prices are worked out anew only after a change.
    int GetCount();

    virtual PurchaseOrder GetStorePurchaseOrder() const;
    virtual bool CanPayFor(const ItemInfo& item) const;   // for as many as a press on the item's row buys
    virtual bool HidesOwned() const { return false; }

    void Invalidate() { isStale = true; }   // locks or prices have changed without a purchase

protected:
    virtual bool Sells(const ItemInfo& item) const = 0;   // asked once for each item of a registry
    virtual void OnListed() {}                            // the entries are new, in the order of the registry
    virtual bool IsShown(const ItemInfo& item) const;
    virtual bool IsCounted(const ItemInfo& item) const;

    void SetOrder(Items sorted);

private:
    void List();
    void Update();

    Items entries, shown;
    std::vector<Cry> prices;   // the prices of the entries that the badge counts
    int64_t fromRegistry = -1, fromCleaning = -1, fromSecond = -1, version = 0;
    bool isStale = true;
};

}   // namespace game
