#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/BoostTime.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/base/Clocks.h"

namespace game {

using engine::Duration;

void TimeManager::BeginAdIncome() {
    if (ad || GameScene::Simulation() == SimulationOrigin::Invalid) return;
    // An ad may come right after an absence. The absence's income is worked out now, and the next check offers it.
    double away = UnpaidSeconds();
    if (away > TIME_NEEDED_FOR_IDLE) CoverAbsence(std::min(away, CAP_BACKGROUND_IDLE));
    ad = AdWindow{GameScene::StartCount(),
                  engine::clocks().RealTime(),
                  engine::clocks().Utc(),
                  away,
                  BoostTime::Current().MinutesLeft() * 60,
                  Calculator::CalculateAddedIncome(1, true) / (1 + Constants::BOOST_PRODUCTION)};
}

void TimeManager::EndAdIncome() {
    if (!ad) return;
    AdWindow window = *std::exchange(ad, std::nullopt);
    if (window.simulation != GameScene::StartCount()) return;

    // The shorter of both clocks counts, so that setting the computer's clock gains nothing.
    double shown = std::max(0.0, (engine::clocks().Utc() - window.startedUtc).Seconds());
    double paid = std::min({MaxAdIncomeSeconds, shown, engine::clocks().RealTime() - window.startedAt});
    double production = AdProductionSeconds(paid, window.boostSecondsLeft);
    Calculator::GivePayment(window.baseIncomePerSecond * production);
    Calculator::AdvanceProgressBarSystem(production * Constants::DEBUG_TIME_SCALE->ToDouble(), BarTime::Ad);

    // The next check finds the time that wasn't paid, and the absence before the ad.
    TimeManagerKeys& keys = currentKeys();
    double boostLeft = std::max(0.0, window.boostSecondsLeft - paid);
    double unpaid = shown - paid;
    if (keys.pendingIncome && keys.pendingIncome->seconds > 0) {
        keys.pendingIncome->boostSecondsLeft = boostLeft;
        unpaid += window.awaySeconds;
    } else {
        keys.boostAway = boostLeft / 60;
    }
    keys.idleAway = engine::clocks().Utc() - Duration::Seconds(unpaid);
}

// Boosted seconds count twice, and four times in overdrive.
double TimeManager::AdProductionSeconds(double seconds, double boostSecondsLeft) {
    double shown = std::max(0.0, seconds), boost = std::max(0.0, boostSecondsLeft);
    return shown + std::min(shown, boost) +
           2 * std::min(shown, std::max(0.0, boost - BoostTime::OVERDRIVE_MINUTES * 60));
}

}   // namespace game
