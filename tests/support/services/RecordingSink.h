#pragma once

#include "core/ExitInfoReporter.h"
#include "core/Telemetry.h"
#include "online/rules/telemetry/Attribution.h"

namespace game {

// Keeps what telemetry sends, as lines to compare. A test makes one before the program starts; after a restart it calls
// Install again.
class RecordingSink : public TelemetrySink {
public:
    RecordingSink() { Install(); }
    ~RecordingSink() override { Telemetry::Use(nullptr); }
    void Install() {
        Telemetry::Use({this, [](TelemetrySink*) {}});
    }

    std::vector<std::string> events;     // "level_up group_id=game_new"; numbers that are sent as numbers follow a "#"
    std::vector<std::string> crashLog;   // breadcrumbs, "key name=value" and "exception message"
    std::map<std::string, std::string> properties;
    std::string userId;
    bool collects = true;

    bool isSlow = false;   // a slow sink is ready when the test says so
    std::function<void(std::string_view fault)> becomeReady;
    AttributionService* attribution = nullptr;
    std::vector<ExitRecord> exits;

    int Count(std::string_view text) const {   // how many events contain this text
        return int(
            std::ranges::count_if(events, [&](const std::string& event) { return event.find(text) != event.npos; }));
    }

    void Start(std::function<void(std::string_view)> done) override {
        becomeReady = std::move(done);
        if (!isSlow) becomeReady("");
    }
    void LogEvent(std::string_view name, const EventParameters& parameters) override {
        std::string& line = events.emplace_back(name);
        for (const auto& [parameter, value] : parameters) {
            line += fmt::format(" {}={}", parameter, value.index() == 0 ? "" : "#");
            line += std::visit([](const auto& held) { return fmt::format("{}", held); }, value);
        }
    }
    void SetUserProperty(std::string_view name, std::string_view value) override {
        properties[std::string(name)] = value;
    }
    void SetUserId(std::string_view id) override { userId = id; }
    void SetCollectionEnabled(bool enabled) override { collects = enabled; }
    void ResetAnalyticsData() override { properties.clear(); }
    std::string InstanceId() override { return "instance"; }
    void Log(std::string_view line) override { crashLog.emplace_back(line); }
    void SetCustomKey(std::string_view name, std::string_view value) override {
        Log(fmt::format("key {}={}", name, value));
    }
    void LogException(std::string_view message) override { Log(fmt::format("exception {}", message)); }
    void SetCrashUserId(std::string_view id) override { Log(fmt::format("user {}", id)); }
    AttributionService* Attribution() override { return attribution; }
    std::vector<ExitRecord> RecentExits(int) override { return exits; }
};

}   // namespace game
