/*
 * Manages the named countdowns in the save record. Their start and duration lie in the record's
 * timers, while the lead of each goes through SavedAhead into a text among the customVars. Reading
 * that text looks the timers up by name, so they must be in the record by then.
 */
#include "save/TimerManager.h"

#include "save/SaveFile.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"

namespace game {

using engine::Duration;

namespace {

// GameTimer::ahead, in seconds, as "FreeLootbox 3600;CardStore 20": a timer in the save has no place for it.
class SavedAhead final : public SavedValueBase {
public:
    SavedAhead() : SavedValueBase("timersAhead") {}

private:
    void Read(const std::string* text) override {
        if (!text || text->empty()) return;
        for (const std::string& entry : engine::Split(*text, ';')) {
            // The last space divides name and seconds, so a name may hold spaces itself. Without a
            // space the whole entry is the name and the number is empty.
            size_t space = std::min(entry.rfind(' '), entry.size());
            GameTimer* timer = TimerManager::timers().Find(entry.substr(0, space));
            double seconds = SaveFileParserUtil::ConvertSavePairToDouble(key, entry.substr(space));
            // A lead whose timer is gone is dropped, and one below zero becomes zero.
            if (timer) timer->ahead = std::max(Duration::Seconds(seconds), Duration());
        }
    }
    std::string Write() const override {
        std::string text;
        for (const auto& [id, timer] : TimerManager::timers()) {
            if (timer.ahead == Duration()) continue;
            text += fmt::format("{}{} {}", text.empty() ? "" : ";", id, SaveText(timer.ahead.Seconds()));
        }
        return text;
    }
};
// Nothing calls this object by name: its constructor enters it among the saved values, and ReadAll
// and WriteAll reach it there.
SavedAhead savedAhead;

}   // namespace

engine::OrderedMap<std::string, GameTimer>& TimerManager::timers() { return SaveSystem::save().timers; }

void TimerManager::StartTimer(const std::string& id, Duration duration) {
    timers()[id] = {engine::clocks().Utc(), duration};
    SaveSystem::QueueSaveAtEndOfFrame();
}

bool TimerManager::TimerExists(std::string_view id) { return timers().Has(id); }

Duration TimerManager::GetRemainingTime(std::string_view id) {
    const GameTimer* timer = timers().Find(id);
    return timer ? timer->GetRemainingTime() : Duration();
}

GameTimer& TimerManager::GetGameTimer(std::string_view id) {
    GameTimer* timer = timers().Find(id);
    if (!timer) throw std::out_of_range(fmt::format("there is no timer '{}'", id));
    return *timer;
}

void TimerManager::FollowClock() {
    constexpr Duration LEAP = Duration::Seconds(60);
    static engine::Lasting<engine::TimePoint> lastSeen;
    engine::TimePoint now = engine::clocks().Utc();
    // The exchange stores this reading and yields the last one. Readings of 12:00 and 12:05 are
    // 300 seconds apart and count as a leap; a clock set back gives a negative gap and doesn't.
    bool hasLeapt = now - std::exchange(*lastSeen, now) > LEAP;
    for (auto& [id, timer] : timers()) timer.FollowClock(hasLeapt);
}

// Unlike the brackets in StartTimer, GetGameTimer throws for an unknown name instead of adding a
// timer.
void TimerManager::AddTime(std::string_view id, Duration duration) { GetGameTimer(id).duration = duration; }

void TimerManager::CompleteTimers() {
    for (auto& [id, timer] : timers()) timer = {engine::clocks().Utc(), timer.duration};
}

}   // namespace game
