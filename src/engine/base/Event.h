#pragma once

#include "engine/base/Ref.h"

namespace engine {

// One subscription to an event. Copies stand for the same subscription, and may be kept after the event or the listener
// has gone.
class Connection {
public:
    // A listener.
    struct Slot {
        virtual ~Slot() = default;
        bool IsLive() const { return connected && (!owned || owner); }

        bool connected = true;
        bool owned = false;
        Ref<const Mortal> owner;
    };

    Connection() = default;
    explicit Connection(std::weak_ptr<Slot> slot) : slot(std::move(slot)) {}

    bool IsConnected() const {
        auto held = slot.lock();
        return held && held->connected;
    }
    void Disconnect() {
        if (auto held = slot.lock()) held->connected = false;
        slot.reset();
    }

private:
    std::weak_ptr<Slot> slot;
};

// A connection that ends with this object. Assigning a new one ends the old.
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

// The part of an event that doesn't depend on its arguments. It is no template, so that it is compiled only once and
// not for each of hundreds of kinds of events.
class EventBase {
public:
    EventBase() = default;
    EventBase(const EventBase&) = delete;
    ~EventBase() { DisconnectAll(); }

    void DisconnectAll();
    void Disconnect(const Mortal* owner);   // ends every subscription of this owner
    bool HasListeners() const;

protected:
    using Slot = Connection::Slot;
    struct State;

    Connection Add(std::unique_ptr<Slot> slot);
    Connection Add(std::unique_ptr<Slot> slot, const Mortal* owner);   // ends with its owner

    // Visits the listeners that the event has when the round begins.
    class Round {
    public:
        explicit Round(std::shared_ptr<State> state);
        ~Round();
        Slot* Next();   // null after the last listener

    private:
        std::shared_ptr<State> state;
        std::shared_ptr<Slot> slot;
        size_t at = 0, count;
    };

    std::shared_ptr<State> state;   // none until somebody listens
};

// Calls its listeners in the order in which they subscribed. While it is raised, listeners may come and go: a listener
// that was removed is not called any more, and a new one is called from the next time on. The event itself may die,
// too.
template <class... Args>
class Event : public EventBase {
public:
    using Listener = std::function<void(Args...)>;

    // The subscription ends with its owner.
    Connection Connect(const Mortal* owner, Listener listener) { return Add(SlotFor(std::move(listener)), owner); }
    // A subscription without an owner ends when it is disconnected. Keep it in a ScopedConnection, unless it may last
    // as long as the event.
    Connection Connect(Listener listener) { return Add(SlotFor(std::move(listener))); }

    void Raise(Args... args) const {
        if (!state) return;
        Round round(state);
        while (Slot* slot = round.Next()) static_cast<OwnSlot*>(slot)->listener(args...);
    }

private:
    struct OwnSlot : Slot {
        explicit OwnSlot(Listener listener) : listener(std::move(listener)) {}
        Listener listener;
    };
    static std::unique_ptr<Slot> SlotFor(Listener listener) {
        return std::unique_ptr<Slot>(new OwnSlot(std::move(listener)));
    }
};

}   // namespace engine
