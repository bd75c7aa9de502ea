/*
 * Decides which upgrades have a row in one of two lists, one for each currency, and in what order.
 * OnListed keeps the entries in reverse, and SortValue starts from that order each time instead of
 * from its last result. The same sort notes which upgrades are complete, and IsShown hides rows by
 * that note.
 */
#include "prestige/rules/BitList.h"

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "economy/Calculator.h"
#include "items/ItemTiles.h"

namespace game {

static bool IsComplete(const ItemInfo& item) { return item.owned() >= item.GetPurchaseCap(); }

BitList& BitList::Entrobits() {
    static BitList list(CurrencyType::ENTROPYBIT);
    return list;
}

BitList& BitList::Ideabits() {
    static BitList list(CurrencyType::IDEABIT);
    return list;
}

bool BitList::Sells(const ItemInfo& item) const {
    return item.category == CategoryType::ASCENSION && item.nodeType == NodeType::BASE &&
           !item.ContainsMetaTag(MetaTag::RE_MODULE) && !IsReplacedUpgrade(item.type) &&
           item.cost().GetField(SlotOf(currency)) > 0;
}

bool BitList::ShouldMaterialize(const ItemInfo& item) const {
    return Sells(item) && !item.locked() && !IsComplete(item);
}

bool BitList::IsSoldOut() {
    return std::ranges::all_of(Entries(), [](const auto& item) { return IsComplete(*item); });
}

// A complete upgrade keeps its row until a sort has noted it: bought up to its cap just now, it is
// not yet in the set and still shows.
bool BitList::IsShown(const ItemInfo& item) const {
    return !item.locked() && (!IsComplete(item) || !complete.contains(&item));
}

void BitList::OnListed() {
    registered.assign(Entries().rbegin(), Entries().rend());
    SortValue();
}

void BitList::SortValue() {
    Entries();
    complete.clear();
    for (const auto& item : registered) {
        if (IsComplete(*item)) complete.insert(item.Get());
    }
    Invalidate();
    using Rank = std::tuple<bool, bool, bool, double>;
    std::vector<std::pair<Rank, engine::Ref<ItemInfo>>> ranked;
    for (const auto& item : registered) {
        Cry cost = item->cost();
        // Tuples compare from left to right and true ranks above false, so an affordable upgrade
        // that costs 5 stands before one that costs 900 and must wait for the reboot.
        Rank rank{item.Get() == SemblenceSuggestion::For(currency), Calculator::CanPlayerAffordPrice(cost),
                  Calculator::CanPlayerAffordOnlyAfterReboot(cost), cost.GetField(SlotOf(currency)).ToDouble()};
        ranked.emplace_back(rank, item);
    }
    std::ranges::stable_sort(ranked, [](const auto& a, const auto& b) { return a.first > b.first; });
    Items sorted;
    for (auto& [rank, item] : ranked) sorted.push_back(item);
    SetOrder(std::move(sorted));
}

}   // namespace game
