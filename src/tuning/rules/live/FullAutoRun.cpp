/*
 * Makes simulated time run faster as a world ages and reboots reality when the payout rules allow
 * it. BeginFrame and EndFrame enclose the buying of one frame. Between two worlds the first
 * returns false, takes breach steps and starts the next universe. Within a world the second either
 * sets the speed for its age or, once a reboot is due, counts real seconds at normal speed before
 * it reboots. The last payout lives outside the object, because the next world is measured against
 * it.
 */
#include "tuning/rules/live/FullAutoRun.h"

#include "core/GameScene.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "economy/TimeTokens.h"
#include "missions/rules/MissionController.h"
#include "tuning/rules/BreachSteps.h"
#include "tuning/rules/OwnedChambers.h"
#include "tuning/rules/autosim/AutoSim.h"
#include "tuning/rules/live/TuningTime.h"

namespace game {

namespace {

constexpr double AN_HOUR = 3600, A_DAY = 86400;
constexpr double PayoutGrowthMultiplier = 1.66, PreRebootSettleSeconds = 5;

// Outlives the scene, which a reboot ends.
engine::Lasting<Cry> previousPayout;

}   // namespace

bool FullAutoRun::IsFullAutoEnabled() { return TuningSwitches::isFullAuto; }

void FullAutoRun::SetFullAuto(bool value) {
    // Only a change from on to off gets past this line, so setting the same value twice leaves the
    // remembered payout and the time scale alone.
    if (!std::exchange(*TuningSwitches::isFullAuto, value) || value) return;
    previousPayout = Cry();
    TuningTime::ResetTuningValues();
}

double FullAutoRun::RunAge() {
    MissionController* missions = MissionController::GetMissionController();
    return missions ? missions->currentRank().tuningElapsed.ToDouble() : 0;
}

double FullAutoRun::SpeedAt(double runAge) {
    // Each first figure is an exclusive upper bound: an age of 59 runs at 5, an age of 60 already
    // at 15. The rows must stay in rising order, since the first match wins.
    constexpr std::pair<double, double> RAMP[] = {{10, 1}, {60, 5}, {300, 15}, {1800, 60}, {7200, 600}, {A_DAY, 6000}};
    for (auto [below, speed] : RAMP)
        if (runAge < below) return speed;
    return 30000;
}

// The new world starts in the second frame in which the scene is ready. In the first, automated play can still spend
// all it has in the reality engine.
bool FullAutoRun::BeginFrame(AutoPlayStage& stage) {
    if (!IsFullAutoEnabled()) settling.reset();
    if (!Calculator::isAscending || !GameScene::IsMainSim()) {
        wasReady = false;
        return true;
    }
    if (!IsFullAutoEnabled()) return false;
    TuningTime::ResetTuningValues();
    bool isReady = stage.IsReady();
    if (isReady) TakeBreachStep(stage);
    if (std::exchange(wasReady, isReady) && isReady) stage.StartUniverse();
    return false;
}

void FullAutoRun::EndFrame(AutoPlayStage& stage) {
    if (!IsFullAutoEnabled()) return;
    if (!ShouldAutoRebootNow() || !stage.IsReady()) {
        settling.reset();
        return TuningTime::ApplyDebugTimeScale(GameScene::IsMainSim() ? SpeedAt(RunAge()) : 1);
    }
    TuningTime::ResetTuningValues();
    // The first due frame starts the count at 0 and later ones add real time. A frame in which no
    // reboot is due, or the stage isn't ready, clears it, so the five seconds must be unbroken.
    settling = settling ? *settling + engine::clocks().RealDeltaTime() : 0;
    if (settling >= PreRebootSettleSeconds) AutoReboot(stage);
}

bool FullAutoRun::ShouldAutoRebootNow() {
    if (!GameScene::IsMainSim() || Calculator::isAscending || TimeManager::pauseSimTimer) return false;
    Cry payout = AutoSim::BankOnReset();
    // Once a time chamber is owned it alone decides; the age and growth rules below are not
    // reached.
    if (std::optional<double> ticks = LongestOwnedTimeChamberTicks())
        return HasElapsedTimeChamberGracePeriod(*ticks) && !payout.IsZero();
    if (RunAge() < AN_HOUR || payout.IsZero()) return false;
    // If the last payout was 100, a younger world needs 166. From a day on, a payout that isn't
    // zero is enough.
    return RunAge() >= A_DAY || payout >= *previousPayout * PayoutGrowthMultiplier;
}

// A longer chamber, or a new world, begins the hour anew.
bool FullAutoRun::HasElapsedTimeChamberGracePeriod(double longestTicks) {
    double now = TimeManager::instance().totalTimeCurSim.Seconds();
    bool isSameTarget = std::exchange(graceChamberTarget, longestTicks) == longestTicks;
    // A clock behind the stored start means that a new world has begun. Without a start, value_or
    // makes this test false. A start at 5000 is due at 8600.
    if (!isSameTarget || ChronosUpgradeSystem::ChamberTicks() < longestTicks ||
        now < timeChamberGraceStarted.value_or(now)) {
        timeChamberGraceStarted.reset();
        return false;
    }
    if (!timeChamberGraceStarted) timeChamberGraceStarted = now;
    return now - *timeChamberGraceStarted >= AN_HOUR;
}

void FullAutoRun::AutoReboot(AutoPlayStage& stage) {
    settling.reset();
    // Must be read before the reboot, as it becomes the bar for the next world.
    previousPayout = AutoSim::BankOnReset();
    stage.Reboot(TuningSwitches::fastReboots);
}

}   // namespace game
