#pragma once

#include "core/GameScene.h"
#include "core/SimulationOrigin.h"

namespace engine {
class Mortal;
class SceneObject;
struct Sprite;
}   // namespace engine

namespace game {

class Counters;
class Hud;
class ItemInfo;
class Simulation;
class UIManager;
struct ItemDefinition;
struct SaveFile;

// A room is a feature with the hooks by which it joins the game. Each hook is optional, and they are named in this
// order:
//
//     const RegisterRoom room("level", {.simulations = {SimulationOrigin::MainSimulation},
//                                       .addToHud = [](Hud& hud) { AddLevelHud(*hud.left); }});
//
// The list in scenes/Rooms.cpp says in which order the rooms have their turn.
struct Room {
    std::vector<SimulationOrigin> simulations;   // where the hooks are called; empty for all

    // -- The program, whatever `simulations` says

    // The preferences are read; there is no window and no scene yet. `run` owns listeners that last until the end.
    void (*open)(const engine::Mortal& run) = nullptr;
    void (*close)() = nullptr;   // called once all scenes are gone

    // -- Items, whatever `simulations` says: facts that only this room knows. It gives no answer for items of other
    // rooms.

    void (*addEventItems)(const std::string& event) = nullptr;   // registers the items of an event's tree
    const engine::Sprite* (*eventIcon)(const ItemDefinition& item) = nullptr;
    // A save was loaded, perhaps one of an older version: here its items are brought up to date.
    void (*migrate)(const SaveFile& save) = nullptr;
    void (*count)(Counters& counters) = nullptr;                                // adds the numbers for upgrades
    std::optional<std::string> (*effectText)(const ItemInfo& item) = nullptr;   // the item's effect in words
    std::optional<double> (*factor)(const ItemInfo& item) = nullptr;            // the factor of the item's effect
    bool (*holdsBack)(const ItemInfo& item) = nullptr;   // true while the item can't be had yet, whatever else it needs

    // -- Rules: these also run where there is no screen

    // Items, bank and saved values are loaded. The first `store` follows at once, before `start`.
    void (*load)(SaveFile& save) = nullptr;
    void (*store)(SaveFile& save) = nullptr;
    // The save is loaded and the economy runs. Listeners that `simulation` owns end with it.
    void (*start)(Simulation& simulation) = nullptr;
    // The economy has made a step: a fixed one, or a longer one for a player without frames.
    void (*step)(double seconds) = nullptr;
    void (*everySecond)() = nullptr;    // of game time, and at most once a step
    void (*beforeReboot)() = nullptr;   // called while the items are still those of the old world
    void (*afterReboot)() = nullptr;    // called when the items are new, and about to be saved
    void (*end)() = nullptr;            // called while the items are still there

    // -- Shows

    // A scene gets its UI, with or without a simulation.
    void (*addToScreen)(UIManager& screen) = nullptr;
    // These are called after `start` of all rooms:
    void (*addToScene)(engine::SceneObject& world) = nullptr;   // gets the object of the controller
    void (*addToHud)(Hud& hud) = nullptr;                       // called before the HUD is set up
    void (*firstFrame)() = nullptr;                             // called once the first view is chosen
    void (*treeIsBuilt)() = nullptr;   // called once the tree is built, before or after the first frame
    void (*addToSettings)(engine::SceneObject& list) = nullptr;   // called whenever the player opens the settings
};

// Keeps a room in the game while it lives. One stands at file scope in the room's folder.
class RegisterRoom {
public:
    // If the name is taken or missing in the list, the program doesn't start.
    RegisterRoom(std::string_view name, Room room);
    explicit RegisterRoom(Room room);   // for tests: a room without a name comes after all others
    ~RegisterRoom();
    RegisterRoom(const RegisterRoom&) = delete;

private:
    friend class Rooms;
    void Enter();

    Room room;
    size_t place;
};

// All rooms, for the code that calls their hooks.
class Rooms {
public:
    static void Open();
    static void Close();   // the last room first; does nothing unless they are open

    // Calls one hook of each room of the running simulation.
    template <class Hook, class... Args>
    static void Call(Hook Room::* hook, Args&&... args) {
        for (const RegisterRoom* entry : All()) {
            if (entry->room.*hook && IsPresent(entry->room)) (entry->room.*hook)(args...);
        }
    }

    // Calls one hook of all rooms, whichever simulation runs.
    template <class Hook, class... Args>
    static void CallAll(Hook Room::* hook, Args&&... args) {
        for (const RegisterRoom* entry : All()) {
            if (entry->room.*hook) (entry->room.*hook)(args...);
        }
    }
    // Asks all rooms one after the other, until one has an answer.
    template <class Answer, class Item>
    static Answer Ask(Answer (*Room::*hook)(const Item&), const std::type_identity_t<Item>& item) {
        for (const RegisterRoom* entry : All()) {
            if (!(entry->room.*hook)) continue;
            if (Answer answer = (entry->room.*hook)(item)) return answer;
        }
        return {};
    }

private:
    friend class RegisterRoom;
    static std::span<const std::string_view> Order();   // each program has its list: scenes/Rooms.cpp
    static std::vector<const RegisterRoom*>& All();
    static bool IsPresent(const Room& room);
};

}   // namespace game
