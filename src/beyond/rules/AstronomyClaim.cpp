#include "beyond/rules/AstronomyClaim.h"

#include "economy/TimeManager.h"
#include "items/ItemLiterals.h"
#include "save/TimerManager.h"

namespace game {

using engine::Duration;
using engine::TimePoint;

namespace {

constexpr double HALF_BOOST = 57600;   // seconds: with more of it left, missions run at four times their speed
constexpr double SHORTEST_WAIT = 140;

constexpr int FINISHED = -1, UNDER_WAY = 1;   // what a mission's first level says

struct Missions {
    bool areThere = false;
    std::optional<double> nextDone;   // seconds of work that are left at normal speed
};

Missions LookAtMissions() {
    Missions missions;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::DISPATCH || item->levels.empty()) continue;
        missions.areThere = true;
        if (item->levels[0] == FINISHED) return {true, 0};
        if (item->levels[0] == UNDER_WAY)
            missions.nextDone = std::min(missions.nextDone.value_or(item->progress), item->progress);
    }
    return missions;
}

// The boost makes missions four times as fast, in its second half twice. A finished constellation adds one more.
double SecondsUntilDone(double work, double boostLeft) {
    const ItemInfo& gemini = *"constellation_gemini"_item;
    double constellation = gemini.levels.size() > 1 && gemini.BigOwned() >= gemini.levels[1] ? 1 : 0;
    double fast = std::min(work / (4 + constellation), std::max(0.0, boostLeft - HALF_BOOST));
    work -= fast * (4 + constellation);
    double boosted = std::min(work / (2 + constellation), std::clamp(boostLeft, 0.0, HALF_BOOST));
    work -= boosted * (2 + constellation);
    return std::max(SHORTEST_WAIT, fast + boosted + work);
}

}   // namespace

bool IsAstronomyClaimDue() {
    return TimerManager::TimerExists(AstronomyClaimTimer) &&
           TimerManager::GetRemainingTime(AstronomyClaimTimer) <= Duration();
}

void SaveAstronomyClaimTime() {
    Missions missions = LookAtMissions();
    if (!missions.areThere) return;
    TimerManager::timers().Remove(AstronomyClaimTimer);
    if (!missions.nextDone) return;
    GameTimer timer{engine::clocks().Utc(), Duration()};
    if (*missions.nextDone > 0) {
        std::optional<TimePoint> seen = TimeManager::instance().beyondKeys.idleAway;
        if (!seen) return;
        const GameTimer* boost = TimerManager::timers().Find("DispatchBoost");
        double boostLeft = boost ? (boost->startTime + boost->duration - *seen).Seconds() : 0;
        timer = {*seen, Duration::Seconds(SecondsUntilDone(*missions.nextDone, boostLeft))};
    }
    TimerManager::timers().Set(AstronomyClaimTimer, timer);
}

}   // namespace game
