/*
 * Works out how many units a press buys under the order that the player chose, and keeps that
 * order for the next run. `CountToBuy` asks the bank only where the order depends on it;
 * `LeastToBuy` passes 0 for the affordable amount and so gets the smallest count. Both end in
 * `Count`, which applies the item's own limit last.
 */
#include "economy/PurchaseOrder.h"

#include "core/PlayerPrefsUtil.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"

namespace game {

namespace {

constexpr std::string_view PREFERENCE = "purchaseOrder";

// How many to buy so that the owned amount becomes a multiple of ten, the highest that the bank pays for. The first
// generator of a kind is bought alone.
int CountToTens(const ItemInfo& item, int affordable) {
    int owned = std::max(item.OwnedInt(), 0);
    // With 7 owned and 25 affordable this takes off 2 and buys 23, which makes 30. With only 2
    // affordable it falls below 1, and the next line asks for the missing 3, though the bank can't
    // pay for them.
    int round = affordable - (owned % 10 + affordable % 10) % 10;
    if (round >= 1) return round;
    return owned == 0 && item.nodeType != NodeType::PROGRESS_BAR ? 1 : 10 - owned % 10;
}

int CountToRank(const ItemInfo& bar) {
    constexpr int PAST_THE_LAST = 200;
    int owned = std::max(bar.OwnedInt(), 0);
    if (bar.levels.empty() || owned >= bar.levels.back()) return PAST_THE_LAST;
    // A rank that is earned but not taken still has its level at or below the owned amount, so the
    // count becomes 0.
    size_t rank = std::min(size_t(std::max(bar.currentLevelReached, 0)), bar.levels.size() - 1);
    return std::max(bar.levels[rank] - owned, 0);
}

int Count(const ItemInfo& item, PurchaseOrder order, int affordable) {
    // One, Ten and Hundred have their count as the value of the enum. Most asks for at least one,
    // so that a button has a price to show even with an empty bank.
    int count = order == PurchaseOrder::Most     ? std::max(affordable, 1)
                : order != PurchaseOrder::Next   ? int(order)
                : RunningTraits().bars.haveRanks ? CountToRank(item)
                                                 : CountToTens(item, affordable);
    int left = item.CanOwnMultiple() ? item.CalcHowManyMoreCouldEverBeBought() : 1;
    // A negative rest is handed on as -1, not raised to 1 like a rest of 0.
    return ItemInfo::LimitedCap(count, left >= 0 ? std::max(left, 1) : -1);
}

// Of what costs metabits, MaxPlayerCanBuy names one. Such upgrades have few levels, so they are counted here.
int CountAffordable(const ItemInfo& item) {
    int count = item.MaxPlayerCanBuy(), left = item.CanOwnMultiple() ? item.CalcHowManyMoreCouldEverBeBought() : 1;
    while (count >= 1 && count < left && Calculator::CanPlayerAffordItem(item, count + 1)) ++count;
    return count;
}

}   // namespace

int CountToBuy(const ItemInfo& item, PurchaseOrder order) {
    bool dependsOnBank = order == PurchaseOrder::Most || order == PurchaseOrder::Next;
    return Count(item, order, dependsOnBank ? CountAffordable(item) : 0);
}
int CountToBuy(const ItemInfo& item) { return CountToBuy(item, Calculator::purchaseOrder()); }

int LeastToBuy(const ItemInfo& item, PurchaseOrder order) { return Count(item, order, 0); }

void ChoosePurchaseOrder(PurchaseOrder order) {
    Calculator::SetPurchaseOrder(order);
    PlayerPrefsUtil::SetInt(PREFERENCE, int(order));
}

void ChooseNextPurchaseOrder() {
    using enum PurchaseOrder;
    // One stands at the end again so that Next has a successor. `SetPurchaseOrder` lets in only
    // these five orders, so the search can't run off the end.
    constexpr std::array CYCLE = {One, Ten, Hundred, Most, Next, One};
    ChoosePurchaseOrder(*std::next(std::ranges::find(CYCLE, Calculator::purchaseOrder())));
}

// A stored number that names no order is ignored by `SetPurchaseOrder`, and the present order
// stays.
void RestorePurchaseOrder() { Calculator::SetPurchaseOrder(PurchaseOrder(PlayerPrefsUtil::GetInt(PREFERENCE))); }

}   // namespace game
