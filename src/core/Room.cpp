/*
 * Keeps the registered rooms sorted by their place in the list of rooms, so that walking the
 * vector calls hooks in that order. Opening creates the object that owns the listeners of the
 * program, and closing destroys it.
 */
#include "core/Room.h"

#include <ranges>

#include "engine/base/Ref.h"
#include "engine/base/Registrations.h"

namespace game {

namespace {

struct Program : engine::Mortal {};
std::optional<Program> program;

}   // namespace

// A room with a fault is reported but never entered, so its hooks are not called.
RegisterRoom::RegisterRoom(std::string_view name, Room room)
    : room(std::move(room)), place(size_t(std::ranges::find(Rooms::Order(), name) - Rooms::Order().begin())) {
    if (place == Rooms::Order().size()) {
        engine::RegistrationFaults().push_back(fmt::format("the room \"{}\" is not in the list of rooms", name));
    } else if (std::ranges::count(Rooms::All(), place, &RegisterRoom::place) > 0) {
        engine::NoteRegisteredTwice("room", name);
    } else {
        Enter();
    }
}

// The place just past the list sorts behind every named room.
RegisterRoom::RegisterRoom(Room room) : room(std::move(room)), place(Rooms::Order().size()) { Enter(); }

RegisterRoom::~RegisterRoom() { std::erase(Rooms::All(), this); }

void RegisterRoom::Enter() {
    auto& all = Rooms::All();
    // With upper_bound, rooms of equal place stay in order of registration.
    all.insert(std::ranges::upper_bound(all, place, {}, &RegisterRoom::place), this);
}

std::vector<const RegisterRoom*>& Rooms::All() {
    // Built on first use, because rooms at file scope register before main.
    static std::vector<const RegisterRoom*> all;
    return all;
}

bool Rooms::IsPresent(const Room& room) {
    return room.simulations.empty() || std::ranges::count(room.simulations, GameScene::Simulation()) > 0;
}

void Rooms::Open() {
    Close();
    program.emplace();
    CallAll(&Room::open, *program);
}

void Rooms::Close() {
    if (!program) return;
    for (const RegisterRoom* entry : All() | std::views::reverse) {
        if (entry->room.close) entry->room.close();
    }
    program.reset();
}

}   // namespace game
