/*
 * Adds the time of each frame to the play-time totals and to two tick timers, and measures
 * absences in UTC from the idleAway of the last simulation's keys.
 */
#include "game/TimeManager.h"

#include "engine/base/Clocks.h"
#include "game/GameScene.h"

namespace game {

using engine::Duration;

TimeManagerKeys& TimeManager::currentKeys() {
    for (TimeManagerKeys* keys : AllKeys()) {
        if (keys->world == GameScene::LastSimulation()) return *keys;
    }
    return mainKeys;
}

void TimeManager::ResetSimTimer() { totalTimeCurSim = offlineTimeCurSim = Duration(); }

void TimeManager::ResetIdleTimer() { currentKeys().idleAway = engine::clocks().Utc(); }

Duration TimeManager::Absence() {
    TimeManagerKeys& keys = currentKeys();
    // With no stored time the absence starts now, so the first call answers about zero and leaves
    // a date behind.
    if (!keys.idleAway) keys.idleAway = engine::clocks().Utc();
    return engine::clocks().Utc() - *keys.idleAway;
}

void TimeManager::OnFrame() {
    double passed = engine::clocks().DeltaTime();
    internalTimer += passed;
    // At speedFactor 2 a tick is due after 0.5 s. What exceeds that is dropped, whereas the
    // realtime timer carries it over.
    if (internalTimer >= 1 / speedFactor) {
        internalTimer = 0;
        perSecond.Raise();
    }
    internalTimerReal += passed;
    if (internalTimerReal >= 1) {
        internalTimerReal -= 1;
        perSecondRealtime.Raise();
    }
    if (!pauseSimTimer) CountPlayTime(passed);
}

void TimeManager::CountPlayTime(double seconds) {
    constexpr Duration MOST = Duration::Seconds(MAXDAYS * 86400);
    totalTimePlayed = std::min(MOST, totalTimePlayed + Duration::Seconds(seconds));
    if (GameScene::IsMainSim()) totalTimeCurSim = std::min(MOST, totalTimeCurSim + Duration::Seconds(seconds));
}

}   // namespace game
