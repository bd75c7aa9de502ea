/*
 * Plays the game unattended: it buys generators and research, spends research chips, unlocks gated
 * items, gives sharks and taps. Step is the entry for each frame. It lets FullAutoRun open the
 * frame, runs either the event or the main simulation, and lets FullAutoRun close it, which may
 * reboot. Timers space out the work, most of them in simulated seconds, so buying keeps pace with
 * the game's speed. In the main simulation a sorted list of affordable items is built first and
 * then bought from the top.
 */
#include "tuning/rules/live/TuningAutomation.h"

#include "chamber/rules/Singularity.h"
#include "core/GameScene.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "economy/TimeManager.h"
#include "events/rules/EventRun.h"
#include "items/ItemMatchers.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "items/SharkProgression.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/MissionUnlocks.h"
#include "prestige/rules/ResearchChips.h"
#include "rewards/rules/Grants.h"
#include "stores/rules/GeneratorList.h"
#include "tuning/rules/AutoPlayStage.h"
#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/live/MilestoneFiles.h"

using namespace engine;

namespace game {

using enum CategoryType;

namespace {

// --- Candidates

bool IsForSale(const ItemInfo& item) { return item.IsSoldInTree() && item.baseCost.c <= 0; }

const ItemInfoMatcher& PrimaryCandidates() {
    // Built at the first call and kept; what changes during play, such as locks and prices, is
    // tested later for each purchase.
    static const ItemInfoMatcher items(
        [](const ItemInfo& item) { return IsForSale(item) && TuningAutomation::IsItemPrimaryMainSim(item); });
    return items;
}

bool IsPrimaryPurchaseUnlocked(const ItemInfo& item) {
    return !item.locked() && !item.IsSimScoreLocked() && item.MetSimScoreRequirement() &&
           item.MetDinoRankRequirement() && item.MetBeyondRankRequirement();
}

bool IsEventAutomationActive() {
    const MissionController* missions = MissionController::GetMissionController();
    return GameScene::IsEventScene() && missions && !missions->isPaused;
}

// --- Buying in the main simulation

void BuyPrimaryGenerator(ItemInfo& item) {
    int amount = TuningAutomation::GetAutomationGeneratorBuyAmount(item.MaxPlayerCanBuy());
    // Checked again although the list held only affordable items, because purchases higher up in
    // it have spent from the same bank.
    if (!Calculator::CanPlayerAffordItem(item, amount)) return;
    bool isNew = !item.OwnsAnyAmountOf();
    // The flag is set only for an item not yet owned, and a milestone is noted only if it was
    // still unset. An item bought anew after its cutscene was marked leaves no second note.
    if (isNew && !std::exchange(item.didShowCutscene, true)) MilestoneFiles::Note(item, item.costOrder(amount));
    Calculator::BuyItem({.item = &item, .count = amount, .inBackground = !isNew});
}

void BuyPrimaryResearch(ItemInfo& item) {
    if (item.OwnsAnyAmountOf() || !Calculator::CanPlayerAffordItem(item)) return;
    // The flag is set for research of every category, but only trophies are noted, and with the b
    // part of their cost alone.
    if (!std::exchange(item.didShowCutscene, true) && item.category == TROPHY)
        MilestoneFiles::Note(item, Cry::MakeB(item.cost().b));
    if (item.type == "k_real_singularity"_id) Singularity::DoUnlockableBehavior(item);
    else Calculator::BuyItem(item);
}

// --- Chips, gates and sharks

// Half of the research chips go to entropy, which also gets an odd one.
void AutoAssignSimScoreLevelPoints() {
    using enum ResearchChips::Side;
    // The side that has less gets the next chip, and entropy wins a tie: five chips from nothing
    // end as 3 and 2. If the sides start uneven, the lower one catches up first. The loop ends
    // when Allocate refuses.
    while (ResearchChips::Allocate(ResearchChips::Spent(Entropy) <= ResearchChips::Spent(Ideas) ? Entropy : Ideas)) {
    }
}

bool AreNonRankRequirementsMet(const ItemInfo& item, std::string_view rankId) {
    // The rank itself is skipped, since the caller has tested it. The comparison is strict, so a
    // need of 0 takes one owned, and an id that finds no item fails.
    return std::ranges::all_of(item.required, [&](const Req& req) {
        const ItemInfo* needed = ItemInfo::FindItemOrNull(req.id);
        return req.id == rankId || (needed && needed->owned() > req.need);
    });
}

void UnlockGatedNodes() {
    static const ItemInfoMatcher gated([](const ItemInfo& item) {
        bool hasRank = item.HasDinoRankRequirement() || item.HasBeyondRankRequirement();
        bool isGlitch = item.category == GLITCH;
        return ((isGlitch && hasRank) || ((isGlitch || item.IsSoldInTree()) && item.HasSimLevelReq())) &&
               TuningAutomation::IsItemPrimaryMainSim(item);
    });
    for (ItemInfo* item : gated) {
        if (item->OwnsAnyAmountOf()) continue;
        if (item->IsSimScoreLocked() && item->MetSimScoreRequirement()) TrySimScoreUnlock(*item);
        // Ownership is asked again because the unlock just above may have granted the item.
        if (item->OwnsAnyAmountOf() || item->category != GLITCH) continue;
        if (item->HasDinoRankRequirement() && item->MetDinoRankRequirement() &&
            AreNonRankRequirementsMet(*item, "stat_dino_rank"_id))
            TryDinoRankUnlock(*item);
        else if (item->HasBeyondRankRequirement() && item->MetBeyondRankRequirement() &&
                 AreNonRankRequirementsMet(*item, "stat_beyond_rank"_id))
            TryBeyondRankUnlock(*item);
    }
}

void GiveSharkIfOwed() {
    constexpr double DAYS_PER_SHARK = 14;
    // Thirty days of play make 2.14, so two sharks are owed. At most one is given per call, and a
    // backlog is made up over later calls.
    double owed = std::floor(TimeManager::instance().totalTimePlayed.Seconds() / 86400 / DAYS_PER_SHARK);
    auto owned = std::ranges::count_if(SharkProgression::SharkItemIds,
                                       [](const char* id) { return ItemInfo::FindItem(id).OwnsAnyAmountOf(); });
    if (double(owned) < owed && !SharkProgression::OwnsAllSharks()) Grants::GiveShark();
}

// --- Events

// What missions bring is claimed instead of bought.
bool PrepareEventItemForPurchase(ItemInfo& item) {
    if (NeedsMissionUnlock(item)) {
        if (IsReadyForMissionUnlock(item)) MissionController::GetUnlockMissionGroupForItem(item)->ClaimPrize(false);
        return false;
    }
    return !item.locked() && (!item.IsSimScoreLocked() || TrySimScoreUnlock(item));
}

void BuyInEvent(bool generators) {
    static const ItemInfoMatcher candidates(IsForSale);
    for (ItemInfo* item : candidates) {
        // The kind is tested first on purpose: PrepareEventItemForPurchase can claim a prize or
        // unlock the item, which must not happen to items of the other kind.
        if (item->IsGenerator() != generators || !PrepareEventItemForPurchase(*item)) continue;
        // Anything but a generator is bought once: the negation gives 1 when none is owned and 0
        // otherwise.
        int amount = generators ? TuningAutomation::GetAutomationGeneratorBuyAmount(item->MaxPlayerCanBuy())
                                : !item->OwnsAnyAmountOf();
        if (!Calculator::CanPlayerAffordItem(*item, amount)) continue;
        item->didShowCutscene = true;
        Calculator::BuyItem({.item = item, .count = amount, .sound = false});
    }
}

}   // namespace

bool TuningAutomation::Timer::Pass(double seconds) {
    passed += seconds;
    if (passed < interval) return false;
    passed = 0;
    return true;
}

bool TuningAutomation::IsItemPrimaryMainSim(const ItemInfo& item) {
    return item.origin == SimulationOrigin::MainSimulation && item.category != ASCENSION && !IsNeverPlaced(item.type);
}

int TuningAutomation::GetAutomationGeneratorBuyAmount(int affordable) {
    // Takes the largest step that fits: 37 affordable gives 20, and 0 gives 0.
    for (int amount : {100, 50, 20, 10, 5, 1})
        if (affordable >= amount) return amount;
    return 0;
}

void TuningAutomation::Step(AutoPlayStage& stage) {
    if (!fullAuto.BeginFrame(stage)) return;
    // Forgetting the age keeps the time that passes while both switches are off from being
    // credited to the side simulations later.
    if (!TuningSwitches::buysAll && !TuningSwitches::isFullAuto) return lastAge.reset();

    double seconds = clocks().DeltaTime();
    if (IsEventAutomationActive()) StepEvent(seconds);
    else if (GameScene::IsMainSim()) StepMainSimulation(stage, seconds);
    if (tapTimer.Pass(seconds)) TriggerTap();
    fullAuto.EndFrame(stage);
}

void TuningAutomation::StepMainSimulation(AutoPlayStage& stage, double seconds) {
    UpdateSideSimulationPacing();
    // Counts real time, so a fast world doesn't sort more often. The flag is only ever added to
    // here and stays set until the next purchase order uses it up.
    isSortDue |= generatorStoreSortTimer.Pass(clocks().RealDeltaTime());
    if (genTimer.Pass(seconds)) {
        for (ItemInfo* item : BuildPrimaryPurchaseOrder()) {
            if (item->IsGenerator()) BuyPrimaryGenerator(*item);
            else BuyPrimaryResearch(*item);
        }
    }
    if (metaProgressTimer.Pass(seconds)) GiveSharkIfOwed();
    // What follows shares the research timer. Chips are spent before the gates are tried.
    if (!researchTimer.Pass(seconds)) return;
    AutoAssignSimScoreLevelPoints();
    UnlockGatedNodes();
    if (TuningSwitches::isFullAuto && stage.IsReady()) TakeBreachStep(stage);
}

void TuningAutomation::StepEvent(double seconds) {
    if (genTimer.Pass(seconds)) BuyInEvent(true);
    if (researchTimer.Pass(seconds)) BuyInEvent(false);
}

void TuningAutomation::TriggerTap() {
    if (IsEventAutomationActive()) {
        if (std::optional<CurrencyType> currency = EventRun::TapCurrency()) TapIncome::Pay(*currency);
    } else if (GameScene::IsMainSim()) {
        TapIncome::Pay(CurrencyType::ZEZ, 1, true);
        if (Calculator::HasUnlockedIdeasThisPrestige()) TapIncome::Pay(CurrencyType::IDEA, 1, true);
    }
}

std::vector<ItemInfo*> TuningAutomation::BuildPrimaryPurchaseOrder() {
    // Sorting comes before the order is built, because owned generators are ranked below by their
    // row in these lists.
    if (std::exchange(isSortDue, false)) {
        GeneratorList::Civ().SortValue();
        GeneratorList::Life().SortValue();
    }
    std::vector<ItemInfo*> order;
    for (ItemInfo* item : PrimaryCandidates()) {
        // Generators that are owned but were never bought are not topped up.
        bool isWanted = !item->OwnsAnyAmountOf() || (item->IsGenerator() && item->TimesBought() > 0);
        if (isWanted && IsPrimaryPurchaseUnlocked(*item) && Calculator::CanPlayerAffordItem(*item))
            order.push_back(item);
    }
    // Items are sorted by stage, and within a stage by the other two figures.
    std::ranges::stable_sort(order, {}, [](const ItemInfo* item) -> std::tuple<int, double, double> {
        // The lowest tuple is bought first: new idea generators, other new generators, research,
        // owned idea generators, then the other owned ones. New generators use a negated
        // logarithm, so the dearest comes first: a cost of 999 gives -3 and goes before 99 with
        // -2. Research goes from cheap to dear. Adding 1 makes a cost of zero come out as 0.
        bool isForIdeas = item->category == UPGRADE_TECH;
        if (!item->IsGenerator()) return {2, Log10(item->cost().a + 1), Log10(item->cost().b + 1)};
        if (!item->OwnsAnyAmountOf())
            return {isForIdeas ? 0 : 1, -Log10((isForIdeas ? item->baseCost.b : item->baseCost.a) + 1), 0};
        const auto& rows = (isForIdeas ? GeneratorList::Civ() : GeneratorList::Life()).currentSortedItems();
        auto row = std::ranges::find(rows, item, &Ref<ItemInfo>::Get);
        // An item that isn't in the list gets the end position and so comes after those that are.
        return {isForIdeas ? 3 : 4, double(row - rows.begin()), 0};
    });
    return order;
}

// A reboot sets the run's age back; the days count on from there.
void TuningAutomation::UpdateSideSimulationPacing() {
    double age = FullAutoRun::RunAge();
    // Without a stored age the difference is 0. From 172800 to 259200 one day passes; a reboot
    // makes the result negative, which the test below skips, while the new age is already stored.
    double days = (age - std::exchange(lastAge, age).value_or(age)) / 86400;
    for (auto& [pacing, targetRank] : sides) {
        // Looked up once per side and kept from then on.
        if (!targetRank) targetRank = pacing.HighestRequiredRank();
        if (*targetRank >= 1) pacing.Open();
        if (days > 0) pacing.PassDays(days, *targetRank);
    }
}

}   // namespace game
