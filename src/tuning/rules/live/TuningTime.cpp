#include "tuning/rules/live/TuningTime.h"

#include "beyond/rules/DispatchManager.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "missions/rules/MissionController.h"

using namespace engine;

namespace game {

namespace {

constexpr std::array<double, 10> RUNGS = {1, 2, 3, 4, 5, 10, 30, 60, 600, 6000};
constexpr double FAST = 600, SUPER_SPEED = 6000, DESTRUCTIVE = 60000;

struct Confirmation {
    bool isConfirmed = false, isOpen = false;
};
Lasting<Confirmation> superSpeed, destructiveSpeed;

void Ask(Confirmation& confirmation, const char* header, const char* body, BigNumber nextScale) {
    if (confirmation.isConfirmed || !TuningTime::OnWarning.HasListeners())
        return TuningTime::ApplyDebugTimeScale(nextScale);
    if (std::exchange(confirmation.isOpen, true)) return;
    auto onYes = [&confirmation, nextScale] {
        confirmation.isConfirmed = true;
        TuningTime::ApplyDebugTimeScale(nextScale);
    };
    TuningTime::OnWarning.Raise({header, body, onYes, [&confirmation] { confirmation.isOpen = false; }});
}

void AddTo(const char* counter, double seconds) {
    PlayerPrefsUtil::SetFloat(counter, PlayerPrefsUtil::GetFloat(counter) + float(seconds));
}

}   // namespace

BigNumber TuningTime::GetNextDebugTimeScale(BigNumber currentScale) {
    if (currentScale >= SUPER_SPEED) return currentScale * 10;
    if (currentScale >= FAST) return SUPER_SPEED;
    auto rung = std::ranges::find_if(RUNGS, [&](double each) { return currentScale == each; });
    return rung == RUNGS.end() ? 1 : rung[1];
}

// A scale between two of the lower rungs goes to the rung below both.
BigNumber TuningTime::GetPreviousDebugTimeScale(BigNumber currentScale) {
    if (currentScale > SUPER_SPEED) return currentScale * double(0.1f);
    if (currentScale > FAST) return FAST;
    auto above = std::ranges::upper_bound(RUNGS, currentScale.ToDouble());
    return above - RUNGS.begin() < 2 ? 1 : above[-2];
}

void TuningTime::IncreaseDebugTimeScale() {
    TryApplyDebugTimeScale(GetNextDebugTimeScale(Constants::DEBUG_TIME_SCALE));
}

void TuningTime::IncreaseDebugTimeScaleFromHotkey() {
    if (*Constants::DEBUG_TIME_SCALE < FAST) TryApplyDebugTimeScale(FAST);
    else IncreaseDebugTimeScale();
}

void TuningTime::DecreaseDebugTimeScale() {
    ApplyDebugTimeScale(GetPreviousDebugTimeScale(Constants::DEBUG_TIME_SCALE));
}

void TuningTime::TryApplyDebugTimeScale(BigNumber nextScale) {
    BigNumber current = Constants::DEBUG_TIME_SCALE;
    if (current == FAST && nextScale >= SUPER_SPEED) {
        Ask(superSpeed, "SUPER SPEED MODE",
            "YOU ARE ABOUT TO GO INTO SUPER SPEED MODE. IF YOU ARE NOT A TUNER, THIS IS NOT RECOMMENDED. PRESS YES TO "
            "CONFIRM. NO TO AVOID",
            nextScale);
    } else if (current == DESTRUCTIVE && nextScale > DESTRUCTIVE) {
        Ask(destructiveSpeed, "TUNING DATA WARNING",
            "Going faster is going to completely break all tuning data. PROCEED?!", nextScale);
    } else {
        ApplyDebugTimeScale(nextScale);
    }
}

void TuningTime::ForgetOpenWarnings() { superSpeed->isOpen = destructiveSpeed->isOpen = false; }

void TuningTime::ApplyDebugTimeScale(BigNumber newScale) {
    if (std::exchange(*Constants::DEBUG_TIME_SCALE, newScale) != newScale) Calculator::SetRateCache();
}

void TuningTime::SkipTime(double seconds) {
    ResetTuningValues();
    TimeManager::instance().totalTimePlayed += Duration::Seconds(seconds);
    TimeManager::instance().totalTimeCurSim += Duration::Seconds(seconds);
    if (GameScene::IsMainSim() || GameScene::IsEventScene())
        Calculator::GivePayment(Calculator::CalculateAddedIncome(seconds));
    else if (GameScene::IsBeyond()) DispatchManager::SkipAheadNodes(seconds);
    Calculator::AdvanceProgressBarSystem(seconds, BarTime::Frame);
    AddTo(SECONDS_SKIPPED, seconds);
    PlayerPrefsUtil::Save();
}

// The time is below 0 when the computer's clock was set back.
void TuningTime::SavePlayerPrefsIdleTime(double additionalIdleTime) {
    AddTo(IDLE_TIME, std::max(additionalIdleTime, 0.0));
}

void TuningTime::ResetCounters() {
    for (const char* counter : {SECONDS_SKIPPED, IDLE_TIME}) PlayerPrefsUtil::DeleteKey(counter);
    PlayerPrefsUtil::Save();
    LogInfo("Tuning UI and Idle Time have been reset.");
    MissionController* missions = MissionController::GetMissionController();
    if (!missions) return;
    missions->currentRank().tuningElapsed = 0;
    TimeManager::instance().totalTimePlayed = TimeManager::instance().offlineTime = Duration();
}

}   // namespace game
