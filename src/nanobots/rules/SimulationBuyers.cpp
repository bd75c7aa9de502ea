/*
 * Decides what the nanobots buy in each simulation. MakeBuyer creates the BuyPass for a
 * simulation, and its ChooseTargets hands lists of items to Take, the most urgent first, each with
 * a test that an item must pass. The lists of generators are gone through twice, first for what
 * can be paid now and then, with `forceFill`, for what can't be paid yet. Lists of unowned items
 * are members that OnReset makes forget. The buyers of the Beyond and of the dinosaurs also settle
 * what a purchase has earned.
 */
#include "nanobots/rules/SimulationBuyers.h"

#include "core/Currencies.h"
#include "economy/Calculator.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/GeneratorList.h"

namespace game {

using enum CategoryType;
using enum Cry::FieldSelector;

namespace {

using Filter = ItemInfoMatcher::ItemInfoMatchFunc;

// The filter captures its arguments by value, since it lives on in matchers after this call has
// returned.
Filter Of(SimulationOrigin simulation, std::vector<CategoryType> categories) {
    return [=](const ItemInfo& item) {
        return item.origin == simulation && std::ranges::count(categories, item.category) > 0 &&
               !IsNeverPlaced(item.type);
    };
}

// Looks at one currency only, and strictly: a price equal to the bank fails. IsCovered compares
// the whole cost and accepts an exact match.
bool IsCheaperThanBank(const ItemInfo& item, Cry::FieldSelector slot) {
    return item.cost().GetField(slot) < Calculator::bank().GetField(slot);
}

bool IsCovered(const ItemInfo& item) { return Calculator::bank() >= item.cost(); }

// With `forceFill` a buyer also goes to what can't be paid yet: the bank may have grown by the end of the cycle.
bool IsWorthTheWay(const ItemInfo& item, bool forceFill) {
    // A locked item is refused even with `forceFill`.
    return !item.locked() && (forceFill || Calculator::CanPlayerAffordItem(item));
}

// The worth is worked out once for each item, before the sort, so it can't change between
// comparisons. Items of equal worth keep the order of the matcher, as the sort is stable.
template <class Worth>
std::vector<ItemInfo*> OwnedBestFirst(const ItemInfoMatcher& generators, Worth worthOf) {
    std::vector<std::pair<BigNumber, ItemInfo*>> ranked;
    for (ItemInfo* item : generators)
        if (item->OwnsAnyAmountOf()) ranked.emplace_back(worthOf(*item), item);
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<BigNumber, ItemInfo*>::first);
    std::vector<ItemInfo*> items;
    for (const auto& [worth, item] : ranked) items.push_back(item);
    return items;
}

}   // namespace

std::unique_ptr<BuyPass> MakeBuyer(SimulationOrigin simulation) {
    switch (simulation) {
        case SimulationOrigin::Dinosaurs: return std::make_unique<MesoAutomationManager>();
        case SimulationOrigin::Beyond: return std::make_unique<BeyondAutomationManager>();
        case SimulationOrigin::Event: {
            // With no event loaded the caller still gets a buyer, built on an empty LTEData.
            // Otherwise the buyer works on its own copy of the event.
            const LTEData* event = LteServer::loadedData();
            return std::make_unique<EventAutomationManager>(event ? *event : LTEData{});
        }
        default: return std::make_unique<MainAutomationManager>();
    }
}

// --- The main simulation

MainAutomationManager::MainAutomationManager()
    : ideaGenerators(Of(SimulationOrigin::MainSimulation, {UPGRADE_TECH})),
      entropyGenerators(Of(SimulationOrigin::MainSimulation, {UPGRADE})),
      research(Of(SimulationOrigin::MainSimulation, {RESEARCH, RESEARCH_TECH, TROPHY})) {}

ItemInfo* MainAutomationManager::Home() const { return "item_sun"_item.OrNull(); }

void MainAutomationManager::OnReset() {
    for (UnownedItems* list : {&ideaGenerators, &entropyGenerators, &research}) list->Forget();
}

void MainAutomationManager::ChooseTargets(int buyers) {
    GeneratorList &civ = GeneratorList::Civ(), &life = GeneratorList::Life();
    // The stores are sorted before anything is chosen, since the loop at the end follows their
    // order.
    civ.SortValue();
    life.SortValue();

    auto isKnown = [](const ItemInfo& item) { return item.TimesBought() > 0; };
    Take(ideaGenerators.DearestFirst(B), [&](ItemInfo& item) { return isKnown(item) && IsCheaperThanBank(item, B); });
    Take(entropyGenerators.DearestFirst(A),
         [&](ItemInfo& item) { return isKnown(item) && IsCheaperThanBank(item, A); });
    Take(research.CheapestFirst({A, B}), [&](ItemInfo& item) {
        // A trophy that the player has neither bought before nor seen the cutscene of is left for
        // them to discover.
        bool isSurprise = item.category == TROPHY && !isKnown(item) && !item.didShowCutscene;
        return !isSurprise && !item.IsSimScoreLocked() && !PreventFutureGateUnlock(item) && IsCovered(item);
    });
    // In the first round `civ` may take half of the buyers, rounded up, so that the others remain
    // for `life`: 5 buyers allow 3, and 1 allows 1. The second round has no such limit.
    for (bool forceFill : {false, true}) {
        auto isWanted = [&](ItemInfo& item) {
            return isKnown(item) && IsWorthTheWay(item, forceFill) && !IsNeverPlaced(item.type);
        };
        Take(civ.currentSortedItems(), isWanted, forceFill ? ANY_NUMBER : (buyers + 1) / 2);
        Take(life.currentSortedItems(), isWanted);
    }
}

// --- Events

EventAutomationManager::EventAutomationManager(LTEData data)
    : event(std::move(data)),
      research(Of(SimulationOrigin::Event, {RESEARCH, TROPHY})),
      priced([](const ItemInfo& item) { return item.origin == SimulationOrigin::Event && item.baseCost.a > 0; }) {
    // Counts outside 1 to 4 are pulled into that range. The loop runs downwards, so a count of 3
    // adds the lanes of indexes 2, 1 and 0, and a count of 0 still adds one.
    for (int currency = std::clamp(event.currencyCount, 1, 4) - 1; currency >= 0; --currency) {
        Cry::FieldSelector slot = CurrenciesOf(SimulationOrigin::Event)[size_t(currency)].slot;
        // Captured by value, because the lane's matcher and its unowned list keep the filter after
        // this turn of the loop. An item with a base cost in two currencies gets into both lanes.
        Filter isOfLane = [slot, isGenerator = Of(SimulationOrigin::Event, {UPGRADE})](auto& item) {
            return isGenerator(item) && item.baseCost.GetField(slot) > 0;
        };
        lanes.push_back({slot, ItemInfoMatcher(isOfLane), UnownedItems(isOfLane)});
    }
}

ItemInfo* EventAutomationManager::Home() const {
    if (ItemInfo* item = ItemInfo::FindItemOrNull(event.nanobotHome)) return item;
    // The search runs until it has found an item, and that item is kept: purchases raise costs, so
    // a new search could move the home elsewhere.
    if (cheapest) return cheapest.Get();
    // With `<=` the last of several equally cheap items wins. If nothing is priced, the result
    // stays null.
    for (ItemInfo* item : priced)
        if (!cheapest || item->cost().a <= cheapest->cost().a) cheapest = item;
    return cheapest.Get();
}

void EventAutomationManager::OnReset() {
    research.Forget();
    for (Lane& lane : lanes) lane.unowned.Forget();
}

// The item of a badge stands at 2 or more once the badge is won.
bool EventAutomationManager::MayBuyFirstOnes() const {
    // Without badges, or if the last badge's item doesn't exist, the answer is no.
    const ItemInfo* last = event.badges.empty() ? nullptr : ItemInfo::FindItemOrNull(event.badges.back().itemId);
    return last && last->owned() >= 2;
}

std::vector<ItemInfo*> EventAutomationManager::OwnedByOutput(const Lane& lane) const {
    std::vector<ItemInfo*> owned = OwnedBestFirst(lane.generators, [&](ItemInfo& item) {
        // A progress bar is ranked by what a completed bar pays, anything else by its income rate,
        // and both count only in the lane's currency.
        bool isBar = item.nodeType == NodeType::PROGRESS_BAR;
        return (isBar ? item.ProgressBarCompletePayment() : item.incomeRate()).GetField(lane.slot);
    });
    // Drops what earns nothing; erase_if keeps the ranking of the rest.
    if (event.generatorEnd != GeneratorEnd::None)
        std::erase_if(owned, [](ItemInfo* item) { return item->readIncomeRate() <= Cry::zero; });
    return owned;
}

void EventAutomationManager::ChooseTargets(int buyers) {
    // Read once, so that the lanes and the research go by the same answer.
    bool mayBuyFirstOnes = MayBuyFirstOnes();
    for (Lane& lane : lanes) {
        Take(lane.unowned.DearestFirst(lane.slot), [&](ItemInfo& item) {
            return mayBuyFirstOnes && item.type != event.secretGenerator && IsCheaperThanBank(item, lane.slot);
        });
    }
    Take(research.CheapestFirst({A, B, E, F}), [&](ItemInfo& item) {
        // An extinction takes all that the player has saved, so its time is theirs to choose.
        return (item.category != TROPHY || mayBuyFirstOnes) && !item.ContainsEffect(EffectMetaType::ZERO_BANK) &&
               IsCovered(item);
    });

    for (bool forceFill : {false, true}) {
        for (const Lane& lane : lanes) {
            // Spares the ranking of a lane when nobody is left to send.
            if (AreAllBusy()) return;
            // In the first round a lane other than A gets a quarter of the buyers, rounded up: 5
            // buyers give (5 + 3) / 4 = 2. Lane A has no limit, nor has any lane in the second
            // round.
            int laneBudget = forceFill || lane.slot == A ? ANY_NUMBER : (buyers + 3) / 4;
            Take(OwnedByOutput(lane), [&](ItemInfo& item) { return IsWorthTheWay(item, forceFill); }, laneBudget);
        }
    }
}

// --- The Beyond

static bool IsBodyOfBeyond(const ItemInfo& item) {
    // Used for the owned and the unowned list alike, so that both draw on the same generators.
    return item.origin == SimulationOrigin::Beyond && item.category == UPGRADE &&
           item.nodeType == NodeType::PROGRESS_BAR &&
           (item.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE) || item.ContainsMetaTag(MetaTag::BEYOND_CELESTIAL));
}

BeyondAutomationManager::BeyondAutomationManager()
    : generators(IsBodyOfBeyond), unownedGenerators(IsBodyOfBeyond), trophies([](const ItemInfo& item) {
          return item.origin == SimulationOrigin::Beyond && item.category == TROPHY &&
                 !item.ContainsMetaTag(MetaTag::BEYOND_CONSTELLATION);
      }) {}

ItemInfo* BeyondAutomationManager::Home() const { return "s_sol"_item.OrNull(); }

void BeyondAutomationManager::OnReset() {
    unownedGenerators.Forget();
    trophies.Forget();
}

void BeyondAutomationManager::ChooseTargets(int) {
    Take(unownedGenerators.DearestFirst(A),
         [](ItemInfo& item) { return item.didShowCutscene && IsCheaperThanBank(item, A); });
    Take(trophies.CheapestFirst({A}), [](ItemInfo& item) { return item.didShowCutscene && IsCovered(item); });
    // Ranked once for both rounds below, by payment per unit of time.
    std::vector<ItemInfo*> owned = OwnedBestFirst(generators, [](ItemInfo& item) {
        BigNumber cycle = item.GetClock();
        // A payment of 100 in a cycle of 4 ranks at 25. A cycle of zero ranks at 0, which also
        // avoids dividing by it.
        return cycle > 0 ? item.ProgressBarCompletePayment().a / cycle : BigNumber();
    });
    for (bool forceFill : {false, true})
        Take(owned, [&](ItemInfo& item) { return item.didShowCutscene && IsWorthTheWay(item, forceFill); });
}

// CalScience runs before the rank-ups are counted. They are taken in one go, so a purchase raises
// the event at most once, and only if TakeMinorRankUps returns true.
void BeyondAutomationManager::AfterGeneratorPurchase(ItemInfo& item) {
    Calculator::CalScience(item);
    if (Bars::TakeMinorRankUps(item, int(item.UnplayedRankUps()))) OnRankedUp.Raise(item);
}

// --- The dinosaurs

MesoAutomationManager::MesoAutomationManager()
    : generators(Of(SimulationOrigin::Dinosaurs, {UPGRADE})),
      unownedGenerators(Of(SimulationOrigin::Dinosaurs, {UPGRADE})) {}

ItemInfo* MesoAutomationManager::Home() const { return "d_archosaur"_item.OrNull(); }

std::vector<ItemInfo*> MesoAutomationManager::StoreRows() const {
    // Calling an empty std::function throws, so the inner function is tested first.
    if (*sortedStore) return (*sortedStore)();
    // A copy, so that sorting leaves the matcher's own list alone.
    std::vector<ItemInfo*> rows = generators.Matches();
    std::ranges::stable_sort(rows, std::greater(), [](ItemInfo* item) { return item->baseCost.f; });
    return rows;
}

void MesoAutomationManager::ChooseTargets(int) {
    Take(unownedGenerators.DearestFirst(F),
         [](ItemInfo& item) { return item.didShowCutscene && IsCheaperThanBank(item, F); });
    if (ItemInfo* volcano = "d_volcano"_item.OrNull()) {
        // Wanted only while none is owned, and only if the bank covers it; there is no `forceFill`
        // round for it.
        Take(std::array{volcano}, [](ItemInfo& item) {
            return item.didShowCutscene && !item.locked() && !item.OwnsAnyAmountOf() && IsCovered(item);
        });
    }
    std::vector<ItemInfo*> rows = StoreRows();
    // The test doesn't ask for ownership, so a row that the player was introduced to but owns none
    // of may pass here too.
    for (bool forceFill : {false, true})
        Take(rows, [&](ItemInfo& item) { return item.didShowCutscene && IsWorthTheWay(item, forceFill); });
}

void MesoAutomationManager::AfterGeneratorPurchase(ItemInfo& item) {
    Calculator::CalScience(item);
    // Without mutagen there is neither a payout nor an event. Otherwise the payout comes first, so
    // that listeners are told after it.
    if (item.UncollectedScience() <= 0) return;
    GiveScincePayout(item);
    OnScienceCollected.Raise(item);
}

}   // namespace game
