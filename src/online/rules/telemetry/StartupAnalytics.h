#pragma once

#include <deque>

#include "core/Telemetry.h"

namespace game {

// The events of the start, which must not be lost because the sink isn't ready yet. They wait and go out in order.
class StartupAnalytics {
public:
    static constexpr size_t MaxPendingEvents = 128;

    static StartupAnalytics& Shared();

    // `recorded` is called once the marker has gone out. A caller that sends a marker only once in a lifetime can note
    // there that it has been sent.
    void RecordPreload(std::string_view marker, std::function<void()> recorded = {});
    void RecordStage(std::string attemptId, std::string stage, std::string details, double elapsedMs);
    void FlushPending();

    // --- For tests and tools

    static void ResetSession() { Shared() = {}; }

private:
    struct PendingEvent {
        std::string name;
        EventParameters parameters;
        std::function<void()> recorded;
    };
    void Enqueue(PendingEvent event);
    bool SendOldest();

    std::deque<PendingEvent> pending;
    bool flushing = false;
};

}   // namespace game
