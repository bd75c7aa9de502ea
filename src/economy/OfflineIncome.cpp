#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/system/Application.h"
#include "save/SaveSystem.h"

namespace game {

using engine::Duration;

// Shorter pauses of the running game are made up for by its frames. None may be too long for these and too short here.
static_assert(TimeManager::TIME_NEEDED_FOR_IDLE < engine::Application::LONGEST_HOLDUP);

double TimeManagerKeys::BoostSecondsLeft() const {
    return pendingIncome && pendingIncome->seconds > 0 ? pendingIncome->boostSecondsLeft : boostAway * 60;
}

void TimeManager::ResetIdleTimer() {
    int64_t ticks = engine::clocks().Utc().Ticks();
    TimeManagerKeys& keys = currentKeys();
    keys.idleAway = engine::TimePoint::Ticks(ticks - ticks % Duration::TICKS_PER_SECOND);
    keys.paidUntil = std::max(keys.paidUntil, keys.idleAway);
    keys.boostAway = BoostTime::Of(keys.world).MinutesLeft();
}

double TimeManager::AbsentSeconds() {
    TimeManagerKeys& keys = currentKeys();
    if (!keys.idleAway) {
        engine::LogInfo("OLD DATE MISSING NO_VALUE");
        ResetIdleTimer();
    }
    return (engine::clocks().Utc() - *keys.idleAway).Seconds();
}

double TimeManager::UnpaidSeconds() {
    constexpr Duration WRONG_CLOCK = Duration::Seconds(86400);   // a payment noted further ahead shows a wrong clock
    double absent = AbsentSeconds();
    engine::TimePoint now = engine::clocks().Utc(), paid = currentKeys().paidUntil.value_or(engine::TimePoint());
    return paid - now > WRONG_CLOCK ? absent : std::min(absent, (now - paid).Seconds());
}

void TimeManager::UpdateIdleStatus() {
    if (IsAdIncomeActive()) return;
    OnIdleCheck.Raise(AbsentSeconds());
    if (IsAbsenceDue()) return WelcomeBack(std::min(UnpaidSeconds(), CAP_BACKGROUND_IDLE));
    ResetIdleTimer();
    if (OfferedIncome()) {
        if (!isOffered) Offer(0);   // the income still waits from the last time
    } else if (!initIncomeCheckOver) {
        EndIdleIncome();
    }
}

void TimeManager::Offer(double seconds) {
    isOffered = true;
    OnWelcomeBack.Raise(seconds);
}

// From here on the income is the player's. It waits in the save until they take it.
void TimeManager::WelcomeBack(double seconds) {
    // An extinction that the player has slept through is over, or it would take what the night has earned.
    if (EconomyLoop* economy = EconomyLoop::TryGetInstanceIfExists()) economy->KillBank(0);
    TimeManagerKeys& keys = currentKeys();
    double boosted = std::min(seconds, keys.boostAway * 60);
    if (GameScene::IsMainSim()) {
        offlineTime += Duration::Seconds(seconds);
        offlineTimeCurSim += Duration::Seconds(seconds);
    }
    OnReturnFromIdle.Raise(seconds);
    CoverAbsence(seconds);
    PendingOfflineIncome& income = *keys.pendingIncome;
    keys.boostAway = income.boostSecondsLeft / 60;
    income.offeredSeconds += std::exchange(income.seconds, 0);
    income.boostedSeconds += boosted;
    if (income.amount.IsZero()) keys.pendingIncome.reset();
    ResetIdleTimer();
    if (OfferedIncome()) Offer(seconds);
}

// Adds to what is pending the income of those seconds of the present absence that aren't in it yet.
void TimeManager::CoverAbsence(double seconds) {
    TimeManagerKeys& keys = currentKeys();
    double boost = keys.BoostSecondsLeft();
    if (!keys.pendingIncome) keys.pendingIncome.emplace();
    PendingOfflineIncome& income = *keys.pendingIncome;
    double uncovered = std::max(0.0, seconds - income.seconds);
    if (uncovered > 0) income.amount += CalculateOfflineIncome(uncovered, boost);
    income.boostSecondsLeft = std::max(0.0, boost - uncovered);
    income.seconds += uncovered;
}

const PendingOfflineIncome* TimeManager::OfferedIncome() const {
    const std::optional<PendingOfflineIncome>& income = currentKeys().pendingIncome;
    return income && income->offeredSeconds > 0 ? &*income : nullptr;
}

int TimeManager::BoostedPercent() const {
    const PendingOfflineIncome* income = OfferedIncome();
    return income ? int(income->boostedSeconds / income->offeredSeconds * 100) : 0;
}

void TimeManager::TakeOfflineIncome(double times) {
    if (!OfferedIncome()) return;
    PendingOfflineIncome income = *std::exchange(currentKeys().pendingIncome, std::nullopt);
    if (income.seconds > 0) ResetIdleTimer();   // the waiting income covers the present absence, too
    Calculator::GivePayment(income.amount * times);
    SaveSystem::SaveGame();
    EndIdleIncome();
}

void TimeManager::EndIdleIncome() {
    initIncomeCheckOver = true;
    OnIdleIncomeCollected.Raise();
    OnIdleIncomeCollected.DisconnectAll();
}

float TimeManager::offlineProdRate() {
    return GameScene::IsMainSim() ? float(upgradeStats().Number(Stat::IdleEfficiency)) : 1;
}

Cry TimeManager::CalculateOfflineIncome(double seconds, double boostSecondsLeft) const {
    double time = (seconds + std::min(seconds, boostSecondsLeft)) * offlineProdRate();
    // A boost that still runs is in the present income, and its seconds are counted twice already.
    Cry income = Calculator::CalculateAddedIncome(time, true) / (1 + Constants::BOOST_PRODUCTION);
    if (RunningTraits().bars.absence == SimulationTraits::Bars::Absence::NOTHING) return income;
    return income + Calculator::AdvanceProgressBarSystem(time, BarTime::Absence);
}

}   // namespace game
