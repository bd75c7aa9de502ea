#pragma once

#include "core/Telemetry.h"

namespace game {

// The player's three choices about privacy. Each is a preference, and allowed until the player says otherwise.
class PolicyOption {
public:
    static constexpr const char* PrefKey_DevAnalytics = Telemetry::ANALYTICS_ALLOWED;
    static constexpr const char* PrefKey_Consent = "kGDPR";   // absent until the player was asked
    static constexpr const char* PrefKey_Notifications = "notifications";

    static void TryInit();   // tells the sink of a refusal from an earlier run

    static bool IsDevAnalytics();
    static void SetDevAnalytics(bool allowed);

    static bool IsTargetAdvertisements();
    static void SetTargetAdvertisements(bool allowed);
    inline static engine::Event<> OnConsentChanged;

    static bool IsNotifications();
    static void SetNotifications(bool allowed);
    inline static engine::Event<bool> OnNotificationsChanged;

    static bool ViewPrivacyPolicy();   // false without the setting "web_site", or if nothing opens the page

    // --- For tests and tools

    static void OptOutOfDataCollection() { SetDataCollection(false); }

    // --- Called by nobody today

    static void OptIntoDataCollection() { SetDataCollection(true); }

private:
    static void SetDataCollection(bool allowed);
};

}   // namespace game
