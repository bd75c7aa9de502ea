/*
 * Keeps a store's entries, its visible rows and the prices behind its badge, and renews them only
 * when they are read. List() refills the entries when the registry has another version; Update()
 * calls it and then rebuilds rows and prices if the list is stale. Purchases and updates of the
 * calculator just set that flag.
 */
#include "stores/rules/StoreList.h"

#include "economy/Calculator.h"
#include "items/ItemUnlocks.h"
#include "stores/rules/StoreRules.h"

namespace game {

StoreList::StoreList() {
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { Invalidate(); });
    Calculator::OnUpdate.Connect(this, [this] { Invalidate(); });
}

PurchaseOrder StoreList::GetStorePurchaseOrder() const { return Calculator::purchaseOrder(); }

bool StoreList::CanPayFor(const ItemInfo& item) const {
    return Calculator::CanPlayerAffordItem(item, CountToBuy(item, GetStorePurchaseOrder()));
}

bool StoreList::IsShown(const ItemInfo& item) const {
    return !NeedsMissionUnlock(item) && !item.locked() && !(HidesOwned() && item.OwnsAnyAmountOf());
}

bool StoreList::IsCounted(const ItemInfo& item) const { return IsOnOffer(item, HidesOwned()); }

void StoreList::List() {
    // The new version is stored before OnListed runs, so calls of Entries() from there return here
    // instead of listing again.
    if (std::exchange(fromRegistry, ItemInfo::RegistryVersion()) == ItemInfo::RegistryVersion()) return;
    entries.clear();
    for (const auto& [id, item] : ItemInfo::items()) {
        if (Sells(*item)) entries.push_back(item);
    }
    // Needed although SetOrder sets it too, because SetOrder does nothing when the order stays the
    // same.
    isStale = true;
    OnListed();
}

void StoreList::Update() {
    List();
    // Levels, ranks and missions open locks without a purchase, so the list looks for opened locks once a second.
    auto second = int64_t(engine::clocks().RealTime());
    // Unlike ||, this form evaluates the right side even when the list is already stale, so the
    // remembered second keeps up.
    isStale |= std::exchange(fromSecond, second) != second;
    isStale |= ItemInfo::DidCleaningCountChange(fromCleaning);
    // The flag is cleared before the work, so an Invalidate() in the middle of it counts for the
    // next read.
    if (!std::exchange(isStale, false)) return;

    Items before = std::exchange(shown, {});
    prices.clear();
    for (const auto& item : entries) {
        if (!IsShown(*item)) continue;
        shown.push_back(item);
        if (!IsCounted(*item)) continue;
        // With no copy to buy, a press takes the rank that waits, for nothing.
        int count = LeastToBuy(*item, GetStorePurchaseOrder()), cap = item->GetPurchaseCap();
        // A cap below 1 sets no limit. With a cap of 10 and 8 owned, a press for 2 gets a price,
        // while one for 3 doesn't and is missing from the badge.
        if (cap < 1 || item->owned() + count <= cap)
            prices.push_back(count > 0 ? Calculator::PriceOf(*item, count) : Cry::zero);
    }
    if (shown != before) ++version;
}

void StoreList::SetOrder(Items sorted) {
    if (sorted == entries) return;
    entries = std::move(sorted);
    isStale = true;
}

const StoreList::Items& StoreList::Entries() {
    List();
    return entries;
}

const StoreList::Items& StoreList::Shown() {
    Update();
    return shown;
}

bool StoreList::Has(const ItemInfo& item) { return std::ranges::count(Entries(), &item, &engine::Ref<ItemInfo>::Get); }

int64_t StoreList::Version() {
    Update();
    return version;
}

int StoreList::GetCount() {
    Update();
    // Each price is held against the bank by itself: three entries at 5 count as three even if the
    // bank holds just 5.
    return int(std::ranges::count_if(prices, Calculator::CanPlayerAffordPrice));
}

}   // namespace game
