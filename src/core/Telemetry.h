#pragma once

#include "engine/base/Lasting.h"

namespace game {

class AttributionService;

struct EventParameter {
    std::string name;
    std::variant<std::string, int64_t, double> value;

    bool operator==(const EventParameter&) const = default;
};
using EventParameters = std::vector<EventParameter>;

// How an earlier process of the game ended, where the platform keeps a record of that.
struct ExitRecord {
    enum class Reason : int {
        UNKNOWN,
        EXIT_SELF,
        SIGNALED,
        LOW_MEMORY,
        CRASH,
        CRASH_NATIVE,
        ANR,   // the process stopped responding
        INITIALIZATION_FAILURE,
        PERMISSION_CHANGE,
        EXCESSIVE_RESOURCE_USAGE,
        USER_REQUESTED,
        USER_STOPPED,
        DEPENDENCY_DIED,
        OTHER,
        FREEZER,
        PACKAGE_STATE_CHANGE,
        PACKAGE_UPDATED,
    };

    int64_t timestamp = 0;
    Reason reason = Reason::UNKNOWN;
    int importance = 0, status = 0;
    int64_t pssKB = 0, rssKB = 0;
    std::string description;
    bool mainProcess = true;
};

// The receiver of analytics, crash reports and attribution. The game ships without a sink: nothing is kept and nothing
// is sent.
class TelemetrySink {
public:
    virtual ~TelemetrySink() = default;

    // Calls `done` once, on the main thread: with "" when the sink can be used, else with the reason why not.
    virtual void Start(std::function<void(std::string_view fault)> done) { done(""); }

    virtual void LogEvent(std::string_view name, const EventParameters& parameters) = 0;
    virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
    virtual void SetUserId(std::string_view id) = 0;
    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void ResetAnalyticsData() = 0;
    virtual std::string InstanceId() = 0;

    // Crash reports. These functions are called on any thread, one at a time.
    virtual void Log(std::string_view line) = 0;
    virtual void SetCustomKey(std::string_view name, std::string_view value) = 0;
    virtual void LogException(std::string_view message) = 0;
    virtual void SetCrashUserId(std::string_view id) = 0;

    // Attribution, which only some platforms have.
    virtual AttributionService* Attribution() { return nullptr; }
    virtual std::vector<ExitRecord> RecentExits(int /*most*/) { return {}; }
};

// Starts the sink, and passes on to it what the game reports.
class Telemetry {
public:
    static constexpr const char* ANALYTICS_ALLOWED = "devanalytics";   // a preference

    static void Use(std::shared_ptr<TelemetrySink> newSink) { sink = std::move(newSink); }   // before TryInit
    static TelemetrySink* Sink() { return sink->get(); }                                     // null without one

    // Starts the sink. When the sink is ready, `then` is called and the reports that waited are sent; without a sink,
    // `then` is called at once.
    static void TryInit(std::function<void()> then = {});
    static bool IsReady();
    // Whether the sink takes events. Otherwise callers need not put any together.
    static bool IsRecording() { return Sink() && IsReady(); }

    // Events and properties are dropped while there is no sink that is ready, and events also while the player doesn't
    // allow them.
    static void LogEvent(std::string_view name, const EventParameters& parameters = {});
    static void SetUserProperty(std::string_view name, std::string_view value);

private:
    inline static engine::Lasting<std::shared_ptr<TelemetrySink>> sink;
};

}   // namespace game
