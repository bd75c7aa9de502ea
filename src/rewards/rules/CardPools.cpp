/*
 * Builds the pools from which boxes draw. Epic and rare cards are chosen by kind from all cards,
 * ordinary ones through the progress bars that they affect. A pool is a plain list in which a card
 * may stand several times, and the weighing functions use this: a uniform pick then favors cards
 * with more entries. They also drop locked cards, which GetOrdinaryPool leaves in, so its result
 * should be weighed before a draw.
 */
#include "rewards/rules/CardPools.h"

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"
#include "items/ItemMatchers.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxRolls.h"

namespace game {

using enum MetaTag;

namespace {

const std::vector<ItemInfo*>& Cards() { return ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER); }
const std::vector<ItemInfo*>& Bars() { return ItemInfoCacher::SelectItemsOfNodeType(NodeType::PROGRESS_BAR); }

bool IsOnRank(const Req& req) { return req.id == RunningTraits().rank->GetId(); }
bool IsBelowTop(const ItemInfo& card) { return card.owned() < Constants::MAX_CARD_RANK; }
// The highest level keeps a bar in play after the owned amount has gone back to zero.
bool WasEverOwned(const ItemInfo& bar) { return bar.OwnsAnyAmountOf() || bar.maxLevelReached > 0; }

// In the Beyond every requirement must be passed, in the dinosaur simulation one on the rank is
// enough, and elsewhere no card qualifies. A requirement is passed only above its number: a need
// of 5 takes 6. One that matches no item doesn't count.
bool hasRequiredRank(const ItemInfo& card) {
    auto isPassed = [](const Req& req) { return !req.GetMatchedId() || req.need < req.GetMatchedId()->OwnedInt(); };
    if (GameScene::IsBeyond()) return std::ranges::all_of(card.required, isPassed);
    return GameScene::IsDinosaurSim() &&
           std::ranges::any_of(card.required, [&](const Req& req) { return IsOnRank(req) && isPassed(req); });
}

// Whether the box may hold the card. In the Beyond a box without a series holds none.
bool IsOfSeries(const ItemInfo& card, const LootboxInfo& box) {
    if (!GameScene::IsBeyond()) return true;
    // Series 1 has its own tag, and any higher number is taken as series 2.
    return box.series > 0 && card.ContainsMetaTag(box.series == 1 ? BEYOND_SERIES_1 : BEYOND_SERIES_2);
}

CardPool Available(const LootboxInfo& box, bool (*isOfKind)(const ItemInfo&)) {
    CardPool pool;
    for (ItemInfo* card : Cards())
        if (isOfKind(*card) && hasRequiredRank(*card) && IsBelowTop(*card) && IsOfSeries(*card, box))
            pool.push_back(card);
    return pool;
}

CardPool CardsOf(std::string_view barID) {
    CardPool cards;
    for (auto [card, effect] : ItemInfoCacher::GetEffectsOn(barID))
        if (card->nodeType == NodeType::MANAGER) cards.push_back(card);
    return cards;
}

// A card that affects several bars comes once for each of them, which raises its chance.
CardPool CardsOfBars(const std::function<bool(const ItemInfo&)>& isWanted) {
    CardPool pool;
    for (ItemInfo* bar : Bars()) {
        if (GameScene::IsBeyond() && !WasEverOwned(*bar)) continue;
        for (ItemInfo* card : CardsOf(bar->type))
            if (isWanted(*card)) pool.push_back(card);
    }
    return pool;
}

// Cards without a requirement on the rank pass untested, even at the top card rank. The others
// need an open lock and room to rise. A simulation without cards gets an empty pool.
CardPool WithinRank(const CardPool& pool) {
    CardPool drawable;
    if (!RunningTraits().hasCards) return drawable;
    for (ItemInfo* card : pool) {
        if (std::ranges::none_of(card->required, IsOnRank)) drawable.push_back(card);
        for (const Req& req : card->required)
            if (IsOnRank(req) && req.OpensLock() && IsBelowTop(*card)) drawable.push_back(card);
    }
    return drawable;
}

// The progress bars of a series, the best first.
std::vector<ItemInfo*> MostValuedBars(MetaTag series) {
    std::vector<std::pair<BigNumber, ItemInfo*>> valued;
    // The value is the payment for each unit of the bar's clock, so a quick bar can beat one that
    // pays more per round.
    for (ItemInfo* bar : Bars())
        if (bar->OwnsAnyAmountOf() && GetSeries(*bar) == series)
            valued.emplace_back(bar->ProgressBarCompletePayment().a / bar->GetClock(), bar);
    std::ranges::stable_sort(valued, [](const auto& x, const auto& y) { return x.first < y.first; });
    std::vector<ItemInfo*> bars;
    // Reading the ascending order from its end puts the best first. Among equals, the bar that
    // stands later in Bars() comes first.
    for (auto each = valued.rbegin(); each != valued.rend(); ++each) bars.push_back(each->second);
    return bars;
}

}   // namespace

// The first effect on a progress bar decides. Callers must check the node type of the result,
// because a card without such an effect gets an answer too.
ItemInfo& FindEffectedProgBar(const ItemInfo& card) {
    for (const Effect& effect : card.effects) {
        ItemInfo& target = ItemInfo::FindItem(effect.id);
        if (target.nodeType == NodeType::PROGRESS_BAR) return target;
    }
    return ItemInfo::FindItem("");
}

CardPool GetAvailableEpics(const LootboxInfo& box) { return Available(box, IsEpicCardMetatype); }
CardPool GetAvailableRares(const LootboxInfo& box) { return Available(box, IsRareCardMetatype); }
CardPool GetAvailableCommons(const LootboxInfo& box) { return Available(box, IsCommonCardMetatype); }

CardPool GetAvailableCommonsBeyond(const LootboxInfo& box) {
    return CardsOfBars(
        [&](const ItemInfo& card) { return IsCommonCardMetatype(card) && IsBelowTop(card) && IsOfSeries(card, box); });
}

CardPool GetOrdinaryPool(const LootboxInfo& box, std::string_view generatorID) {
    // Cards of the given generator are taken without regard to the series. If it has none, the
    // pool of all bars is used.
    CardPool pool = generatorID.empty() ? CardPool() : CardsOf(generatorID);
    if (!pool.empty()) return pool;
    // Series 0 lets all cards in here, though IsOfSeries would refuse them in the Beyond.
    return CardsOfBars([&](const ItemInfo& card) { return box.series == 0 || IsOfSeries(card, box); });
}

CardPool GetRecentPool(const CardPool& ordinary, const LootboxInfo& box, bool isOfOneGenerator) {
    int rank = ItemInfo::GetCurrentRank();
    // Without this bound, a player far beyond the last rank of series 1 would find none of its
    // cards recent.
    if (box.series == 1) rank = std::min(rank, LAST_RANK_OF_SERIES_1);
    // At rank 10 this takes needs of 7, 8 and 9.
    auto isRecent = [&](const Req& req) { return IsOnRank(req) && req.need >= rank - 3 && req.need < rank; };
    CardPool recent;
    for (ItemInfo* card : ordinary)
        if (hasRequiredRank(*card) && (isOfOneGenerator || std::ranges::any_of(card->required, isRecent)))
            recent.push_back(card);
    // If nothing is recent, the whole pool comes back, so the filter never empties it.
    return recent.empty() ? ordinary : recent;
}

CardPool WeighByRank(const CardPool& pool) {
    CardPool drawable = WithinRank(pool), weighted;
    for (ItemInfo* card : drawable) {
        for (const Req& req : card->required) {
            if (!IsOnRank(req)) continue;
            int distance = std::abs(ItemInfo::GetCurrentRank() - int(req.need));
            // The middle distances weigh most: 4 to 7 ranks give 6 entries, 8 to 12 give 3, nearer
            // or farther ones 1. At rank 10, a card that needs rank 4 is entered 6 times.
            weighted.insert(weighted.end(), distance < 4 || distance > 12 ? 1 : distance < 8 ? 6 : 3, card);
        }
    }
    // Cards without a requirement on the rank get no entry above. They remain drawable only if no
    // card got one.
    return weighted.empty() ? drawable : weighted;
}

CardPool WeighByValue(const CardPool& pool, const LootboxInfo& box) {
    constexpr std::array<size_t, 6> WEIGHT_BY_PLACE = {10, 6, 6, 3, 3, 3};
    std::vector<ItemInfo*> best = MostValuedBars(box.series == 2 ? BEYOND_SERIES_2 : BEYOND_SERIES_1);
    // With six bars at most, each place found has a weight in the table.
    best.resize(std::min(best.size(), WEIGHT_BY_PLACE.size()));
    CardPool weighted;
    for (ItemInfo* card : WithinRank(pool)) {
        for (const Effect& effect : card->effects) {
            // A bar that is not among the best gives best.size() and so a weight of 1. The weights
            // of a card's effects add up: one on the best bar and one on an unlisted bar make 11
            // entries.
            size_t place = size_t(std::ranges::find(best, effect.id, &ItemInfo::type) - best.begin());
            weighted.insert(weighted.end(), place < best.size() ? WEIGHT_BY_PLACE[place] : 1, card);
        }
    }
    return weighted;
}

// Lists the cards of the present simulation that lack something the pools ask for: a kind or bar
// that leads to a pool, a series in the Beyond, or a requirement on the rank. Prestige cards are
// left out.
std::vector<std::string> FindCardsThatNoBoxHolds() {
    std::vector<std::string> ids;
    for (ItemInfo* card : Cards()) {
        if (IsPrestigeMetatype(*card) || card->origin != GameScene::Simulation()) continue;
        bool hasPool = IsEpicCardMetatype(*card) || IsRareCardMetatype(*card) ||
                       FindEffectedProgBar(*card).nodeType == NodeType::PROGRESS_BAR;
        bool hasSeries =
            !GameScene::IsBeyond() || card->ContainsMetaTag(BEYOND_SERIES_1) || card->ContainsMetaTag(BEYOND_SERIES_2);
        if (!hasPool || !hasSeries || std::ranges::none_of(card->required, IsOnRank)) ids.push_back(card->type);
    }
    return ids;
}

}   // namespace game
