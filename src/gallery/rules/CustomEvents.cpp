/*
 * Routes named events through one component, which is looked up among the loaded ones and
 * remembered in a static reference. Listening creates the entry for a name on demand, while
 * triggering only looks it up, so raising a name without listeners adds nothing to the dictionary.
 */
#include "gallery/rules/CustomEvents.h"

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace game {

CustomEvents* CustomEvents::instance() {
    if (!customEventsManager) customEventsManager = engine::FindLoaded<CustomEvents>();
    // A failed search isn't remembered, so the next call searches and logs again.
    if (!customEventsManager)
        engine::LogError("There needs to be one active Custom Event script on a GameObject in your scene.");
    return customEventsManager.Get();
}

engine::Connection CustomEvents::StartListening(const std::string& eventName, const engine::Mortal* owner,
                                                std::function<void()> listener) {
    CustomEvents* events = instance();
    if (!events) return {};
    return events->eventDictionary[eventName].Connect(owner, std::move(listener));
}

void CustomEvents::TriggerEvent(const std::string& eventName) {
    CustomEvents* events = instance();
    if (!events) return;
    auto found = events->eventDictionary.find(eventName);
    if (found != events->eventDictionary.end()) found->second.Raise();
}

}   // namespace game
