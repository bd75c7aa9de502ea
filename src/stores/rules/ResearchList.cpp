/*
 * Divides what is bought once between a list for entropy and a list for ideas, and orders each.
 * Sells() assigns the items while the registry is listed, and OnListed then has SortListMainGame
 * rank them. The ranks depend on levels and gates, so a later change moves an entry only when the
 * list is sorted again.
 */
#include "stores/rules/ResearchList.h"

#include "items/ItemLiterals.h"
#include "items/ItemSorting.h"
#include "stores/rules/StoreRules.h"

namespace game {

using enum CategoryType;

ResearchList& ResearchList::Entropy() {
    static ResearchList list(false);
    return list;
}

ResearchList& ResearchList::Ideas() {
    static ResearchList list(true);
    return list;
}

static bool HasPrice(const ItemInfo& item) { return item.baseCost.a > 0 || item.baseCost.b > 0; }

// A trophy without a price stands in the list of what it needs.
static bool IsTrophyOfIdeas(const ItemInfo& trophy) {
    // A trophy that costs both currencies belongs to the ideas.
    if (HasPrice(trophy)) return trophy.baseCost.b > 0;
    for (const Req& req : trophy.required) {
        const ItemInfo* needed = req.GetMatchedId();
        // The first priced requirement outside the STORE category decides. If there is none, the
        // trophy goes to the entropy list.
        if (needed && needed->category != STORE && HasPrice(*needed)) return needed->baseCost.b > 0;
    }
    return false;
}

bool ResearchList::Sells(const ItemInfo& item) const {
    // This has to precede the test of the origin, which would turn story events away.
    if (item.category == STORY_EVENT) return !costsIdeas;   // these name no simulation
    if (item.origin != SimulationOrigin::MainSimulation) return false;
    switch (item.category) {
        case RESEARCH: return !costsIdeas;
        case RESEARCH_TECH: return costsIdeas;
        case TROPHY: return IsTrophyOfIdeas(item) == costsIdeas;
        default: return false;
    }
}

// The hub is always open, so its row calls for nothing.
bool ResearchList::IsCounted(const ItemInfo& item) const {
    return item.type != "item_exploration_hub"_id && StoreList::IsCounted(item);
}

void ResearchList::SortListMainGame() {
    using Rank = std::tuple<bool, bool, bool, double>;
    std::vector<std::pair<Rank, ItemInfo*>> ranked;
    for (const auto& item : Entries()) {
        bool isOpened = item->HasSimLevelReq() && !item->IsOpenedBySimLevel() && item->MetSimScoreRequirement();
        // False sorts before true, so the first two flags are negated to bring their items
        // forward, while HasPrice stands as it is to put free items before priced ones.
        ranked.emplace_back(Rank(!isOpened, !PreventFutureGateUnlock(*item), HasPrice(*item), GetSimScoreSort(*item)),
                            item.Get());
    }
    // Only the ranks are compared, never the pointers, and ties keep their current order.
    std::ranges::stable_sort(ranked, {}, &std::pair<Rank, ItemInfo*>::first);
    Items sorted;
    for (auto& [rank, item] : ranked) sorted.push_back(item);
    SetOrder(std::move(sorted));
}

}   // namespace game
