/*
 * Moves the clock of the automation from ready to a run, from there to the cooldown and back to
 * ready. Trigger starts a run, Step counts it down, and EndRun stops the fleet and begins the
 * cooldown. State and timer are changed together through SetState, which also stores them, so that
 * Load can pick up a cooldown in the next run of the program. The same clock serves the fleet and
 * the assistants, and Fleet() tells which of them it is working for.
 */
#include "nanobots/rules/NanobotClock.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"
#include "missions/rules/PrimaryMissionInteractionProgress.h"
#include "nanobots/rules/AssistantGroup.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/TimerManager.h"

namespace game {

using enum BoostTimerStates;
using engine::clocks;

namespace {

constexpr const char *TIMER_KEY = "nanoTimer", *STATE_KEY = "nano_state",
                     *RemainingChargesKey = "nano_remaining_charges";
constexpr double AUTO_START_DELAY = 0.025, RUN_OF_VIRTUAL_PLAYER = 216000;
constexpr double A_HAIR = 1e-9;   // a tolerance: rounding lets many small steps fall short of their sum

double Cooldown() { return NanobotUpgradeStats::GetNanobotResetTimer_Seconds(); }

double SecondsAway(const TimeManagerKeys& keys) {
    // A wall clock that was set back would give a negative time, which counts as none.
    return keys.idleAway ? std::max(0.0, (clocks().Utc() - *keys.idleAway).Seconds()) : 0;
}

bool IsChargeWindowOpen() { return TimerManager::GetRemainingTime(NanobotChargeCooldownKey) > engine::Duration(); }

// Null where the timer is the assistants'.
AutomationManager* Fleet() {
    return AutomationManager::UsesSharedBoostTimerForCurrentSimulation() ? AutomationManager::I.Get() : nullptr;
}

const char* ModeForAnalytics() {
    if (!Fleet()) return AssistantGroup::AreBuying() ? "Buy_Mode" : "Tap_Mode";
    // In the order of NanobotAssignmentState, whose value is the index. A mixed fleet has an empty
    // name.
    constexpr const char* MODES[] = {"Tap_Mode", "Buy_Mode", ""};
    return MODES[int(AutomationManager::GetNanobotAssignmentState())];
}

}   // namespace

BoostTimerManager& boostTimer() {
    static engine::Lasting<BoostTimerManager> clock;
    return clock;
}

// --- Between scenes, and between runs of the program

void BoostTimerManager::Setup() {
    // The preferences are read once in a run of the program; later scenes find the clock as it is.
    // The flag is set before Load because Store does nothing without it, and Load stores the state
    // that it works out.
    if (!std::exchange(isLoaded, true)) Load();
    LoadCharges();
    untilTrigger.reset();
    if (state != ACTIVE) AutomationManager::nanobotsTriggeredByAutoStart = false;   // that run never began
    lastUtc = clocks().Utc();
    lastRealTime = clocks().RealTime();
    if (Calculator::IsBetweenWorlds()) EndRun();
}

// A run that the end of the program has cut short is over. Its cooldown has gone on since then.
void BoostTimerManager::Load() {
    auto stored = BoostTimerStates(PlayerPrefsUtil::GetInt(STATE_KEY, int(READY)));
    if (stored != ACTIVE && stored != COOLDOWN) return;
    // A run that was cut short is given a whole cooldown, counted from the time when the player
    // went away. With a cooldown of 600 s and 200 s away, 400 s are left. If nothing is left, the
    // timer is 0 and the next countdown makes the fleet ready.
    double left = stored == ACTIVE ? Cooldown() : PlayerPrefsUtil::GetFloat(TIMER_KEY);
    if (!std::isfinite(left)) left = 0;
    SetState(COOLDOWN, std::max(0.0, left - SecondsAway(TimeManager::instance().currentKeys())));
}

void BoostTimerManager::LoadCharges() {
    // The stored count holds only while the charge window is open and the main simulation was left
    // no longer ago than one cooldown. Otherwise all charges are back.
    bool areSpent = IsChargeWindowOpen() && SecondsAway(TimeManager::instance().mainKeys) <= Cooldown();
    SetRemainingCharges(areSpent ? PlayerPrefsUtil::GetInt(RemainingChargesKey, TotalCharges) : TotalCharges);
}

void BoostTimerManager::SetRemainingCharges(int amount) {
    remainingCharges = std::clamp(amount, 0, TotalCharges);
    PlayerPrefsUtil::SetInt(RemainingChargesKey, remainingCharges);
}

void BoostTimerManager::Store() const {
    // Before Load has run, the default values would overwrite what the last run of the program has
    // left.
    if (!isLoaded) return;
    PlayerPrefsUtil::SetInt(STATE_KEY, int(state));
    PlayerPrefsUtil::SetFloat(TIMER_KEY, float(timer));
}

void BoostTimerManager::SetState(BoostTimerStates next, double seconds) {
    state = next;
    timer = seconds;
    Store();
    PlayerPrefsUtil::SaveSoon();
}

// --- Time

void BoostTimerManager::Step(double seconds) {
    // Sleep is taken off before the normal countdown, so a cooldown that ended during it makes the
    // fleet ready in this very step.
    CountSleep();
    CountDown(seconds);
    if (remainingCharges < TotalCharges && ((state == READY && remainingCharges == 0) || !IsChargeWindowOpen()))
        SetRemainingCharges(TotalCharges);
    if (untilTrigger && (*untilTrigger -= seconds) <= 0) {
        // Cleared before the trigger, so that it fires once. If the fleet is no longer ready by
        // then, the automatic start is dropped.
        untilTrigger.reset();
        if (state == READY) Trigger();
    }
}

// While the machine sleeps the wall clock goes on and the program's doesn't. Nanobots can rest then, but not work.
void BoostTimerManager::CountSleep() {
    constexpr double NOTICEABLE = 2;
    double onTheWall = (clocks().Utc() - std::exchange(lastUtc, clocks().Utc())).Seconds();
    // If the wall clock moved on by 100 s and the program's by 1 s, the machine slept for 99 s,
    // and a cooldown of 300 s drops to 201 s. Differences of up to 2 s are ignored.
    double slept = onTheWall - (clocks().RealTime() - std::exchange(lastRealTime, clocks().RealTime()));
    if (state == COOLDOWN && slept > NOTICEABLE) timer = std::max(0.0, timer - slept);
}

void BoostTimerManager::CountDown(double seconds) {
    if (state == READY) return;
    timer -= seconds * Constants::DEBUG_TIME_SCALE->ToDouble();
    // An upgrade shortens the cooldown that is under way, too.
    if (!AssistantGroup::IsVirtualPlayerOn()) timer = std::min(timer, state == ACTIVE ? boostTime : Cooldown());
    if (timer > A_HAIR) return;
    state == ACTIVE ? EndRun() : SetState(READY, 0);
}

void BoostTimerManager::EndRun() {
    if (state != ACTIVE) return;
    if (AutomationManager* fleet = Fleet()) {
        // Done while the state is still ACTIVE. The charge window starts anew with each end of a
        // run of the fleet and lasts as long as a cooldown.
        fleet->DeactivateNanobots();
        TimerManager::StartTimer(NanobotChargeCooldownKey, NanobotUpgradeStats::GetNanobotResetTimer_Timespan());
    }
    Analytics::LogNanobotsEnd(ModeForAnalytics());
    SetState(COOLDOWN, Cooldown());
    // Has to come last, for it replaces the cooldown that was set just before.
    ResumeAfterAutoStart();
}

// A run that began by itself costs the player no cooldown.
void BoostTimerManager::ResumeAfterAutoStart() {
    if (!std::exchange(*AutomationManager::nanobotsTriggeredByAutoStart, false)) return;
    // An automatic start that interrupted a cooldown with 120 s left puts those 120 s back after
    // the run. The stored value is cleared, so it is handed back once.
    if (prevTimer > 0) return SetState(COOLDOWN, std::exchange(prevTimer, 0));
    SetState(READY, 0);
    OnReadyAtOnce.Raise();
}

void BoostTimerManager::ResetTimerToActive(bool autoStart) {
    // Has to be read before SetState below sets the timer to 0.
    prevTimer = timer;
    // The fleet is stopped directly and not through EndRun, which would begin a cooldown and a new
    // charge window.
    if (AutomationManager* fleet = AutomationManager::I.Get()) fleet->DeactivateNanobots();
    AutomationManager::nanobotsTriggeredByAutoStart = false;
    SetState(READY, 0);
    if (autoStart) untilTrigger = AUTO_START_DELAY;
}

// --- The button

void BoostTimerManager::Trigger() {
    if (state == COOLDOWN) return OnRechargeWanted.Raise();
    AutomationManager::UsesSharedBoostTimerForCurrentSimulation() ? TriggerPrimarySimRebootNanobots()
                                                                  : TriggerAssistants();
}

void BoostTimerManager::StartRun() {
    SetState(ACTIVE, AssistantGroup::IsVirtualPlayerOn() ? RUN_OF_VIRTUAL_PLAYER : boostTime);
}

void BoostTimerManager::TriggerPrimarySimRebootNanobots() {
    AutomationManager* fleet = Fleet();
    if (!fleet) return;
    NanobotAssignmentState assignment = AutomationManager::GetNanobotAssignmentState();
    bool doAllBuy = assignment == NanobotAssignmentState::AllBuy;
    if (state == ACTIVE) {
        if (!AutomationManager::CanNanobotsBuyNodes()) return;
        // A mixed fleet is sent to buy as a whole; only one that buys already goes back to
        // tapping.
        fleet->SetAllNanobotsBuying(!doAllBuy);
        return OnModeSwitched.Raise();
    }
    // Read before StartRun, which takes the length of the run from it. CountDown also uses it as
    // the upper limit, so an upgrade in the middle of a run doesn't lengthen that run.
    boostTime = NanobotUpgradeStats::GetActiveDurationSeconds();
    StartRun();
    // This also sets what nanobots do that are bought later.
    if (assignment != NanobotAssignmentState::Mixed) fleet->SetAllNanobotsBuying(doAllBuy);
    // The clock is already running here, so whatever asks it during the activation sees an active
    // run.
    fleet->ActivateNanobots();
    PrimaryMissionInteractionProgress::CreditNanobotTrigger();
    Analytics::LogNanobotsTriggered("new_nanobots");
    OnStarted.Raise();
}

void BoostTimerManager::TriggerAssistants() {
    if (state == ACTIVE) {
        if (AssistantGroup::SwitchBotMode()) OnModeSwitched.Raise();
        return;
    }
    StartRun();
    // Each run of the assistants begins with earning, whatever they did at the end of the last
    // one.
    AssistantGroup::managerMode = ASSISTANT_MODE::EARNER;
    Analytics::LogNanobotsTriggered("legacy_nanobots");
    OnStarted.Raise();
}

}   // namespace game
