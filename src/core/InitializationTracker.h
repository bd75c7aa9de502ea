#pragma once

#include "engine/base/Event.h"

namespace Quill::Util {

// An object that its owner sets up, and later cleans up, by an InitializationTracker.
class IInit {
public:
    virtual ~IInit() = default;
    virtual void Init() = 0;
    virtual void Cleanup() = 0;
};

// Remembers what an owner set up and what it listens to, and undoes all of it in one call.
class InitializationTracker {
public:
    void InitObject(IInit* object);   // the object must be Mortal, since it may go before the tracker does

    template <class... Args, class Listener>
    void AddTrackedListener(engine::Event<Args...>& event, Listener listener) {
        TrackListener(event.Connect(std::move(listener)));
    }
    void TrackListener(engine::Connection connection) { tracked.push_back({nullptr, std::move(connection)}); }

    // Cleans up in the order in which things were set up. Objects that are set up meanwhile wait for the next call.
    void CleanupAll();

    // --- For tests and tools

    void CleanupObject(IInit* object);

private:
    struct Tracked {
        engine::Ref<IInit> object;
        engine::ScopedConnection connection;
    };
    std::vector<Tracked> tracked;
};

}   // namespace Quill::Util
