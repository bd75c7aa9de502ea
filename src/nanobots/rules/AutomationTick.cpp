/*
 * Keeps the time of the buyers' cycle, in which a travel phase comes before a buying phase. The
 * travel phase has no length while the targets are unchanged, so the flag that BuyPass sets
 * decides how long the whole cycle is. Advance adds the time and reports the end of a cycle.
 */
#include "nanobots/rules/AutomationTick.h"

#include "core/Constants.h"
#include "nanobots/rules/AutomationManager.h"
#include "nanobots/rules/NanobotUpgradeStats.h"

namespace game {

double AutomationTick::GetBuyTravelDurationSeconds() const {
    return nanobotTargetsChanged ? NanobotUpgradeStats::GetConfiguredBuyTravelDurationSeconds() : 0;
}

double AutomationTick::tickDuration() const {
    return GetBuyTravelDurationSeconds() + NanobotUpgradeStats::GetBuyTickDurationSeconds();
}

float AutomationTick::GetBuyPhaseFillProgress() const {
    // Negative during the travel, which the clamp turns into 0. With 1 s of travel and 4 s of
    // buying, a progress of 3 s gives 0.5.
    double buying = tickProgress - GetBuyTravelDurationSeconds();
    return float(std::clamp(buying / NanobotUpgradeStats::GetBuyTickDurationSeconds(), 0.0, 1.0));
}

bool AutomationTick::Advance(double seconds) {
    constexpr double A_HAIR = 1e-9;
    double duration = tickDuration();
    tickProgress += seconds;
    if (tickProgress < duration - A_HAIR) return false;
    // A step ends one cycle at most, so cycles that are shorter than a step must not pile up.
    tickProgress = *Constants::DEBUG_TIME_SCALE > 1 ? 0 : std::clamp(tickProgress - duration, 0.0, duration);
    return true;
}

void AutomationTick::TriggerTick() {
    if (AutomationManager::I) AutomationManager::I->AttemptToRunAutomation();
}

}   // namespace game
