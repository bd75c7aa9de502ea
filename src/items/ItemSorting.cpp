/*
 * Computes the numbers by which stores and lists order their items, and picks the next item to
 * suggest. The sort functions look at one item each and return a key; the sorting itself is up to
 * the caller. The two searches at the end go once through all regular items and keep the best so
 * far.
 */
#include "items/ItemSorting.h"

#include "core/BigDoubleUtil.h"
#include "core/Constants.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "items/ItemCards.h"
#include "items/ItemLiterals.h"

namespace game {

using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::TROPHY, CategoryType::STORY_EVENT,
    CategoryType::GLITCH;
using enum Cry::FieldSelector;

namespace {

const BigNumber LARGEST = std::numeric_limits<double>::max();

BigNumber ValueOf(const ItemInfo& item, Cry::FieldSelector currency) {
    // Glitches get a fixed, huge key instead of a ratio. It puts them late where the lowest comes
    // first and early where the highest does.
    if (item.category == GLITCH) return LARGEST;
    int count = CountToBuy(item);
    BigNumber income = item.incomeIncreaseFromPurchase(count).GetField(currency);
    if (Constants::ignoreCostValueSort) return income;
    BigNumber cost = item.costOrder(count).GetField(currency);
    // A purchase that adds 50 for a cost of 200 is worth 0.25. One that costs nothing in this
    // currency is worth 0, which also avoids a division by zero.
    return cost.IsZero() ? 0 : income / cost;
}

// The first digit and the size of a price: enough to sort by, and cheap to compare.
double SizeOf(BigNumber price) { return std::trunc(price.Mantissa()) + 100 * double(price.Exponent()); }

// Gates that are open come before everything that is sold, the others after it.
double GlitchSort(const ItemInfo& glitch) {
    if (glitch.HasSimScoreRequirement()) return glitch.MetSimScoreRequirement() ? -9000 : 1e7;
    if (glitch.HasDinoRankRequirement()) return glitch.MetDinoRankRequirement() ? -8000 : 2e7;
    if (glitch.HasBeyondRankRequirement()) return glitch.MetBeyondRankRequirement() ? -7000 : 3e7;
    return 1e7;
}

// How much of the price the income pays in a second. A currency without income counts as paid.
double Affordability(const ItemInfo& item, const Cry& income) {
    bool isSuggested = item.category == UPGRADE || item.category == RESEARCH || item.category == TROPHY;
    if (!isSuggested || item.owned() >= 1 || item.locked()) return 0;
    double best = 0;
    Cry cost = item.cost();
    for (Cry::FieldSelector currency : {A, B, E, F}) {
        if (!(cost.GetField(currency) > 0)) continue;
        BigNumber earned = income.GetField(currency);
        // The currency with the highest share decides: with costs of 100 and 50 and an income of
        // 10 and 25, the shares are 0.1 and 0.5, and the result is 0.5.
        best = earned.IsZero() ? 1 : std::max(best, BigDoubleUtil::Fractiond(earned, cost.GetField(currency)));
    }
    return best;
}

}   // namespace

int GetDefaultSort(const ItemInfo& card) {
    return IsPrestigeMetatype(card) ? 3000 : IsEpicCardMetatype(card) ? 2000 : IsRareCardMetatype(card) ? 1000 : 0;
}

// Ready cards go by their number, the others follow 10000 later: a ready card owned 40 times gets
// 40, one that isn't ready and is owned 3 times gets 10003.
int GetRankUpSort(const ItemInfo& card) { return IsReadyToRankUp(card) ? card.OwnedInt() : card.OwnedInt() + 10000; }

BigNumber GetDefaultGeneratorSort(const ItemInfo& item) { return item.category == GLITCH ? LARGEST : item.baseCost.a; }
BigNumber GetCivGeneratorSort(const ItemInfo& item) { return item.category == GLITCH ? LARGEST : item.baseCost.b; }

// The keys form bands, so a new constant has to fit between its neighbours. Prices in ideas come
// before those in entropy: 3500 ideas give 303, 20 entropy give 1e6 + 102.
double GetSimScoreSort(const ItemInfo& item) {
    if (item.category == STORY_EVENT) return -10000;
    if (item.type == "tech_singularity"_id) return -9500;
    if (item.category == GLITCH) return GlitchSort(item);
    if (item.owned() < 1 && !item.IsOpenedBySimLevel() && item.HasSimLevelReq()) {
        return item.GetRequiredSimScore() + (item.MetSimScoreRequirement() ? -6000 : 4e7);
    }
    Cry price = item.cost();
    return price.b > 0 ? SizeOf(price.b) : 1e6 + SizeOf(price.a);
}

BigNumber GetValueSort(const ItemInfo& item) { return ValueOf(item, A); }
BigNumber GetValueSortIdeas(const ItemInfo& item) { return ValueOf(item, B); }

ItemInfo* FindLeastExpensiveNode() {
    ItemInfo* cheapest = nullptr;
    BigNumber lowest;
    for (auto& [id, item] : ItemInfo::items()) {
        // Of the upgrades, "a_nano" is left out. Whether an item is locked or already owned plays
        // no part here.
        if (item->category != RESEARCH && (item->category != UPGRADE || id == "a_nano"_id)) continue;
        BigNumber cost = item->cost().a;
        // Of two items that cost the same, the later one is taken.
        if (cost > 0 && (!cheapest || !(cost > lowest))) cheapest = item, lowest = cost;
    }
    return cheapest;
}

ItemInfo* FindLeastExpensiveNewRelativeNode() {
    // Read once before the loop, so all items are measured against the same income.
    Cry income = Calculator::IncomePerSecond();
    ItemInfo* best = nullptr;
    double highest = -1;
    for (auto& [id, item] : ItemInfo::items()) {
        double affordability = Affordability(*item, income);
        // On a tie the earlier item stays, unlike in FindLeastExpensiveNode.
        if (affordability > highest) best = item, highest = affordability;
    }
    return best;
}

}   // namespace game
