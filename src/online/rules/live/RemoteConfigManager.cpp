/*
 * Fetches settings from the home service and answers lookups from four tables, of which the first
 * that has the key wins. The reply and the start of the main simulation may come in either order,
 * so flags in the shared `config` record which of them is still awaited. Success and failure both
 * end in FetchFinished, which applies the values for a waiting simulation and then tells the
 * listeners.
 */
#include "online/rules/live/RemoteConfigManager.h"

#include "core/Constants.h"
#include "core/FirstRunVariant.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Telemetry.h"
#include "engine/base/Digits.h"
#include "engine/system/ContentFolder.h"
#include "online/rules/home/HomeContent.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/live/TreeTests.h"
#include "online/rules/web/ServerEndpoint.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* RADICAL_EXPERIMENT = "radical_experiment";

struct Config {
    // What the service answers where it has no value of its own.
    TextsByKey registered = {{"int_time", "0"},
                             {"uses_notifications", "true"},
                             {"sale_button_mode", "prokaryotic"},
                             {"pricing_set", "0"},
                             {"googleplay_test", "off"},
                             {"ad_ticket_requirement", "20"},
                             {RemoteConfigManager::ONBOARD_MISSIONS, "off"},
                             {RemoteConfigManager::TUTORIAL, "off"},
                             {RemoteConfigManager::FTUE_GROUP, "off"}};
    TextsByKey fetched, overrides, defaults;
    // The first two flags are not set back after a fetch. isMainWaiting holds only from an early
    // ApplyRemoteVariablesFromMain until FetchFinished takes it.
    bool isAskedFor = false, isRetrieved = false, isMainWaiting = false;
};
Lasting<Config> config;

struct Fetched {
    TextsByKey values;

    static Fetched FromJson(const Json& json) {
        Fetched fetched;
        for (const auto& [key, value] : json.Members()) {
            // An empty text is left out, so the lookup goes on to `registered`: "sale_button_mode"
            // sent as "" yields "prokaryotic".
            if (!value.Text().empty()) fetched.values[key] = value.Text();
        }
        return fetched;
    }
};

// The value of the first table that has the key; "" if none has.
std::string FindIn(std::initializer_list<const TextsByKey*> tables, std::string_view key) {
    for (const TextsByKey* values : tables) {
        // Having the key is enough. An override of "" ends the search and hides a fetched value.
        if (auto found = values->find(key); found != values->end()) return found->second;
    }
    return "";
}

void ReportFirstOpening() {
    constexpr const char* REPORTED = "custom_first_open";
    if (PlayerPrefsUtil::HasKey(REPORTED)) return;
    Telemetry::LogEvent("FirstTimeOpened");
    Telemetry::SetUserProperty("custom_first_open_time", std::to_string(int64_t(clocks().Utc().UnixSeconds())));
    PlayerPrefsUtil::SetInt(REPORTED, 1);
}

void FetchFinished() {
    // Set before anything is raised, so that a listener who asks VariablesRetrieved gets true, and
    // one who calls ApplyRemoteVariablesFromMain isn't left waiting.
    config->isRetrieved = true;
    if (std::exchange(config->isMainWaiting, false)) {
        ReportFirstOpening();
        RemoteConfigManager::ApplyRemoteVariables();
    }
    RemoteConfigManager::OnVariablesRetrieved.Raise();
}

}   // namespace

void RemoteConfigManager::Fetch() {
    config->isAskedFor = true;
    // Tester overrides are read in these two modes only, and before the request, so GetValue
    // already heeds them while the reply is under way.
    if (Constants::mode() == APPLICATION_MODE::BETA || Constants::mode() == APPLICATION_MODE::DEBUG) {
        for (auto& [key, value] : ReadTextsByKey(ContentFolder() / "service/tester_overrides.txt"))
            ApplyOverride(key, value);
    }
    auto keep = [](const std::optional<Fetched>& reply) {
        LogInfo("Remote config fetch RanToCompletion!");
        // A success without a table leaves the fetched values as they were, and the fetch still
        // counts as finished.
        if (reply) config->fetched = reply->values;
        FetchFinished();
    };
    auto fail = [](RequestResult, const std::string& message) {
        LogWarning("Remote config fetch failed: {}", message);
        FetchFinished();
    };
    Server::Endpoint::StartGetRequest<Fetched>({.url = HomeRoutes::REMOTE_CONFIG}, {NOBODY, keep, fail});
}

// False before Fetch as well as after its end; VariablesRetrieved tells these two apart.
bool RemoteConfigManager::IsFetching() { return config->isAskedFor && !config->isRetrieved; }
bool RemoteConfigManager::VariablesRetrieved() { return config->isRetrieved; }

std::string RemoteConfigManager::GetValue(std::string_view key) {
    // `defaults` comes last, so SetDefault has no effect on a registered key: "tutorial_group"
    // stays "off" unless it is fetched or overridden.
    return FindIn({&config->overrides, &config->fetched, &config->registered, &config->defaults}, key);
}

std::string RemoteConfigManager::GetServiceValue(std::string_view key) {
    return FindIn({&config->fetched, &config->registered}, key);
}

void RemoteConfigManager::ApplyOverride(std::string key, std::string value) {
    config->overrides[key] = std::move(value);
}
void RemoteConfigManager::SetDefault(std::string key, std::string value) { config->defaults[key] = std::move(value); }

void RemoteConfigManager::ApplyRemoteVariablesFromMain() {
    if (config->isRetrieved) ApplyRemoteVariables();
    else config->isMainWaiting = true;
}

void RemoteConfigManager::ApplyRemoteVariables() {
    LogInfo("Remote Variables applied");
    if (auto time = ReadInteger<int>(GetServiceValue("int_time"))) LogInfo("int time retrieved: {}", *time);
    // Lower case lets "False" count as "false". Other texts neither log nor raise anything. As
    // this is the service's value, an override can't switch notifications off here.
    std::string notifies = ToLower(GetServiceValue("uses_notifications"));
    if (notifies == "true" || notifies == "false")
        LogInfo("uses_notifications: {}", notifies == "true" ? "True" : "False");
    if (notifies == "false") OnNotificationsSwitchedOff.Raise();
    if (useFTUERadical_1) TreeTests::Init("A");
}

void RemoteConfigManager::ProcessFTUEState(std::string_view savedValue) {
    // As an override the saved group outranks the service: if "off" is fetched, GetValue still
    // gives "A". Other saved texts change nothing.
    if (savedValue == RADICAL_EXPERIMENT) ApplyOverride(FTUE_GROUP, "A");
}

// The counterpart of ProcessFTUEState: group "A" is saved as the experiment's name and becomes "A"
// again on loading, while other groups are saved as "".
std::string RemoteConfigManager::GetFTUEValue() { return GetValue(FTUE_GROUP) == "A" ? RADICAL_EXPERIMENT : ""; }

}   // namespace game
