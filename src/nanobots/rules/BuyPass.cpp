/*
 * Runs the buyers' passes and keeps the lists of items that they choose from. A pass first buys
 * the targets of the last one, then lets the subclass choose new ones through Take, and at last
 * marks them and raises OnNewCycle. The old targets are kept until the end of the pass, because
 * comparing them with the new ones decides whether the next cycle has a travel phase. UnownedItems
 * gives such a subclass the open items in order of price.
 */
#include "nanobots/rules/BuyPass.h"

#include "economy/Calculator.h"
#include "items/ItemUnlocks.h"
#include "items/NanobotMarks.h"
#include "nanobots/rules/NanobotUpgradeStats.h"

namespace game {

void BuyPass::RunAutomation(int buyers) {
    if (Calculator::IsBetweenWorlds()) return;

    // Take skips what is already a target, so the list has to be empty before the new choice.
    // Otherwise no item could be chosen twice in a row.
    Targets before = std::exchange(targets, {});
    // Buying comes before choosing, so that the choice is made with what these purchases leave in
    // the bank.
    CompletePurchaseRoutine(before);
    remainingBuyBudget = buyers;
    ChooseTargets(buyers);
    StartNextPurchaseRoutine(before);
}

void BuyPass::CompletePurchaseRoutine(const Targets& chosen) {
    for (const auto& item : chosen)
        if (item) CompletePurchase(*item);
}

void BuyPass::CompletePurchase(ItemInfo& item) {
    // The player may have been quicker with something that there is only one of.
    int count = item.IsGenerator()       ? GetNanobotBuyAmount(item, NanobotUpgradeStats::GetGeneratorBuyCount())
                : item.OwnsAnyAmountOf() ? 0
                                         : 1;
    // Held until the method returns, so the listeners of OnBought still run under it.
    engine::Lock::Hold buying = NanobotMarks::areBuying.Take();
    if (count == 0 || !Calculator::BuyItem({.item = &item, .count = count, .inBackground = true})) return;
    if (item.IsGenerator()) AfterGeneratorPurchase(item);
    OnBought.Raise(item);
}

void BuyPass::ClearPendingNanobotBuys() {
    tick.tickProgress = 0;
    // The list is already empty when the call begins. Targets that were given up therefore count
    // as a change, while an empty list stays unchanged.
    StartNextPurchaseRoutine(std::exchange(targets, {}));
}

void BuyPass::StartNextPurchaseRoutine(const Targets& before) {
    // The order counts, too: two buyers that swap their targets have to travel.
    tick.nanobotTargetsChanged = targets != before;
    Unmark();
    for (const auto& item : targets) {
        NanobotMarks::StartNanobotBuy(*item);
        marked.push_back(item->type);
    }
    ShowProgress();
    OnNewCycle.Raise();
}

void BuyPass::Unmark() {
    for (const std::string& id : std::exchange(marked, {})) NanobotMarks::EndNanobotBuy(id);
}

void BuyPass::ShowProgress() const {
    if (targets.empty() || !tick.IsInBuyPhase()) return;
    float fill = tick.GetBuyPhaseFillProgress();
    for (const auto& item : targets)
        if (item) NanobotMarks::SetFill(*item, fill);
}

ItemInfo* BuyPass::GetFirstNanobotBuyTarget() const {
    for (const auto& item : targets)
        if (item) return item.Get();
    return Home();
}

int BuyPass::GetNanobotBuyAmount(const ItemInfo& item, int targetPurchaseAmount) {
    int most = std::min(targetPurchaseAmount, item.MaxPlayerCanBuy());
    // With 25 wanted and 17 affordable, most is 17 and the answer is 10.
    for (int rung : {100, 50, 20, 10, 5, 1})
        if (rung <= most) return rung;
    return 0;
}

// --- UnownedItems

std::vector<ItemInfo*> UnownedItems::Open() {
    bool isNewRegistry = all.IsStale();
    // The cleaning check stands first so that it is made even when the registry is new.
    if (ItemInfo::DidCleaningCountChange(fromCleaning) || isNewRegistry) unowned = all.Matches();
    // Owned items leave the list itself, but locked ones are only left out of the copy below,
    // since they may open later.
    std::erase_if(unowned, std::mem_fn(&ItemInfo::OwnsAnyAmountOf));
    std::vector<ItemInfo*> open;
    std::ranges::copy_if(unowned, std::back_inserter(open),
                         [](const ItemInfo* item) { return !item->locked() && !NeedsMissionUnlock(*item); });
    return open;
}

std::vector<ItemInfo*> UnownedItems::DearestFirst(Cry::FieldSelector slot) {
    std::vector<ItemInfo*> items = Open();
    std::ranges::stable_sort(items, std::greater(), [slot](ItemInfo* item) { return item->baseCost.GetField(slot); });
    return items;
}

std::vector<ItemInfo*> UnownedItems::CheapestFirst(std::initializer_list<Cry::FieldSelector> slots) {
    std::vector<std::pair<Cry, ItemInfo*>> priced;
    // Each price is worked out once here, not at every comparison of the sort.
    for (ItemInfo* item : Open()) priced.emplace_back(item->cost(), item);
    std::ranges::stable_sort(priced, [slots](const auto& first, const auto& second) {
        // Prices of (5, 9), (5, 2) and (3, 7) in two slots come out as (3, 7), (5, 2), (5, 9).
        // Items that are equal in all slots keep their order.
        for (Cry::FieldSelector slot : slots) {
            BigNumber a = first.first.GetField(slot), b = second.first.GetField(slot);
            if (a != b) return a < b;
        }
        return false;
    });
    std::vector<ItemInfo*> items;
    for (const auto& [price, item] : priced) items.push_back(item);
    return items;
}

}   // namespace game
