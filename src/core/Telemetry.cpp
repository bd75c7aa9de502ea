/*
 * Starts the sink and forwards events and user properties to it. One atomic flag, raised when the
 * start succeeds, gates both, so what comes earlier is dropped here.
 */
#include "core/Telemetry.h"

#include <atomic>

#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Log.h"

namespace game {

namespace {

engine::Lasting<bool> ready = false;   // the crash reporter reads this value on other threads

}   // namespace

bool Telemetry::IsReady() { return std::atomic_ref(*ready).load(); }

void Telemetry::TryInit(std::function<void()> then) {
    auto done = [then = std::move(then)](std::string_view fault) {
        if (!fault.empty()) return engine::LogError("Could not resolve telemetry dependencies: {}", fault);
        // Raised before `then` and the flush, so that both already find IsReady true. After a
        // fault the flag stays down and neither of them runs.
        std::atomic_ref(*ready).store(true);
        if (then) then();
        CrashReporter::FlushPending();
    };
    if (Sink()) Sink()->Start(done);
    else done("");
}

void Telemetry::LogEvent(std::string_view name, const EventParameters& parameters) {
    if (IsRecording() && PlayerPrefsUtil::readBoolPref(ANALYTICS_ALLOWED, true)) Sink()->LogEvent(name, parameters);
}

void Telemetry::SetUserProperty(std::string_view name, std::string_view value) {
    if (IsRecording()) Sink()->SetUserProperty(name, value);
}

}   // namespace game
