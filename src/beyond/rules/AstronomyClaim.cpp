#include "beyond/rules/AstronomyClaim.h"

#include "beyond/rules/DispatchManager.h"
#include "economy/TimeManager.h"
#include "items/ItemInfo.h"
#include "save/TimerManager.h"
#include "simulations/rules/Worlds.h"

namespace game {

using engine::Duration;
using engine::TimePoint;

namespace {

constexpr double SHORTEST_WAIT = 140;   // seconds

struct DispatchOutlook {
    bool areThere = false;
    std::optional<double> nextDone;   // seconds of work that are left at normal speed
};

DispatchOutlook LookAtMissions() {
    using enum DispatchManager::State;
    DispatchOutlook missions;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::DISPATCH || item->levels.empty()) continue;
        missions.areThere = true;
        if (DispatchManager::StateOf(*item) == Finished) return {true, 0};
        if (DispatchManager::StateOf(*item) == Running)
            missions.nextDone = std::min(missions.nextDone.value_or(item->progress), item->progress);
    }
    return missions;
}

double SecondsUntilDone(double work, double boostLeft) {
    constexpr double FOURFOLD_ABOVE = DispatchBoost::FOURFOLD_ABOVE;
    int fourfold = DispatchBoost::HighestFactor(), twofold = DispatchBoost::UsualFactor();
    double fast = std::min(work / fourfold, std::max(0.0, boostLeft - FOURFOLD_ABOVE));
    work -= fast * fourfold;
    double boosted = std::min(work / twofold, std::clamp(boostLeft, 0.0, FOURFOLD_ABOVE));
    work -= boosted * twofold;
    return std::max(SHORTEST_WAIT, fast + boosted + work);
}

}   // namespace

void SaveAstronomyClaimTime() {
    DispatchOutlook missions = LookAtMissions();
    if (!missions.areThere) return;
    TimerManager::timers().Remove(AstronomyClaimTimer);
    if (!missions.nextDone) return;
    GameTimer timer{engine::clocks().Utc(), Duration()};
    if (*missions.nextDone > 0) {
        std::optional<TimePoint> seen = TimeManager::instance().beyondKeys.idleAway;
        if (!seen) return;
        const GameTimer* boost = TimerManager::timers().Find(DispatchBoost::TIMER);
        double boostLeft = boost ? (boost->GetRemainingTime() + (engine::clocks().Utc() - *seen)).Seconds() : 0;
        timer = {*seen, Duration::Seconds(SecondsUntilDone(*missions.nextDone, boostLeft))};
    }
    TimerManager::timers().Set(AstronomyClaimTimer, timer);
}

}   // namespace game
