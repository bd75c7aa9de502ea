#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

// Events by name, for parts of the code that share nothing but these names. One component of this class stands in the
// scene.
class CustomEvents : public engine::Component {
public:
    // Null, with an error in the log, when no loaded scene has such a component.
    static CustomEvents* instance();

    // Without such a component in the scene, nothing listens and nothing is raised. The listener ends with its owner,
    // or when the connection is given to StopListening.
    static engine::Connection StartListening(const std::string& eventName, const engine::Mortal* owner,
                                             std::function<void()> listener);
    static void StopListening(engine::Connection& listener) { listener.Disconnect(); }
    static void TriggerEvent(const std::string& eventName);

private:
    static inline engine::Ref<CustomEvents> customEventsManager;
    std::unordered_map<std::string, engine::Event<>> eventDictionary;
};

}   // namespace game
