#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Scene.h"

namespace engine {

// An event that also tells late listeners, at once, if it has happened before. When the scene goes in which the event
// was raised, the event is forgotten.
template <class... Args>
class StickyEvent {
public:
    Connection Connect(const Mortal* owner, typename Event<Args...>::Listener listener) {
        if (HasHappened()) std::apply(listener, *happened);
        return event.Connect(owner, std::move(listener));
    }

    void Raise(Args... args) {
        scene = world().Active();
        happened.emplace(args...);
        event.Raise(args...);
    }
    bool HasHappened() const { return scene && happened; }

private:
    Event<Args...> event;
    Ref<Scene> scene;
    std::optional<std::tuple<Args...>> happened;
};

}   // namespace engine
