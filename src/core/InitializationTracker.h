#pragma once

#include "engine/base/Event.h"

namespace Quill::Util {

// Something that is set up, and later undone, by whoever tracks it.
class IInit {
public:
    virtual ~IInit() = default;
    virtual void Init() = 0;
    virtual void Cleanup() = 0;
};

// Remembers what an owner set up and what it listens to, and undoes all of it in one call.
class InitializationTracker {
public:
    void InitObject(IInit* object);   // it must be Mortal: it may go before its tracker does

    template <class... Args, class Listener>
    void AddTrackedListener(engine::Event<Args...>& event, Listener listener) {
        TrackListener(event.Connect(std::move(listener)));
    }

    // In the order in which things were set up. What is set up meanwhile waits for the next time.
    void CleanupAll();

    // --- For tests and tools

    void CleanupObject(IInit* object);
    void TrackListener(engine::Connection connection) { tracked.push_back({nullptr, std::move(connection)}); }

private:
    struct Tracked {
        engine::Ref<IInit> object;
        engine::ScopedConnection connection;
    };
    std::vector<Tracked> tracked;
};

}   // namespace Quill::Util
