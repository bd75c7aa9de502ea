#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace game {

// A platform's service for messages from the backend to a device. Linux has none.
struct PushMessaging {
    struct Message {
        std::string from;
        std::vector<std::pair<std::string, std::string>> data;
    };
    engine::Event<const std::string&> OnToken;   // the address of this device
    engine::Event<const Message&> OnMessage;
};

// Tells the backend where its messages reach the player, and analytics when one of them has brought the player back.
class PushNotificationManager final : public engine::Component {
public:
    inline static engine::Lasting<std::shared_ptr<PushMessaging>> messaging;   // without a service nothing happens

    static void Register();   // to be called after each login

    void OnStart() override { StartRoutine(ListenWhenReady()); }
    void OnApplicationFocus(bool hasFocus) override;

private:
    engine::Routine ListenWhenReady();
    void RegisterDevice();
    void OnMessageReceived(const PushMessaging::Message& message) const;

    inline static engine::Ref<PushNotificationManager> instance;
    std::string deviceToken;   // the last one that the service gave
    double lastFocusTime = 0;
};

}   // namespace game
