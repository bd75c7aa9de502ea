/*
 * Queues startup events and sends them oldest first as soon as telemetry is ready. Recording an
 * event also tries to flush, and FlushPending() can be called later for what still waits. An event
 * leaves the queue only after it was logged without an exception, and its callback runs after
 * that.
 */
#include "online/rules/telemetry/StartupAnalytics.h"

#include "engine/base/Log.h"

namespace game {

StartupAnalytics& StartupAnalytics::Shared() {
    static engine::Lasting<StartupAnalytics> shared;
    return shared;
}

void StartupAnalytics::RecordPreload(std::string_view marker, std::function<void()> recorded) {
    Enqueue({"unlock_achievement", {{"achievement_id", std::string(marker)}}, std::move(recorded)});
}

void StartupAnalytics::RecordStage(std::string attemptId, std::string stage, std::string details, double elapsedMs) {
    Enqueue({"startup_stage",
             {{"attempt_id", std::move(attemptId)},
              {"stage", std::move(stage)},
              {"details", std::move(details)},
              {"elapsed_ms", fmt::format("{:.0f}", elapsedMs)}},
             {}});
}

void StartupAnalytics::Enqueue(PendingEvent event) {
    if (!Telemetry::Sink()) return;   // nothing goes out, so no marker counts as sent
    // When full, the new event is dropped and its callback never runs; the older ones keep their
    // places.
    if (pending.size() < MaxPendingEvents) pending.push_back(std::move(event));
    else engine::LogWarning("Startup analytics queue is full; install marker remains unsent.");
    FlushPending();
}

void StartupAnalytics::FlushPending() {
    // A callback may record another event and so come back here. The flag turns that inner call
    // away, and the outer loop sends the new event in its turn.
    if (flushing || !Telemetry::IsReady()) return;
    flushing = true;
    while (!pending.empty() && SendOldest()) {
    }
    flushing = false;
}

bool StartupAnalytics::SendOldest() {
    try {
        Telemetry::LogEvent(pending.front().name, pending.front().parameters);
    } catch (const std::exception& fault) {
        engine::LogWarning("Startup analytics deferred: {}", fault.what());
        // The event stays at the front and the loop stops, so nothing overtakes it.
        return false;
    }
    // Taken out first, because pop_front() destroys the event that holds it.
    std::function<void()> recorded = std::move(pending.front().recorded);
    pending.pop_front();
    try {
        if (recorded) recorded();
    } catch (const std::exception& fault) {
        // The event has gone out already, so a failing callback doesn't send it again.
        engine::LogWarning("Startup analytics marker failed: {}", fault.what());
    }
    return true;
}

}   // namespace game
