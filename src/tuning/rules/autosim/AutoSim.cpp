/*
 * Runs the main simulation at the speed of the machine by working out how long the next purchase
 * takes to earn, paying that time out in one piece and then buying. Step chooses the action by
 * state: a normal round, or a stage of a reboot. RunRound checks the ends first, then plays an
 * online round or an absence, keeps its record and tells the listeners. The clock simTime moves
 * with each stretch that is played, and timeOnline decides when an absence is due. StartAutoSim
 * must come first, since Step does nothing while the run is inactive.
 */
#include "tuning/rules/autosim/AutoSim.h"

#include "boosts/rules/Boost.h"
#include "core/Constants.h"
#include "core/CsvWriter.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Profiler.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "text/DateDisplay.h"

using namespace engine;

namespace game {

using enum AutoMode;

std::filesystem::path AutoSimLogFile(std::string_view name) {
    std::string now = DateDisplay::Write(clocks().Local(), "yyyyMMdd_HHmmss", "en");
    return CsvWriter::InDataFolder("AutoSimLogs") / fmt::format("{}_{}.csv", name, now);
}

void AutoSim::StartAutoSim(std::optional<double> startTime) {
    if (simMode != OFFLINE) report.emplace(settings.rd);
    // The default is the player's total time, so a limit in maxTime is a point on that clock and
    // not a length of the run.
    simTime = startTime.value_or(TimeManager::instance().totalTime().Seconds());
    totalEarnings = {};
    warnings = "Warnings";
    active = true;
    escape = false;
    // A complete run may start in the middle of an ascension and then takes up the reboot from
    // there.
    state = Calculator::isAscending && simMode == COMPLETE ? SimState::Ascending : SimState::Base;
    realityEnginePurchaseCsvPath.clear();
    knowsWorld = false;
    if (GameScene::IsMainSim()) GetToKnowWorld();
}

// A run that was started in another simulation does this when the player is back.
void AutoSim::GetToKnowWorld() {
    // The flag makes this happen once in a run, though RunRound calls it in each round.
    // StartAutoSim clears it again.
    if (std::exchange(knowsWorld, true)) return;
    Achievement::Mark("achievement_tut_store"_id);
    ideaTap = !"item_brain_50"_item->locked();
    if (Calculator::HasPrestigedMainSim() || "item_eukayoitc_cell"_item->OwnsAnyAmountOf()) ActivateBoost();
    if (simMode == COMPLETE) GetFirstRE();
}

void AutoSim::EndSim() {
    active = escape = false;
    OnComplete.Raise();
}

void AutoSim::ActivateBoost() const {
    if (settings.boost != BoostLevel::None) ADBoostButton::BackgroundBoost(settings.boost == BoostLevel::Max);
}

bool AutoSim::HasReachedEnd() const {
    const ItemInfo* end = ItemInfo::FindItemOrNull(settings.endAt);
    return end && end->OwnsAnyAmountOf();
}

bool AutoSim::IsOver() const {
    return escape || round > settings.maxRounds || (maxTime && simTime >= *maxTime) || (endsWhen && endsWhen());
}

void AutoSim::Step() {
    if (!active) return;
    if (!stage->IsReady()) {
        // While the stage isn't ready, a requested stop is the one thing that still goes through.
        if (escape) EndSim();
        return;
    }
    switch (state) {
        case SimState::Base:
            if (!Calculator::isAscending) return RunRound();
            // An ascension that shows up in the base state wasn't begun by InitReboot here, so it
            // has to be counted first.
            return NoteReboot();
        case SimState::WaitForReboot: return InitReboot();
        case SimState::Ascending: return HandleAscension();
        case SimState::InRealityEngine: return BuyRealityEngineNodesSim("complete");
        case SimState::WaitForBase: return ResumeRun();
        case SimState::Paused: return;
    }
}

// --- Rounds

void AutoSim::RunRound() {
    static ProfileLabel label("SimRound");
    ProfileScope scope(label);
    if (!GameScene::IsMainSim()) return EndSim();
    GetToKnowWorld();
    upgradeStats().MarkStale();
    if (simMode != OFFLINE && simMode != REALITY) CheckGlitches();
    GiveBrain();
    // Comes after GiveBrain, which may have asked for a stop. That stop then takes effect before
    // another purchase is made.
    if (!active || IsOver()) return EndSim();
    currentIncomePerSecond = Calculator::CalculateAddedIncome(1, true) + EconomyLoop::instance().TapsOfLastSecond();

    ++round;
    // Asked before a purchase is chosen. The round number has gone up by then, but such a round
    // leaves no record.
    if (simMode == COMPLETE && IsTimeToReboot()) {
        state = SimState::WaitForReboot;
        return LogInfo("{}E {}I", BankOnReset().d, BankOnReset().g);
    }
    const ItemInfo* end = ItemInfo::FindItemOrNull(settings.endAt);
    // Comparing amounts lets a run end at a generator of which some were owned from the start:
    // with 5 before the round, it ends at 6.
    double endsBefore = end ? end->owned() : 0;   // a generator may be owned already
    bool isAway = MayGoOffline(0) && timeOnline >= settings.maxOnlineTime;
    std::optional<SimRound> played = isAway ? RunOfflineRound(settings.offlineTime) : RunOnlineRound();
    if (!played) {
        warnings += "\nNothing can be bought any more. The last purchase: " + lastBought;
        return EndSim();
    }
    Keep(*played);

    if (end && end->owned() > endsBefore) return EndSim();
    // Relies on Keep, which has just set lastTarget from this round. The achievement is marked as
    // owned here, so the reboot that this forces comes once.
    if (lastTarget == "tech_singularity"_id && !"achievement_singularity"_item->OwnsAnyAmountOf()) {
        "achievement_singularity"_item->SetOwned(1);
        state = SimState::WaitForReboot;
        return;
    }
    OnRound.Raise(*played);
    if (state == SimState::Base) stage->ShowTree();
}

// Gives the player the brain that brings ideas. A jump ahead before the first reboot stops here: the player buys it by
// hand.
void AutoSim::GiveBrain() {
    ItemInfo& brain = *"item_brain_50"_item;
    if (ideaTap || brain.locked()) return;
    if (!brain.OwnsAnyAmountOf()) {
        if (simMode == SKIP && !Calculator::HasPrestigedMainSim()) return StopSim();
        // The gift equals the price, so the brain takes nothing from what the run has saved, yet
        // is still acquired by a normal purchase.
        Calculator::GivePayment(brain.cost());
        Calculator::BuyItem({.item = &brain, .inBackground = true});
    }
    ideaTap = true;
}

bool AutoSim::MayGoOffline(double after) const {
    return (simMode == COMPLETE || simMode == BUY) && simTime + after > settings.windUpTime;
}

// None when no purchase is possible, and no time was set for which to play on without one.
std::optional<SimRound> AutoSim::RunOnlineRound() {
    static ProfileLabel label("OnlineRound");
    ProfileScope scope(label);
    constexpr double A_MOMENT_LONGER = 300;
    auto takesTooLong = [&](const PotentialPurchase& purchase) {
        // The extra time avoids leaving just before a purchase. With 3600 seconds allowed and 3000
        // spent online, a wait of 900 is still played out, and one of 901 is not.
        return MayGoOffline(purchase.time) && timeOnline + purchase.time > settings.maxOnlineTime + A_MOMENT_LONGER;
    };

    Cry taps = TapsOfOneSecond(), income = currentIncomePerSecond + taps;
    PotentialPurchase purchase = OptimalNext(income);
    if (!purchase && !maxTime) return {};
    if (takesTooLong(purchase)) {
        // Searches a second time with the currency of the first choice. If that brings nothing
        // that can be had soon enough, the player goes away instead.
        purchase = OptimalNext(income, CurrencyOf(purchase));
        if (!purchase || takesTooLong(purchase)) return RunOfflineRound(settings.offlineTime);
    }
    // Cuts the wait off at the limit. With the clock at 3500, a limit of 3600 and a purchase 250
    // seconds away, 100 seconds pass and nothing is bought.
    if (maxTime && (!purchase || simTime + purchase.time > *maxTime)) {
        double left = *maxTime - simTime;
        Cry earned = PassOnline(left, {});
        // Set outright, because adding the remainder may miss the limit by a rounding error and
        // IsOver would then not see it reached.
        simTime = *maxTime;
        return Record({}, left, earned);
    }

    PotentialPurchase secondary = ideaTap ? BuySecondary(purchase, income) : PotentialPurchase();
    Cry earned = PassOnline(purchase.time, taps);
    totalEarnings += earned;
    bool isBought = Buy(purchase);
    if (isBought) roundsWithoutPurchase = 0;
    // The second purchase is tried after the main one has succeeded, so it can't take the money
    // that the round was saving.
    bool isSecondBought = isBought && secondary && Buy(secondary);

    // Must be made before the further purchases are reported, since each of them raises the round
    // number. The bank in it is what the purchases above have left.
    SimRound record = Record(purchase, purchase.time, earned);
    if (report && isBought) report->OnBuy(record);
    if (isSecondBought) ReportFurtherPurchase(secondary);
    AttemptOpportunisticBuys(income);
    return record;
}

// The player takes twice what the absence has earned.
SimRound AutoSim::RunOfflineRound(double time) {
    constexpr double BEFORE_LEAVING = 0.01;
    // Comes before the absence is worked out, so that whatever is bought here already counts
    // towards its earnings.
    MaxOutGens(BEFORE_LEAVING, false);
    MaxOutGens(BEFORE_LEAVING, true);

    timeOnline = 0;
    newPurchaseTimer += time;
    simTime += time;
    MissionController::GetMissionController()->currentRank().tuningElapsed += time;
    if (simMode != OFFLINE) {
        TimeManager::instance().offlineTime += Duration::Seconds(time);
        TimeManager::instance().offlineTimeCurSim += Duration::Seconds(time);
    }
    // At an offline rate of 0.5, eight hours away give 2 * 0.5 * 28800, the income of 28800
    // seconds.
    Cry earned = Calculator::CalculateAddedIncome(2 * TimeManager::offlineProdRate() * time, true);
    totalEarnings += earned;
    Calculator::GivePayment(earned);
    // The absence is already paid, so the economy takes its step with no time in it.
    EconomyLoop::instance().Advance(0);
    ++roundsWithoutPurchase;

    SimRound record = Record({}, time, earned);
    record.Online = false;
    record.Taps = 0;
    return record;
}

// One throw of the dice decides whether all taps of the round are critical.
Cry AutoSim::TapsOfOneSecond() const {
    auto worth = [&](CurrencyType currency, Stat critical) {
        bool isCritical = engine::random().Chance(upgradeStats().Number(critical));
        // With 5 taps a second, a round is worth 5 taps per second, or 10 if the throw succeeds.
        // Ideas and entropy are thrown for separately.
        return TapIncome::ValueOf(currency) * (settings.tapsPerSecond * (isCritical ? 2 : 1));
    };
    Cry taps = Cry::MakeA(worth(CurrencyType::ZEZ, Stat::entropyTapCritical));
    if (ideaTap) taps.b = worth(CurrencyType::IDEA, Stat::ideaTapCritical);
    return taps;
}

// The economy makes one long step, so that every room has its turn as it has between two frames.
Cry AutoSim::PassOnline(double seconds, const Cry& taps) {
    Cry earned = Calculator::CalculateAddedIncome(seconds) + taps * seconds;
    // Pays the taps alone. The computed income goes into the returned sum, which is for the
    // records.
    Calculator::GivePayment(taps * seconds);
    EconomyLoop::instance().Advance(seconds);
    simTime += seconds;
    timeOnline += seconds;
    newPurchaseTimer += seconds;
    if (simMode != OFFLINE) {
        // These totals move in whole seconds while simTime keeps the fraction, so a round of 0.4
        // seconds leaves them as they were.
        TimeManager::instance().totalTimePlayed += Duration::Seconds(std::nearbyint(seconds));
        TimeManager::instance().totalTimeCurSim += Duration::Seconds(std::nearbyint(seconds));
    }
    return earned;
}

// --- Purchases

bool AutoSim::Buy(const PotentialPurchase& purchase) {
    static ProfileLabel label("BuySingleItem");
    ProfileScope scope(label);
    ItemInfo& item = *purchase.target;
    // Has to be read before the purchase, after which the item is owned in either case.
    bool isNew = !item.OwnsAnyAmountOf();
    if (endsWhen && endsWhen()) return false;
    if (!Calculator::BuyItem({.item = &item, .count = purchase.count, .sound = false, .inBackground = true}))
        return false;
    lastBought = item.type;
    hitFish |= item.type == "item_fish"_id;
    if (isNew) NoteNewItem(item);
    return true;
}

void AutoSim::NoteNewItem(ItemInfo& item) {
    if (item.type == "item_eukayoitc_cell"_id) ActivateBoost();
    // Starts the timer again whether or not the wait was too long, so each warning speaks of one
    // gap between new items.
    if (std::exchange(newPurchaseTimer, 0) > settings.newPurchaseThreshold)
        warnings += "\nTook too long to purchase next new item: " + item.type;
    stage->ShowNew(item);
}

// Spends what is left after the main purchase. The number of passes is bounded, and the price is
// checked against the present bank, because no time passes here to earn the rest.
void AutoSim::AttemptOpportunisticBuys(const Cry& income) {
    for (int pass = 0; pass < settings.maxOpportunisticBuysPerRound; ++pass) {
        PotentialPurchase purchase = AffordableNow(income);
        if (!purchase || !(purchase.cost <= Calculator::bank()) || !Buy(purchase)) return;
        ReportFurtherPurchase(purchase);
    }
}

// --- Records

SimRound AutoSim::Record(const PotentialPurchase& purchase, double time, const Cry& earnings) const {
    SimRound record{.Prestige = double(Calculator::GetMainSimPrestigeCount()),
                    .RoundNum = round,
                    .Time = time,
                    .IncomePerSec = currentIncomePerSecond,
                    .Earnings = earnings,
                    .Taps = settings.tapsPerSecond * std::floor(time),
                    .Bank = Calculator::bank(),
                    .TotalEarnings = totalEarnings,
                    .TotalTime = simTime,
                    .Boost = Constants::BOOST_PRODUCTION};
    if (purchase) record.Purchase = {purchase.target->type, purchase.count};
    return record;
}

void AutoSim::Keep(SimRound record) {
    // A round without a purchase clears the name, so RunRound doesn't react twice to the same
    // item.
    lastTarget = record.Purchase ? record.Purchase->target : "";
    rounds.push_back(std::move(record));
}

void AutoSim::ReportFurtherPurchase(const PotentialPurchase& purchase) {
    // A further purchase gets a round number of its own, so the numbers in the kept rounds can
    // have gaps.
    ++round;
    if (report) report->OnBuy(Record(purchase));
}

}   // namespace game
