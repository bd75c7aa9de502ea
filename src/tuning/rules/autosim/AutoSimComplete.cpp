/*
 * Wraps the simulated run into one that also does a player's other chores, and describes it as
 * text, JSON or HTML. StartSim switches some global settings for the run and remembers the old
 * ones, which come back when it ends or the object goes. Step does missions, levels and breach
 * steps before it hands over to AutoSim::Step. After a round, the OnRound handler gives the time
 * that passed to the side simulations and to research. PlayAhead drives such a run in short
 * stretches and spends idle money between them.
 */
#include "tuning/rules/autosim/AutoSimComplete.h"

#include "chamber/semblance/rules/SemblancePriorities.h"
#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/base/EnumNames.h"
#include "engine/net/Json.h"
#include "level/rules/PlayerLevel.h"
#include "missions/rules/MissionController.h"
#include "prestige/rules/RealityReboot.h"
#include "prestige/rules/ResearchChips.h"
#include "research/rules/PredictionMatrix.h"
#include "research/rules/PredictionMatrixResearchManager.h"
#include "text/DurationTexts.h"

using namespace engine;

namespace game {

AutoSimComplete::AutoSimComplete() {
    OnRound.Connect(this, [this](const SimRound& played) { RenderRound(played); });
    OnComplete.Connect(this, [this] { OnEnd(); });
}

// Covers a run that is dropped before it ends. After a normal end there is nothing left to put
// back.
AutoSimComplete::~AutoSimComplete() { PutSwitchesBack(); }

void AutoSimComplete::StartSim() {
    // A second start during a run would remember the switched values as the old ones, and the
    // player's settings would be lost.
    if (active) return;
    before = {.skipsCutscenes = std::exchange(*Constants::SkipCutscenes, true),
              .claimsMissions = std::exchange(*Constants::AutoClaimMissions, true),
              .researchesWithoutFrames = std::exchange(*PredictionMatrixResearchManager::playsWithoutFrames, true)};
    TuningSwitches::isFullRunOn = true;
    // Seeded before the first round, so that the throws for critical taps start from the same
    // point for the same seed.
    engine::random().Seed(uint64_t(settings.seed));
    // StartAutoSim leaves the round number alone, so a second run would otherwise go on counting
    // towards the limit of rounds.
    round = 0;
    StartAutoSim();
}

void AutoSimComplete::EndNow() {
    if (active) EndSim();
}

void AutoSimComplete::OnEnd() {
    LogInfo("Auto Sim Run Complete");
    if (warnings.find('\n') != warnings.npos) LogWarning("{}", warnings);
    PutSwitchesBack();
}

void AutoSimComplete::PutSwitchesBack() {
    if (!before) return;
    Constants::SkipCutscenes = before->skipsCutscenes;
    Constants::AutoClaimMissions = before->claimsMissions;
    PredictionMatrixResearchManager::playsWithoutFrames = before->researchesWithoutFrames;
    TuningSwitches::isFullRunOn = false;
    // Marks the settings as restored. This is called at the end and again by the destructor, and
    // the second call must not undo changes made in between.
    before.reset();
}

int AutoSimComplete::GetCompletePrio(const ItemInfo& item) const {
    constexpr int ALIKE = 5;
    RealityEngineAdvisor advisor = SemblenceCalcOrder::Loaded().config.Advisor();
    // The Hare takes upgrades without preference, so the advisor's order is ignored and each item
    // gets the same number.
    return settings.rebootPersona == RebootPersona::Hare ? ALIKE : advisor.priority(advisor.ContextOf(item));
}

void AutoSimComplete::EndBefore(BreachStep step) {
    // Sets the run's single end condition and replaces an earlier one. With None, whatever was set
    // stays.
    if (step != BreachStep::None) endsWhen = [step] { return DueBreachStep() == step; };
}

// Returns when the run ends or the stage stops being ready. In the second case the run is still
// active and can be carried on with Step.
void AutoSimComplete::Play() {
    StartSim();
    while (active && stage->IsReady()) Step();
}

// While the player is in another simulation, it only claims prizes.
void AutoSimComplete::Step() {
    if (!active) return;
    stage->ClosePanels();
    if (MissionController* missions = MissionController::GetMissionController(); missions && !GameScene::IsMainSim()) {
        if (missions->curMissionGroup && missions->curMissionGroup->IsComplete())
            missions->curMissionGroup->ClaimPrize(false);
    }
    if (stage->IsReady()) {
        // Calls Pass and not Step, since a quarter of a second of real time may hold many
        // simulated rounds.
        TuningAutomation_Missions::Pass();
        BuyGeneratorsForMissions();
        if (!Calculator::isAscending && PlayerLevel::playerCanLevelUp()) PlayerLevel::LevelUp();
        // Asked again here because the chores above may have brought about the end condition, and
        // a breach step taken below would then be one too many.
        if (endsWhen && endsWhen()) return EndSim();
        if (state == SimState::Base || state == SimState::Ascending) TakeBreachStep(*stage);
    }
    // Also reached when the stage isn't ready, so that a requested stop can end the run.
    AutoSim::Step();
}

void AutoSimComplete::RenderRound(const SimRound& played) {
    // An absence or a round without a purchase leaves the last one standing in the texts.
    if (played.Online && played.Purchase)
        lastPurchase = fmt::format("{} x{}", played.Purchase->target, played.Purchase->count);
    if (Calculator::isAscending) return;
    // Asks for the boost again after each round, as it may have run out in the time that was
    // skipped.
    if (PlayerLevel::currentLevel() > 0 || "item_eukayoitc_cell"_item->OwnsAnyAmountOf()) ActivateBoost();
    for (SidePacing* side : {&beyond, &dinosaurs}) {
        side->Open();
        // Turns seconds into days: an absence of 43200 seconds counts as half a day.
        side->PassDaysForOneRank(played.Time / 86400);
    }
    Research(played.Time);
}

// Research runs on the wall clock, which knows nothing of the time that a round took.
void AutoSimComplete::Research(double seconds) {
    if (seconds <= 0 || !PredictionMatrix::IsTabUnlocked()) return;
    PredictionMatrix::FinishIntroduction();
    // Follows the matrix when research has moved on or none is running. While one is still under
    // way, nothing new is decided.
    if (research().AdvanceActiveResearch(seconds) > 0 || !research().ActiveResearch()) matrix.Pass();
}

// --- Texts

namespace {

// The values that the log and the monitor show.
struct HeadlessStatus {
    // Takes the values at the moment of construction, so the texts need a new object for each
    // report.
    explicit HeadlessStatus(const AutoSimComplete& run)
        : incomeEntropy(run.currentIncomePerSecond.a.ToString("N2")),
          incomeIdeas(run.currentIncomePerSecond.b.ToString("N2")),
          lastPurchase(run.lastPurchase.empty() ? "N/A" : run.lastPurchase) {}

    std::string simTime = Utility::FormatTimeSpan(TimeManager::instance().totalTime());
    std::string incomeEntropy, incomeIdeas;
    std::string bankEntropy = Calculator::bank().a.ToString("N2");
    std::string bankIdeas = BigNumber(Calculator::bank().g).ToString("N2");   // knowledge
    std::string lastPurchase;
};

std::string InHtml(std::string text) {
    // The ampersand has to be first. If it came later, the one in "&lt;" would be replaced as well
    // and the page would show "&lt;" in place of the sign.
    for (auto [sign, name] : {std::pair{"&", "&amp;"}, {"<", "&lt;"}, {">", "&gt;"}, {"\"", "&quot;"}})
        text = ReplaceAll(std::move(text), sign, name);
    return text;
}

}   // namespace

std::string AutoSimComplete::ParamsText() const {
    return fmt::format("Mode: {} {}\nReboot Persona: {}\nBoost {}\nTaps/Second: {}\nMax Rounds: {}",
                       NameOf(settings.persona), NameOf(settings.mode), NameOf(settings.rebootPersona),
                       NameOf(settings.boost), settings.tapsPerSecond, settings.maxRounds);
}

std::string AutoSimComplete::StateText() const {
    using Utility::FormatTimeSpan;
    const TimeManager& time = TimeManager::instance();
    std::string text = fmt::format("Round: {}\nTime: {}\nOnline: {}\nOffline: {}\nLast Purchase: ", round,
                                   FormatTimeSpan(time.totalTime()), FormatTimeSpan(time.totalTimePlayed),
                                   FormatTimeSpan(time.offlineTime));
    if (rounds.empty()) return text + "N/A";
    const ItemInfo* saved = ItemInfo::FindItemOrNull(savedRE);
    // Takes a pointer to a member, so one lambda serves both currencies. It gives "null" when the
    // run saves for nothing.
    auto price = [&](double Cry::* bits) { return saved ? fmt::to_string(saved->cost().*bits) : "null"; };
    return text + fmt::format("{}\nNext RE Purchase: {}\nNext RE Cost: {}e {}i", lastPurchase, saved ? savedRE : "null",
                              price(&Cry::d), price(&Cry::g));
}

std::string AutoSimComplete::StatusLine() const {
    HeadlessStatus status(*this);
    return fmt::format("[AUTOSIM] Round {} | {} | SimTime {} | IPS {}e {}i | Bank {}e {}i | Last: {}", round,
                       NameOf(state), status.simTime, status.incomeEntropy, status.incomeIdeas, status.bankEntropy,
                       status.bankIdeas, status.lastPurchase);
}

std::string AutoSimComplete::StatusJson() const {
    HeadlessStatus status(*this);
    return Json(Json::Object{{"round", round},
                             {"state", std::string(NameOf(state))},
                             {"simTime", status.simTime},
                             {"incomeEntropy", status.incomeEntropy},
                             {"incomeIdeas", status.incomeIdeas},
                             {"bankEntropy", status.bankEntropy},
                             {"bankIdeas", status.bankIdeas},
                             {"lastPurchase", status.lastPurchase},
                             {"isRunning", active}})
        .ToString();
}

std::string AutoSimComplete::StatusHtml() const {
    HeadlessStatus status(*this);
    return fmt::format(
        "<html><head><meta http-equiv=\"refresh\" content=\"5\"></head><body><h3>AutoSim - Round {} ({})</h3>"
        "<p>SimTime: {}</p><p>IPS: {}e {}i</p><p>Bank: {}e {}i</p><p>Last purchase: {}</p>"
        "<p><a href=\"/stop\">Stop</a></p></body></html>",
        round, NameOf(state), InHtml(status.simTime), InHtml(status.incomeEntropy), InHtml(status.incomeIdeas),
        InHtml(status.bankEntropy), InHtml(status.bankIdeas), InHtml(status.lastPurchase));
}

static bool IsRebootAdvised() {
    constexpr double YOUNG_RUN = 600;
    // In the first ten minutes of a simulation no reboot is advised, and the search for
    // suggestions is spared.
    if (TimeManager::instance().totalCurSim().Seconds() < YOUNG_RUN) return false;
    SemblenceSuggestion::FindSuggestedItems();
    return AssendReset::IsRecommended();
}

static bool Buy(const AutoSimComplete& run, ItemInfo& item, int count = 1) {
    // Purchases made here don't pass through the run's own Buy, so the end condition has to be
    // asked here too.
    if (run.endsWhen && run.endsWhen()) return false;
    return Calculator::BuyItem({.item = &item, .count = count, .sound = false, .inBackground = true});
}

// What a player does while saving for the next purchase.
static void LookAround(const AutoSimComplete& run) {
    if (run.state == SimState::InRealityEngine) {
        for (ItemInfo* suggestion : {SemblenceSuggestion::entropySug(), SemblenceSuggestion::ideaSug()})
            if (suggestion) Buy(run, *suggestion);
    }
    if (Calculator::isAscending || run.state != SimState::Base) return;
    if (ResearchChips::Available() > 0) ResearchChips::AllocatePlayerLevelPoints(-1);
    // Buys one suggestion after another until there is none or a purchase fails. The failure must
    // end the loop, as the same suggestion could come back forever.
    for (ItemInfo* next = GetSuggestedPurchase(nullptr); next && Buy(run, *next);) next = GetSuggestedPurchase(nullptr);
    // The income is worked out anew in each turn, because the purchase before may have raised it.
    while (PotentialPurchase more = run.AffordableNow(Calculator::CalculateAddedIncome(1)))
        if (!Buy(run, *more.target, more.count)) break;
}

// Plays as most people do: they reboot when the game advises it, take what is new, and leave no currency idle while
// they save for one thing.
void PlayAhead(double seconds, BreachStep until) {
    AutoSimComplete run;
    // The length of a stretch grows with the age of the game: 60 seconds up to a clock of 6000,
    // and 360 at 36000.
    auto glance = [&run] { return std::max(60.0, run.simTime / 100); };
    // Read from the same clock that StartSim takes its time from, so the end can be compared with
    // simTime.
    double end = TimeManager::instance().totalTime().Seconds() + seconds;
    // No clock gets past infinity, so MayGoOffline stays false and the rounds contain no absences.
    run.settings.windUpTime = std::numeric_limits<double>::infinity();
    run.rebootTest = IsRebootAdvised;
    run.EndBefore(until);
    run.StartSim();
    while (run.IsActive() && run.stage->IsReady()) {
        // Moves the limit ahead before each step. A long wait is thus cut into stretches, with a
        // look around after each. Near the end the smaller value wins: with the end at 5000 and
        // the clock at 4980, the limit is 5000 and not 5040, and the next normal round then finds
        // it reached and ends the run.
        run.maxTime = std::min(end, run.simTime + glance());
        run.Step();
        LookAround(run);
    }
}

}   // namespace game
