/*
 * Plays the main simulation in rounds: an AutoSim buys and reboots, and this class does the rest
 * in between. Play alternates DoChores with a step of the AutoSim, which reports each round to
 * PassTime; there the played time moves on, taps are credited, and research and both side
 * simulations get the same seconds. TakeWhatIsNew leaves in untilNext how far off the next new
 * thing is. IsWorthIt and WantsToReboot decide by that number, so the chores have to come before
 * the step. StayAway covers the hours between visits with offline income instead of rounds.
 */
#include "support/SomebodyWhoPlays.h"

#include "ads/rules/FlyingPrize.h"
#include "ads/rules/ShootingStarController.h"
#include "automation/rules/AutomationManager.h"
#include "automation/rules/BoostTimerManager.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "game/rules/TimeManager.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "prestige/rules/AssendReset.h"
#include "prestige/rules/RebootAdvice.h"
#include "prestige/rules/ResearchChips.h"
#include "prestige/rules/SemblenceSuggestion.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixRecommendation.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "simulations/rules/Worlds.h"
#include "social/rules/PlayerLevel.h"
#include "stores/rules/Boosts.h"
#include "story/rules/PhotoCredit.h"
#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/TuningModules.h"

using namespace engine;

namespace game {

namespace {

bool Buy(ItemInfo& item, int count = 1) {
    return Calculator::BuyItem({.item = &item, .count = count, .inBackground = true});
}

double RunAge() { return TimeManager::instance().totalCurSim().Seconds(); }

// The matrix's clock is the wall's, which stands still for them.
void Research(double seconds) {
    if (!PredictionMatrix::IsTabUnlocked()) return;
    PredictionMatrix::FinishIntroduction();
    research().RefreshPredictionSpeed();
    // While a research is still running, the suggestion isn't asked for. It is followed only when
    // the advance gives something other than 0 or nothing is being researched, and then from a
    // fresh snapshot.
    if (research().AdvanceActiveResearch(seconds) == 0 && research().ActiveResearch()) return;
    PredictionMatrixRecommendationSnapshot state;
    state.Capture();
    PredictionMatrixRecommendation::EvaluateSuggestion(state).Follow();
}

void FollowSuggestions() {
    for (ItemInfo* suggestion : {SemblenceSuggestion::entropySug(), SemblenceSuggestion::ideaSug()})
        if (suggestion) Buy(*suggestion);
}

// Old generators earn nothing to speak of, but upgrades count them. The dearest fifty in reach are no small change.
void SpendSmallChange() {
    if (Calculator::isAscending) return;
    // Fifty are left unbought: with 180 in reach, 130 are bought, and with 50 or fewer none.
    for (ItemInfo* generator : PrimaryMissionGeneratorCounter::Matches("stat_primary_generators_total"))
        if (int count = generator->MaxPlayerCanBuy() - 50; count > 0 && generator->OwnsAnyAmountOf())
            Buy(*generator, count);
}

// Varadodiz and logits go only to what a mission asks for.
void SpendFor(const MissionsV2::Objective& objective) {
    if (objective.reqItemId == "stat_time_flux_used") TimeWarp::Buy();
    ItemInfo& logits = *"stat_durire"_item;
    // Logits are spent in one go for the full amount, so nothing is taken while they don't
    // suffice.
    if (objective.reqItemId != "stat_logits_spent" || logits.owned() < objective.reqAmount) return;
    logits.ModifyOwned(-objective.reqAmount);
    PrimaryMissionInteractionProgress::CreditLogitsSpent(objective.reqAmount);
}

// A round that ends without a purchase has not paid its taps.
void Tap(double taps, bool arePaid) {
    using Progress = PrimaryMissionInteractionProgress;
    Progress::CreditActiveMission("stat_tap_count", taps - 2);
    for (CurrencyType currency : {CurrencyType::ZEZ, CurrencyType::IDEA}) {
        // Ideas come last in the list, so leaving here skips nothing else.
        if (currency == CurrencyType::IDEA && !Calculator::HasUnlockedIdeasThisPrestige()) return;
        Cry worth;
        worth.SetField(SlotOf(currency), TapIncome::ValueOf(currency) * taps);
        // Only the payment depends on arePaid. The missions are credited with the value of the
        // taps in both cases.
        if (!arePaid) Calculator::GivePayment(worth);
        Progress::CreditTapValue(currency, worth);
    }
}

}   // namespace

SomebodyWhoPlays::SomebodyWhoPlays() {
    // This flag is static and holds for the whole program until the destructor takes it back.
    PredictionMatrixResearchManager::playsWithoutFrames = true;
    run.settings.windUpTime = std::numeric_limits<double>::infinity();   // they leave when their time is up
    // With the rounds as good as unlimited, Play bounds a run through maxTime, which it sets
    // before each step.
    run.settings.maxRounds = std::numeric_limits<int>::max();
    run.settings.endAt = "";
    // The callbacks hold this, so the player must stay at the address where it was built.
    run.filter = [this](const PotentialPurchase& purchase) { return IsWorthIt(purchase); };
    run.rebootTest = [this] { return WantsToReboot(); };
    run.OnRound.Connect(&run, [this](const SimRound& round) { PassTime(round); });
}

SomebodyWhoPlays::~SomebodyWhoPlays() { PredictionMatrixResearchManager::playsWithoutFrames = false; }

bool SomebodyWhoPlays::Play(double seconds, const std::function<bool()>& isSo) {
    // They never wait longer without looking around.
    double glance = secondsAway > 0 ? 20 : 5;
    double end = secondsPlayed + seconds;
    run.StartAutoSim(secondsPlayed);
    while (run.IsActive() && !(isSo && isSo())) {
        DoChores();
        // Before their first absence a step may reach 5 seconds ahead, later 20: at 100 seconds
        // played the limit is 105 or 120, or end if that is sooner.
        run.maxTime = std::min(end, secondsPlayed + glance);
        // The chores alone may bring about what is waited for, and then no further round is
        // played.
        if (!isSo || !isSo()) run.Step();
        if (afterEachStep) afterEachStep();
    }
    return isSo && isSo();
}

bool SomebodyWhoPlays::LookIn(const std::function<bool()>& isSo) {
    constexpr double HOUR = 3600, VISIT = 600;
    // The first visit and each fourth after it follow a long gap, the others a short one, with the
    // visit counted in: 4 hours less 600 seconds are 13800 seconds away. Four visits fill a day,
    // as 12 + 3 * 4 = 24 hours.
    StayAway((visits++ % 4 == 0 ? 12 : 4) * HOUR - VISIT);
    if (Play(VISIT, isSo)) return true;
    SpendSmallChange();
    return false;
}

void SomebodyWhoPlays::StayAway(double seconds) {
    TimeManager& time = TimeManager::instance();
    // Time away is kept apart from secondsPlayed, so the next prize, which is timed by the latter,
    // comes no sooner for it.
    secondsAway += seconds;
    time.offlineTimeCurSim += Duration::Seconds(seconds);
    Calculator::GivePayment(time.CalculateOfflineIncome(seconds, 0));
    EconomyLoop::instance().Advance(0);
    boostTimer().ResetTimerToActive(false);
    PassElsewhere(seconds);
}

void SomebodyWhoPlays::PassTime(const SimRound& round) {
    if (round.Time <= 0) return;
    // This replaces the old value and doesn't add to it. Play hands secondsPlayed to StartAutoSim
    // so that the total goes on from there.
    secondsPlayed = round.TotalTime;
    Tap(round.Taps.ToDouble(), round.Purchase.has_value());
    PassElsewhere(round.Time);
}

void SomebodyWhoPlays::PassElsewhere(double seconds) {
    constexpr int LAST_DINO_RANK = 50, LAST_BEYOND_RANK = 17;
    Research(seconds);
    // The side simulations count in days: a visit of 600 seconds is about 0.007 of one.
    dinosaurs.PassDays(seconds / 86400, LAST_DINO_RANK);
    beyond.PassDays(seconds / 86400, LAST_BEYOND_RANK);
}

void SomebodyWhoPlays::DoChores() {
    if (run.state == SimState::Base || run.state == SimState::Ascending) TakeBreachStep(*run.stage);
    if (run.state == SimState::InRealityEngine) FollowSuggestions();
    // The rest is for the base state outside of an ascension. In the reality engine they only
    // follow suggestions.
    if (Calculator::isAscending || run.state != SimState::Base) return;
    if (boostTimer().state == BoostTimerStates::READY && AutomationManager::GetTotalNanobots() > 0)
        boostTimer().Trigger();
    if (PlayerLevel::playerCanLevelUp()) PlayerLevel::LevelUp();
    if (ResearchChips::Available() > 0) ResearchChips::AllocatePlayerLevelPoints(-1);
    dinosaurs.Open();
    beyond.Open();
    WorldGate::Of(SimulationOrigin::Event).Tap();
    FollowMissions();
    // New things come before more of the old, because IsWorthIt, the filter for the AutoSim's
    // purchases, reads the untilNext that is set here.
    TakeWhatIsNew();
    // A refused purchase has to end the loop, since nothing has changed and the same offer could
    // come again.
    while (PotentialPurchase more = run.AffordableNow(Income()))
        if (!Buy(*more.target, more.count)) break;
}

Cry SomebodyWhoPlays::Income() const {
    Cry taps = Cry::MakeA(TapIncome::ValueOf(CurrencyType::ZEZ));
    if (Calculator::HasUnlockedIdeasThisPrestige()) taps.b = TapIncome::ValueOf(CurrencyType::IDEA);
    // This is the income of one second: at 3 taps per second worth 10 each, the taps add 30.
    return Calculator::CalculateAddedIncome(1) + taps * double(run.settings.tapsPerSecond);
}

void SomebodyWhoPlays::TakeWhatIsNew() {
    // It stays infinite when the suggestions run out. IsWorthIt then falls back on NEXT_VISIT, and
    // WantsToReboot sees nothing worth waiting for.
    untilNext = std::numeric_limits<double>::infinity();
    while (ItemInfo* next = GetSuggestedPurchase(nullptr)) {
        if (Buy(*next)) continue;
        untilNext = SecondsToEarn(next->cost() - Calculator::bank(), Income());
        return;
    }
}

// More of what is there already must pay for itself before the next new thing comes, or soon for this stage of play.
bool SomebodyWhoPlays::IsWorthIt(const PotentialPurchase& purchase) const {
    constexpr double NEXT_VISIT = 4 * 3600;
    if (!purchase.target->OwnsAnyAmountOf()) return true;
    double payback = SecondsToEarn(purchase.cost, purchase.target->incomeIncreaseFromPurchase(purchase.count));
    // In a run of one hour the age allows 60 + 3600 / 5 = 780 seconds. If the next new thing is 2
    // hours off, the limit rises to 7200; if it is 5 minutes off, it stays at 780. Waiting for new
    // things never lifts it above 14400.
    return payback <= std::max(std::min(untilNext, NEXT_VISIT), 60 + RunAge() / 5);
}

void SomebodyWhoPlays::FollowMissions() {
    PrimaryMissionController& missions = *primaryMissions();
    missions.CheckMissionProgress();
    // Claiming and ending the chapter come before CurrentMission is asked, so that the objectives
    // below belong to the mission that is open now.
    missions.ClaimAll();
    for (MissionsV2::TreeType track : MissionsV2::TRACKS) {
        missions.EndChapter(track);
        const MissionsV2::Mission* mission = missions.CurrentMission(track);
        if (!mission) continue;
        for (const MissionsV2::Objective& objective : mission->objectives) {
            if (objective.complete) continue;
            CatchPrizeFor(objective.reqItemId.Id());
            SpendFor(objective);
            if (objective.type == MissionsV2::ObjectiveType::Photo && objective.GetReqItem().OwnsAnyAmountOf())
                CreditPhoto({.selected = &objective.GetReqItem()});
        }
    }
    BuyGeneratorsForMissions();
}

// Only where a mission asks for them, and no more often than they come.
void SomebodyWhoPlays::CatchPrizeFor(std::string_view statistic) {
    // Both kinds of prize share one clock: a charge caught at 100 seconds holds back a star until
    // 160 as well.
    if (secondsPlayed < nextPrize) return;
    if (statistic == "stat_quantum_charge") {
        FlyingPrize charge(FlyingPrize::Kind::ADSuperCell);
        charge.chance = 1;   // a rare one would ask for an interlude
        charge.Pay(charge.Worth());
        nextPrize = secondsPlayed + 60;
    } else if (statistic == "stat_shooting_star_tapped") {
        ShootingStarController::GiveReward();
        nextPrize = secondsPlayed + ShootingStarController::BETWEEN_STARS;
    }
}

// The game's advice counts, once the run is no longer young and nothing new is just about to come. In a run that has
// stood still, any upgrade that the reboot button promises is reason enough.
bool SomebodyWhoPlays::WantsToReboot() const {
    constexpr double A_WHILE = 600, PATIENCE = 75, DAY = 86400;
    if (RunAge() < A_WHILE || untilNext < PATIENCE) return false;
    SemblenceSuggestion::FindSuggestedItems();
    if (AssendReset::IsRecommended()) return true;
    // An infinite untilNext passes too, so a run with nothing new ahead can end this way once it
    // is older than two days.
    return RunAge() > 2 * DAY && untilNext > DAY && RebootAdvice::GetAvailableUpgrades() > 0;
}

}   // namespace game
