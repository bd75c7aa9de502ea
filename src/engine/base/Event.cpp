/*
 * Keeps the subscriptions of an event and walks them while it is raised. Disconnecting only marks
 * a slot; Sweep takes dead ones out when no round runs, because rounds go by index and places must
 * not shift under them.
 */
#include "engine/base/Event.h"

#include "engine/base/TakeOut.h"

namespace engine {

struct EventBase::State {
    std::vector<std::shared_ptr<Slot>> slots;
    int depth = 0;

    void Sweep() {
        TakeOut(slots, [](const auto& slot) { return !slot->IsLive(); });
    }
};

void EventBase::DisconnectAll() {
    if (!state) return;
    for (auto& slot : state->slots) slot->connected = false;
}

void EventBase::Disconnect(const Mortal* owner) {
    if (!state) return;
    for (auto& slot : state->slots) {
        if (slot->owned && slot->owner == owner) slot->connected = false;
    }
}

bool EventBase::HasListeners() const {
    return state && std::ranges::any_of(state->slots, [](auto& slot) { return slot->IsLive(); });
}

Connection EventBase::Add(std::unique_ptr<Slot> slot) {
    if (!state) state = std::make_shared<State>();
    // Sweeps before the vector would have to grow, so dead slots don't pile up in an event that is
    // never raised.
    if (state->depth == 0 && state->slots.size() == state->slots.capacity()) state->Sweep();
    return Connection(state->slots.emplace_back(std::move(slot)));
}

Connection EventBase::Add(std::unique_ptr<Slot> slot, const Mortal* owner) {
    slot->owned = true;
    slot->owner = owner;
    return Add(std::move(slot));
}

// A slot added during the round lands at or past `count`, so it waits for the next one.
EventBase::Round::Round(std::shared_ptr<State> raised) : state(std::move(raised)), count(state->slots.size()) {
    ++state->depth;
}

EventBase::Round::~Round() {
    slot.reset();
    if (--state->depth == 0) state->Sweep();
}

EventBase::Slot* EventBase::Round::Next() {
    while (at < count) {
        slot = state->slots[at++];
        if (slot->IsLive()) return slot.get();
    }
    return nullptr;
}

}   // namespace engine
