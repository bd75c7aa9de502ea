// Lets somebody play the main simulation for a while before one looks at it:
//
//     deep-time --ahead 30 --shot after-half-an-hour.png

#include "tools/PlayAhead.h"
#include "automation/rules/AutomationManager.h"
#include "automation/rules/BoostTimerManager.h"
#include "beyond/rules/BlackHole.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/Dinosaurs.h"
#include "simulations/rules/RankResets.h"

#include <charconv>

#include "ads/rules/FlyingPrize.h"
#include "ads/rules/ShootingStarController.h"
#include "beyond/rules/Beyond.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseAdvice.h"
#include "economy/TapIncome.h"
#include "engine/system/Options.h"
#include "game/rules/TimeManager.h"
#include "missions/rules/PrimaryMissionController.h"
#include "missions/rules/PrimaryMissionInteractionCatalog.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/AssendReset.h"
#include "prestige/rules/ResearchChips.h"
#include "prestige/rules/SemblencePriorityConfig.h"
#include "prestige/rules/SemblenceSuggestion.h"
#include "research/rules/FutureNodePresentation.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixRecommendation.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "simulations/rules/Worlds.h"
#include "social/rules/PlayerLevel.h"
#include "story/rules/FutureBreach.h"
#include "story/rules/PhotoCredit.h"

using namespace engine;

namespace game {

namespace {

// The answer tells whether the purchase went through. Loops that buy must end on false, or they
// would try the same item forever.
bool Buy(ItemInfo& item, int count = 1) {
    return Calculator::BuyItem({.item = &item, .count = count, .inBackground = true});
}

void PhotographIfOwned(const ItemInfo& item) {
    if (item.OwnsAnyAmountOf()) CreditPhoto({.selected = &item});
}

ResearchChips::Side SideForNextChip() {
    using enum ResearchChips::Side;
    // The side with less spent gets the next chip, and entropy wins a tie: 3 ideas against 4
    // entropy gives Ideas, then 4 against 4 gives Entropy.
    return ResearchChips::Spent(Ideas) < ResearchChips::Spent(Entropy) ? Ideas : Entropy;
}

// The one that an objective names, or one that counts for it and that the bank pays. Null for none.
ItemInfo* GeneratorFor(const MissionsV2::Objective& objective) {
    // It must be owned already, so missions only add to generators; the first of a kind comes
    // through TakeWhatIsNew.
    auto canBeHad = [](const ItemInfo* item) {
        return item->IsGenerator() && item->OwnsAnyAmountOf() && Calculator::CanPlayerAffordItem(*item);
    };
    if (canBeHad(&objective.GetReqItem())) return &objective.GetReqItem();
    std::span<ItemInfo* const> counted = PrimaryMissionGeneratorCounter::Matches(objective.reqItemId.Id());
    auto found = std::ranges::find_if(counted, canBeHad);
    return found == counted.end() ? nullptr : *found;
}

}   // namespace

// One turn of the simulation. The second is counted before anything can return early, so the loop
// in PlayAhead comes to an end even while the story waits or an ascension is under way.
void SomebodyWhoPlays::PlayOneSecond() {
    ++secondsPlayed;
    FollowStory();
    if (Calculator::isAscending) return;
    Research(1);
    // Moved by hand, because Invest and WantsToReboot judge the age of the run by this time.
    TimeManager::instance().totalTimeCurSim += 1_s;
    EconomyLoop::instance().Advance(1);
    Tap();
    if (boostTimer().state == BoostTimerStates::READY && AutomationManager::GetTotalNanobots() > 0)
        boostTimer().Trigger();
    if (PlayerLevel::playerCanLevelUp()) PlayerLevel::LevelUp();
    // Allocate does the work in the condition; the loop ends when it refuses a chip.
    while (ResearchChips::Allocate(SideForNextChip())) {
    }
    PassOpenGates();
    FollowMissions();
    // Taken once, before the purchases of this second. The estimates below all use this figure,
    // even after something has been bought.
    Cry income = Calculator::IncomePerSecond();
    double untilNext = TakeWhatIsNew(income);
    // A purchase just now may have made the awaited step due. Investing or rebooting after that
    // would change the state that one wanted to see.
    if (IsWaiting()) return;
    Invest(income, untilNext);
    if (!WantsToReboot(untilNext)) return;
    AssendReset::BigResetWithoutTransition();
    BeginNextWorld();
}

// Neither secondsPlayed nor totalTimeCurSim moves here, so time away doesn't make a run old enough
// for WantsToReboot.
void SomebodyWhoPlays::StayAway(double seconds) {
    TimeManager& time = TimeManager::instance();
    Calculator::GivePayment(time.CalculateOfflineIncome(seconds, 0));
    Research(seconds);
    time.offlineTimeCurSim += Duration::Seconds(seconds);
}

// The first match counts when several steps are due, so the validation is reported only if no
// repair, rock or shard is. Without primary missions it can't be due.
SomebodyWhoPlays::Step SomebodyWhoPlays::DueStep() {
    if (AssendReset::pendingBrokenChamber) return Step::Repair;
    if (FutureBreach::DoesRockStand()) return Step::Rock;
    if (FutureNodePresentation(*"k_future_space"_item).IsReadyToUnlock()) return Step::Shard;
    return primaryMissions() && primaryMissions()->IsValidationReady() ? Step::Validation : Step::None;
}

void SomebodyWhoPlays::FollowStory() {
    if (IsWaiting()) return;
    switch (DueStep()) {
        case Step::Validation: return FutureBreach::Crash();
        case Step::Repair:
            FutureBreach::CompleteFutureBreachPt1();
            AssendReset::HandOverToNanobotTutorial();
            return BeginNextWorld();
        case Step::Rock:
            // With 2 taps a second the rock is hit twice in each call and keeps its state until
            // the next one. The first tap that returns false finishes the second part of the
            // breach.
            for (int tap = 0; tap < tapsPerSecond; ++tap)
                if (!FutureBreach::TapRock()) return FutureBreach::CompleteFutureBreachPt2();
            return;
        // Nothing is done for the shard here, but DueStep still reports it, so that waitsBefore
        // can stop ahead of it.
        case Step::Shard:
        case Step::None: return;
    }
}

// They do what the matrix suggests. Its clock is the wall's, which stands still for them.
void SomebodyWhoPlays::Research(double seconds) {
    if (!PredictionMatrix::IsTabUnlocked()) return;
    // Stays set after this call; PlayAhead clears it at its end.
    PredictionMatrixResearchManager::playsWithoutFrames = true;
    PredictionMatrix::FinishIntroduction();
    research().RefreshPredictionSpeed();
    // Advancing stands on the left so that it runs first, and the question whether any research is
    // active sees the state after it.
    bool isNews = research().AdvanceActiveResearch(seconds) > 0 || !research().ActiveResearch();
    // Without news the suggestion is looked at once every 60 played seconds. The cast is needed
    // because % takes whole numbers only.
    if (isNews || int(secondsPlayed) % 60 == 0) {
        PredictionMatrixRecommendationSnapshot state;
        state.Capture();
        PredictionMatrixRecommendation::EvaluateSuggestion(state).Follow();
    }
}

// Ideas are what one has hands for: entropy comes by itself by then.
void SomebodyWhoPlays::Tap() {
    CurrencyType currency = Calculator::HasUnlockedIdeasThisPrestige() ? CurrencyType::IDEA : CurrencyType::ZEZ;
    Cry paid = TapIncome::Pay(currency, tapsPerSecond).amount;
    // The money has been paid in one sum, but missions are credited tap by tap: 10 paid for 2 taps
    // count as two taps of 5.
    for (int tap = 0; tap < tapsPerSecond; ++tap)
        PrimaryMissionInteractionProgress::CreditTapValue(currency, paid / tapsPerSecond);
}

// Claims what is due, ends chapters, and buys the generators that the lanes ask for.
// What they do among the dinosaurs is not played here: they come back with the rank that a glitch asks for.
static void VisitDinosaurs() {
    static const ItemInfoMatcher glitches(
        [](const ItemInfo& item) { return item.category == CategoryType::GLITCH && item.HasDinoRankRequirement(); });
    const WorldGate& gate = WorldGate::Of(SimulationOrigin::Dinosaurs);
    gate.Tap();
    // The rank rises only for a glitch that is still locked by it, so one whose rank has been
    // reached doesn't set it back. Each is tested after the changes made for those before it.
    for (const ItemInfo* glitch : glitches) {
        if (gate.IsOpen() && glitch->IsDinoRankLocked() && !WaitsForChapter(*glitch))
            "stat_dino_rank"_item->SetOwned(glitch->GetRequiredDinoRank());
    }
}

void SomebodyWhoPlays::FollowMissions() {
    PrimaryMissionController* missions = primaryMissions();
    if (!missions) return;
    VisitDinosaurs();
    // Claiming and ending the chapter come before CurrentMission is read, so that the objectives
    // below belong to the mission that is current afterwards.
    missions->ClaimAll();
    for (MissionsV2::TreeType track : MissionsV2::TRACKS) {
        missions->EndChapter(track);
        const MissionsV2::Mission* mission = missions->CurrentMission(track);
        if (!mission) continue;
        for (const MissionsV2::Objective& objective : mission->objectives) {
            if (objective.reqItemId == "item_exploration_hub"_id) WorldGate::Of(SimulationOrigin::Event).Tap();
            if (objective.reqItemId == "item_the_blackhole"_id) BlackHole::Tap();
            if (!objective.complete) CatchPrizeFor(objective.reqItemId.Id());
            if (!objective.complete && objective.type == MissionsV2::ObjectiveType::Photo)
                PhotographIfOwned(objective.GetReqItem());
            // Completion and the bank are looked at again after each single purchase, so no more
            // is bought than the objective needs. It also ends when no owned generator can be
            // paid.
            while (ItemInfo* wanted = objective.complete ? nullptr : GeneratorFor(objective))
                if (!Buy(*wanted)) break;
        }
    }
}

// Only where a mission asks for them, and no more often than they come.
void SomebodyWhoPlays::CatchPrizeFor(std::string_view statistic) {
    // Both kinds of prize share this one time: a charge caught at second 100 holds back a star
    // until second 160 too.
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

// Buys suggestions until one can't be had and answers the seconds until it can: cost 500, bank 200
// and income 10 a second give 30. Zero means that an awaited step has come up, and infinity that
// nothing new is left, which lets Invest accept any payback and satisfies the patience in
// WantsToReboot.
double SomebodyWhoPlays::TakeWhatIsNew(const Cry& income) {
    while (ItemInfo* next = GetSuggestedPurchase(nullptr)) {
        if (IsWaiting()) return 0;
        if (!Buy(*next)) return SecondsToEarn(next->cost() - Calculator::bank(), income);
    }
    return std::numeric_limits<double>::infinity();
}

// More of what is there already, if it pays for itself before the next new thing comes, or soon for this stage of play.
void SomebodyWhoPlays::Invest(const Cry& income, double untilNext) {
    TreeAdvisor advisor;
    advisor.tapsPerSecond = tapsPerSecond;
    double runSeconds = TimeManager::instance().totalTimeCurSim.Seconds();
    while (PotentialPurchase more = advisor.AffordableNow(income)) {
        // Cost 1000 at an income of 10 takes 100 seconds to earn; with an efficiency of 0.5 the
        // payback is 200.
        double payback = SecondsToEarn(more.cost, income) / more.efficiency.ToDouble();
        // After 600 seconds of play the limit is 60 + 600 / 5 = 180, so a payback of 200 is
        // refused unless the next new thing is at least 200 seconds away. One refusal ends the
        // investing for this second.
        if (payback > std::max(untilNext, 60 + runSeconds / 5) || !Buy(*more.target, more.count)) return;
    }
}

// The game's advice counts, once the run is no longer young and nothing new is just about to come.
bool SomebodyWhoPlays::WantsToReboot(double untilNext) const {
    constexpr double A_WHILE = 600, PATIENCE = 75;
    bool isYoung = TimeManager::instance().totalTimeCurSim.Seconds() < A_WHILE;
    // An untilNext of 74 seconds holds the reboot back, 75 doesn't, and neither does infinity.
    return !isYoung && untilNext >= PATIENCE && AssendReset::IsRecommended();
}

// The suggestions first; then whatever else can be paid, as the semblance ranks it.
bool SomebodyWhoPlays::FollowSuggestion() {
    // Has to run before the two suggestions are read. Either may be null.
    SemblenceSuggestion::FindSuggestedItems();
    for (ItemInfo* suggestion : {SemblenceSuggestion::entropySug(), SemblenceSuggestion::ideaSug()})
        if (suggestion && Calculator::CanPlayerAffordItem(*suggestion) && Buy(*suggestion)) return true;
    PotentialPurchase other = SemblenceCalcOrder::Loaded().config.Advisor().GetPotentialPurchase({});
    return other && Buy(*other.target);
}

// Spends what the last run has brought, then starts the new one. The canisters pay first so that
// their yield can be spent, and the reboot comes last, after all purchases. Both the repair in
// FollowStory and the ordinary reboot end here.
void SomebodyWhoPlays::BeginNextWorld() {
    AscensionCanisters::PayForLastRun();
    if (!"a_ascension"_item->OwnsAnyAmountOf()) Buy(*"a_ascension"_item);
    while (FollowSuggestion()) {
    }
    AssendReset::RebootUniverse();
}

void PlayAhead(double seconds, SomebodyWhoPlays::Step until) {
    SomebodyWhoPlays somebody;
    somebody.waitsBefore = until;
    while (somebody.secondsPlayed < seconds && !somebody.IsWaiting()) somebody.PlayOneSecond();
    // The flag is shared by the whole program, and Research sets it, so it must be cleared before
    // the game goes on with frames.
    PredictionMatrixResearchManager::playsWithoutFrames = false;
}

namespace {

Lasting<double> minutesAhead = 0;   // of the first start only

const AddOption ahead("--ahead", "MINUTES", "let somebody play for so long first", [](const std::string& value) {
    double minutes = -1;
    std::from_chars(value.data(), value.data() + value.size(), minutes);
    // If nothing can be read, the -1 stays and is refused. The test is negated as a whole so that
    // NaN fails it as well.
    if (!(minutes > 0 && minutes < 1e5)) return "not a number of minutes";
    minutesAhead = minutes;
    DailyRewardsInterface::rewardsOpenedThisSesh = true;   // somebody who has played all along is not greeted
    return "";
});

Lasting<SomebodyWhoPlays::Step> lastStep = SomebodyWhoPlays::Step::None;

const AddOption until("--until", "STEP", "but only up to the validation, the repair, the rock or the shard",
                      [](const std::string& value) {
                          constexpr std::string_view STEPS[] = {"validation", "repair", "rock", "shard"};
                          // The names stand in the order of the enum: "rock" is found at 2, which
                          // is Step::Rock. An unknown name gives the end, 4, which is Step::None
                          // and is refused below.
                          lastStep = SomebodyWhoPlays::Step(std::ranges::find(STEPS, value) - STEPS);
                          return *lastStep == SomebodyWhoPlays::Step::None ? "no step of the breach" : "";
                      });

Lasting<int> sideRank = 0;   // of the first start only

const AddOption rank("--dino-rank", "RANK", "begin the dinosaurs at the end of this rank",
                     [](const std::string& value) {
                         std::from_chars(value.data(), value.data() + value.size(), *sideRank);
                         return sideRank >= 1 && sideRank <= Dinosaurs::LAST_RANK ? "" : "not a rank of the dinosaurs";
                     });
// Shares sideRank with the option for the dinosaurs, so the later of the two on the command line
// wins.
const AddOption beyondRank("--beyond-rank", "RANK", "begin the Beyond at the end of this rank",
                           [](const std::string& value) {
                               std::from_chars(value.data(), value.data() + value.size(), *sideRank);
                               return sideRank >= 1 && sideRank <= Beyond::LAST_RANK ? "" : "not a rank of the Beyond";
                           });

void FinishRank(int wanted) {
    if (GameScene::IsBeyond()) Beyond::TakeRank1Message();
    else PlayerPrefsUtil::SetInt("DinoRun", 1);
    while (ItemInfo::GetCurrentRank() < wanted) RankResets::ResetSystemForRank();
    for (ItemInfo* bar : Bars::All()) {
        // The two simulations tell in different ways which bars are open; those that aren't yet
        // are left alone.
        if (GameScene::IsBeyond() ? bar->locked() : !bar->HasRequiredRank()) continue;
        bar->SetOwned(100);
        bar->didShowCutscene = true;
    }
    MissionController& missions = *MissionController::GetMissionController();
    // Marked as collected too, not just complete, before UpdateMission looks at them.
    for (Mission& mission : missions.missions()) mission.complete = mission.collected = true;
    missions.UpdateMission();
}

Lasting<int> eventItems = 0;   // of the first start only

const AddOption items("--event-items", "COUNT", "begin an event with so many of its items",
                      [](const std::string& value) {
                          eventItems = engine::ReadWholeNumber(value).value_or(0);
                          return eventItems > 0 ? "" : "not a number of items";
                      });

void OwnEventItems(int count) {
    for (auto& [id, item] : ItemInfo::items()) {
        // The count stands last, so only event items sold in the tree use it up. A count of 3 lets
        // three of them through, and the rest are skipped.
        if (item->origin != SimulationOrigin::Event || !item->IsSoldInTree() || count-- <= 0) continue;
        item->SetOwned(item->IsGenerator() ? 30 : 1);
        item->didShowCutscene = true;
        // Five times the base cost of each item is paid, so there is something to spend at the
        // start.
        Calculator::GivePayment(item->baseCost * 5.0);
    }
}

// Somebody who has played all along has read these. The other tutorials notice by themselves that the player is past
// them.
void PassTutorials() {
    if (!Calculator::HasPrestigedMainSim()) return;
    for (const char* flag :
         {"ftue_eventreturn_tut_started"_id, "re_second_reboot_nudge"_id, "ftue_currency_note_tut_started"_id})
        ItemInfo::FindItem(flag).SetOwned(1);
}

void Start(Simulation&) {
    // Must be read before the exchange below sets the minutes to zero.
    bool playsAhead = GameScene::IsMainSim() && minutesAhead > 0;
    // The exchange uses the option up, so entering the simulation again plays nothing ahead. 30
    // minutes become 1800 seconds, and 0 returns without playing.
    if (GameScene::IsMainSim()) PlayAhead(std::exchange(*minutesAhead, 0) * 60, lastStep);
    else if (GameScene::IsEventScene()) OwnEventItems(std::exchange(*eventItems, 0));
    else if (sideRank > 0) FinishRank(std::exchange(*sideRank, 0));
    if (playsAhead) PassTutorials();
}

// Start is registered for all four simulations and chooses by the current scene what to do.
const RegisterRoom room("automated play",
                        {.simulations = {SimulationOrigin::MainSimulation, SimulationOrigin::Dinosaurs,
                                         SimulationOrigin::Beyond, SimulationOrigin::Event},
                         .start = Start});

}   // namespace

}   // namespace game
