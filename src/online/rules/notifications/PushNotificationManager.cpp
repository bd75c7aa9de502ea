#include "online/rules/notifications/PushNotificationManager.h"

#include "core/Telemetry.h"
#include "engine/base/Clocks.h"
#include "online/rules/backend/BackendClient.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/telemetry/Analytics.h"

namespace game {

using namespace engine;

// A message brought the player back if it comes at most this long after the window got the focus.
constexpr double OPENING_SECONDS = 5;

void PushNotificationManager::Register() {
    if (!*messaging) return;
    if (!instance) instance = world().Persistent().Add("| PushNotificationManager |").Add<PushNotificationManager>();
    else if (!instance->deviceToken.empty()) instance->RegisterDevice();
}

Routine PushNotificationManager::ListenWhenReady() {
    co_await Until{Telemetry::IsReady};
    (*messaging)->OnToken.Connect(this, [this](const std::string& token) {
        LogInfo("A registration token for push notifications was received");
        deviceToken = token;
        if (BackendLogin::IsLoggedIn()) RegisterDevice();   // otherwise the next login does
    });
    (*messaging)->OnMessage.Connect(this, [this](const PushMessaging::Message& message) {
        OnMessageReceived(message);
    });
}

void PushNotificationManager::RegisterDevice() {
    BackendClient::Send(
        PushRegistrationRequest{.DeviceToken = deviceToken},
        {this, [](const EmptyResponse&) { LogInfo("Successfully registered the device for push notifications"); },
         [](const BackendError& error) { error.Log("Failed to register device for push notifications: "); }});
}

void PushNotificationManager::OnMessageReceived(const PushMessaging::Message& message) const {
    LogInfo("Received a new message from: {}", message.from);
    for (const auto& [key, value] : message.data) {
        LogInfo("Data element: {},{}", key, value);
        if (key == "analytics_id" && clocks().RealTime() - lastFocusTime < OPENING_SECONDS)
            Analytics::LogOpenedFromPushNotification(value);
    }
}

void PushNotificationManager::OnApplicationFocus(bool hasFocus) {
    if (hasFocus) lastFocusTime = clocks().RealTime();
}

}   // namespace game
