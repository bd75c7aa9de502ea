#include "save/TimerManager.h"

#include "save/SaveFile.h"
#include "save/SaveSystem.h"

namespace game {

engine::OrderedMap<std::string, GameTimer>& TimerManager::timers() { return SaveSystem::save().timers; }

void TimerManager::StartTimer(const std::string& id, engine::Duration duration) {
    timers()[id] = {engine::clocks().Utc(), duration};
    SaveSystem::QueueSaveAtEndOfFrame();
}

bool TimerManager::TimerExists(std::string_view id) { return timers().Has(id); }

engine::Duration TimerManager::GetRemainingTime(std::string_view id) {
    const GameTimer* timer = timers().Find(id);
    return timer ? timer->GetRemainingTime() : engine::Duration();
}

GameTimer& TimerManager::GetGameTimer(std::string_view id) {
    GameTimer* timer = timers().Find(id);
    if (!timer) throw std::out_of_range(fmt::format("there is no timer '{}'", id));
    return *timer;
}

void TimerManager::AddTime(std::string_view id, engine::Duration duration) { GetGameTimer(id).duration = duration; }

void TimerManager::CompleteTimers() {
    for (auto& [id, timer] : timers()) timer.startTime = engine::clocks().Utc();
}

}   // namespace game
