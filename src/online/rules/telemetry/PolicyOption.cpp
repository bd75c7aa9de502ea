/*
 * Keeps the player's privacy choices as boolean preferences and passes changes on. A setter goes
 * through Allow(), which writes only a real change, so repeating a choice raises no event. The
 * advertising choice also goes to the telemetry sink and to a user property, both at the moment of
 * change and, if it was a refusal, again in TryInit().
 */
#include "online/rules/telemetry/PolicyOption.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"

namespace game {

namespace {

bool IsAllowed(const char* preference) { return PlayerPrefsUtil::readBoolPref(preference, true); }

// False if the preference had this value already.
bool Allow(const char* preference, bool allowed) {
    if (IsAllowed(preference) == allowed) return false;
    PlayerPrefsUtil::writeBoolPref(preference, allowed);
    PlayerPrefsUtil::Save();
    return true;
}

void TellSink(bool collects) {
    if (Telemetry::Sink()) Telemetry::Sink()->SetCollectionEnabled(collects);
    Telemetry::SetUserProperty("allow_personalized_ads", collects ? "YES" : "NO");
}

}   // namespace

void PolicyOption::TryInit() {
    // Only a refusal has to be repeated here; with consent the sink is left as it is.
    if (!IsTargetAdvertisements()) TellSink(false);
}

bool PolicyOption::IsDevAnalytics() { return IsAllowed(PrefKey_DevAnalytics); }
void PolicyOption::SetDevAnalytics(bool allowed) { Allow(PrefKey_DevAnalytics, allowed); }

bool PolicyOption::IsTargetAdvertisements() { return IsAllowed(PrefKey_Consent); }

void PolicyOption::SetTargetAdvertisements(bool allowed) {
    if (!Allow(PrefKey_Consent, allowed)) return;
    engine::LogInfo("{}", allowed ? "Opt Into of Ad collection" : "Opt out of Ad collection");
    SetDataCollection(allowed);
}

void PolicyOption::SetDataCollection(bool allowed) {
    TellSink(allowed);
    // OptOutOfDataCollection() and OptIntoDataCollection() come here without Allow(), so the
    // choice has to be stored here too.
    PlayerPrefsUtil::writeBoolPref(PrefKey_Consent, allowed);
    PlayerPrefsUtil::Save();
    OnConsentChanged.Raise();
}

bool PolicyOption::IsNotifications() { return IsAllowed(PrefKey_Notifications); }

void PolicyOption::SetNotifications(bool allowed) {
    if (Allow(PrefKey_Notifications, allowed)) OnNotificationsChanged.Raise(allowed);
}

bool PolicyOption::ViewPrivacyPolicy() {
    const std::string& site = Setting("web_site");
    // An empty setting ends the test before OpenUrl() is called.
    return !site.empty() && engine::OpenUrl(site + "/privacy-policy/");
}

}   // namespace game
