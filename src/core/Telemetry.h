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
        ANR,   // it stopped responding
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

// Where analytics, crash reports and attribution go. The game ships without one: nothing is kept and nothing is sent.
class TelemetrySink {
public:
    virtual ~TelemetrySink() = default;

    // Calls `done` once, on the main thread: with "" when the sink can be used, else with what it lacks.
    virtual void Start(std::function<void(std::string_view fault)> done) { done(""); }

    virtual void LogEvent(std::string_view name, const EventParameters& parameters) = 0;
    virtual void SetUserProperty(std::string_view name, std::string_view value) = 0;
    virtual void SetUserId(std::string_view id) = 0;
    virtual void SetCollectionEnabled(bool enabled) = 0;
    virtual void ResetAnalyticsData() = 0;
    virtual std::string InstanceId() = 0;

    // For crash reports. These are called on any thread, one at a time.
    virtual void Log(std::string_view line) = 0;
    virtual void SetCustomKey(std::string_view name, std::string_view value) = 0;
    virtual void LogException(std::string_view message) = 0;
    virtual void SetCrashUserId(std::string_view id) = 0;

    // What only some platforms have.
    virtual AttributionService* Attribution() { return nullptr; }
    virtual std::vector<ExitRecord> RecentExits(int /*most*/) { return {}; }
};

// Brings the sink up and stands between it and those who report.
class Telemetry {
public:
    static constexpr const char* ANALYTICS_ALLOWED = "devanalytics";   // a preference

    static void Use(std::shared_ptr<TelemetrySink> newSink) { sink = std::move(newSink); }   // before TryInit
    static TelemetrySink* Sink() { return sink->get(); }                                     // null without one

    // Starts the sink. When it is ready, `then` is called and what waited for it goes out; without a sink, at once.
    static void TryInit(std::function<void()> then = {});
    static bool IsReady();
    // Somebody listens: until then, callers need not put an event together.
    static bool IsRecording() { return Sink() && IsReady(); }

    // Events and properties are dropped while nobody listens, and events also while the player doesn't allow them.
    static void LogEvent(std::string_view name, const EventParameters& parameters = {});
    static void SetUserProperty(std::string_view name, std::string_view value);

private:
    inline static engine::Lasting<std::shared_ptr<TelemetrySink>> sink;
};

}   // namespace game
