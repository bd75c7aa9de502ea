#pragma once

#include "engine/base/Ref.h"
#include "engine/base/TakeOut.h"

namespace engine {

// One subscription to an event. Copies stand for the same one; it outlives both sides without harm.
class Connection {
public:
    Connection() = default;
    bool IsConnected() const {
        auto held = slot.lock();
        return held && held->connected;
    }
    void Disconnect() {
        if (auto held = slot.lock()) held->connected = false;
        slot.reset();
    }

protected:
    template <class... Args>
    friend class Event;

    struct SlotBase {
        bool connected = true;
        bool owned = false;
        Ref<const Mortal> owner;
        bool IsLive() const { return connected && (!owned || owner); }
    };
    explicit Connection(std::weak_ptr<SlotBase> slot) : slot(std::move(slot)) {}

    std::weak_ptr<SlotBase> slot;
};

// A connection that ends with whoever holds it. Assigning a new one ends the old.
class ScopedConnection {
public:
    ScopedConnection() = default;
    ScopedConnection(Connection connection) : connection(std::move(connection)) {}
    ScopedConnection(ScopedConnection&& other) noexcept : connection(std::exchange(other.connection, {})) {}
    ScopedConnection& operator=(ScopedConnection&& other) noexcept {
        if (this != &other) {
            connection.Disconnect();
            connection = std::exchange(other.connection, {});
        }
        return *this;
    }
    ~ScopedConnection() { connection.Disconnect(); }

    bool IsConnected() const { return connection.IsConnected(); }
    void Disconnect() { connection.Disconnect(); }

private:
    Connection connection;
};

// Calls its listeners in the order in which they subscribed. While it is raised, listeners may come and go: one that
// was removed is not called any more, one that was added waits for the next time. The event itself may die, too.
template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    ~Event() { DisconnectAll(); }

    // The subscription ends with its owner.
    Connection Connect(const Mortal* owner, Listener listener) {
        auto slot = std::make_shared<Slot>();
        slot->owned = true;
        slot->owner = owner;
        return Add(std::move(slot), std::move(listener));
    }
    // This one ends when it is disconnected; keep it in a ScopedConnection unless it may last as long as the event.
    Connection Connect(Listener listener) { return Add(std::make_shared<Slot>(), std::move(listener)); }

    void DisconnectAll() {
        if (!state) return;
        for (auto& slot : state->slots) slot->connected = false;
    }
    // Ends every subscription of this owner.
    void Disconnect(const Mortal* owner) {
        if (!state) return;
        for (auto& slot : state->slots) {
            if (slot->owned && slot->owner == owner) slot->connected = false;
        }
    }

    void Raise(Args... args) const {
        if (!state) return;
        std::shared_ptr<State> held = state;
        struct Depth {
            State& state;
            explicit Depth(State& state) : state(state) { ++state.depth; }
            ~Depth() {
                if (--state.depth == 0) state.Sweep();
            }
        } depth(*held);
        for (size_t i = 0, count = held->slots.size(); i < count; ++i) {
            if (!held->slots[i]->IsLive()) continue;
            std::shared_ptr<Slot> slot = held->slots[i];
            slot->listener(args...);
        }
    }

    bool HasListeners() const {
        return state &&
               std::any_of(state->slots.begin(), state->slots.end(), [](auto& slot) { return slot->IsLive(); });
    }

private:
    struct Slot : Connection::SlotBase {
        Listener listener;
    };
    struct State {
        std::vector<std::shared_ptr<Slot>> slots;
        int depth = 0;
        void Sweep() {
            TakeOut(slots, [](const auto& slot) { return !slot->IsLive(); });
        }
    };

    Connection Add(std::shared_ptr<Slot> slot, Listener listener) {
        slot->listener = std::move(listener);
        if (!state) state = std::make_shared<State>();
        if (state->depth == 0 && state->slots.size() == state->slots.capacity()) state->Sweep();
        state->slots.push_back(slot);
        return Connection(std::weak_ptr<Connection::SlotBase>(slot));
    }

    std::shared_ptr<State> state;   // none until somebody listens
};

}   // namespace engine
