/*
 * Each frame looks for input, which keeps the session active and resets the idle timer, and feeds
 * the frame rate average. Once the idle time passes SESSION_TIME the session ends and the average
 * is reported; the next input makes it active again. Pause, focus and quit only leave traces for
 * crash reports.
 */
#include "online/rules/telemetry/SessionManager.h"

#include "core/CrashReporter.h"
#include "engine/base/Clocks.h"
#include "engine/input/Input.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/telemetry/Analytics.h"

namespace game {

using namespace engine;

namespace {

bool IsAnyButtonDown() {
    for (int button : {LEFT_BUTTON, RIGHT_BUTTON, MIDDLE_BUTTON})
        if (input().IsDown(button)) return true;
    for (int button = 0; button < int(ControllerButton::COUNT); ++button)
        if (input().IsDown(ControllerButton(button))) return true;
    return false;
}

bool IsPlayerActive() {
    using enum InputEvent::Kind;
    return input().IsAnyKeyDown() || IsAnyButtonDown() || !input().Touches().empty() ||
           std::ranges::any_of(input().Events(), [](const InputEvent& event) {
               // Pointer movement alone is not listed, so it doesn't count as activity by this
               // test.
               return event.kind == PointerDown || event.kind == KeyDown || event.kind == ButtonDown ||
                      event.kind == Wheel;
           });
}

void ReportState(std::string_view event, std::string_view key, bool isSo) {
    const char* text = isSo ? "True" : "False";
    CrashReporter::Breadcrumb("app", event, text, CrashReporter::Limit::Always);
    CrashReporter::SetKey(key, text);
}

}   // namespace

void SessionManager::OnFrame() {
    double seconds = clocks().RealDeltaTime();
    if (IsPlayerActive()) {
        BackendGateway::UpdateLastActiveTime();
        activityTimer = 0;
        sessionActive = true;
    } else if (sessionActive) {
        // EndSession() clears sessionActive, so one idle stretch gives one report however long it
        // lasts.
        if (activityTimer > SESSION_TIME) EndSession();
        else activityTimer += seconds;
    }
    SampleFrameRate(seconds);
}

void SessionManager::SampleFrameRate(double seconds) {
    sampleTime += seconds;
    ++sampleFrames;
    if (sampleTime < SAMPLE_INTERVAL) return;
    // A running mean in which each sample weighs the same: after one sample of 60, a second with
    // 900 frames in 30 s gives (30 + 60 * 1) / 2 = 45. It spans the whole run, as EndSession()
    // doesn't reset it.
    avgFps = (sampleFrames / sampleTime + avgFps * samples) / (samples + 1);
    ++samples;
    sampleTime = sampleFrames = 0;
}

void SessionManager::EndSession() {
    sessionActive = false;
    Analytics::LogPerformanceEvent(float(avgFps));
}

void SessionManager::OnApplicationPause(bool paused) { ReportState("pause", "app_paused", paused); }
void SessionManager::OnApplicationFocus(bool hasFocus) { ReportState("focus", "app_focus", hasFocus); }
void SessionManager::OnApplicationQuit() { CrashReporter::Breadcrumb("app", "quit"); }

}   // namespace game
