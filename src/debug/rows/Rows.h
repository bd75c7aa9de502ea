#pragma once

#include "core/DebugAnswer.h"
#include "core/DebugRows.h"
#include "debug/rules/Cheats.h"

// What the tables of this folder share. Each file has one page of the menu.
namespace game::DebugTables {

using Rows = DebugGroup::Rows;
using Row = DebugRow;

constexpr SimulationOrigin MAIN = SimulationOrigin::MainSimulation, DINOSAURS = SimulationOrigin::Dinosaurs,
                           BEYOND = SimulationOrigin::Beyond, EVENT = SimulationOrigin::Event;

// A button that sets items behind the game's back.
inline Row Cheat(std::string label, Row::Action action) {
    return Row::Button(std::move(label), [action] {
        action();
        Cheats::NoteItemsChanged();
    });
}

inline Row Logging(std::string label, Row::Action action) {
    return Row::Button(std::move(label), [action] {
        action();
        *DebugAnswer::last = {engine::LogLevel::Info, "It is in the log"};
    });
}

// An action on the component of this type in the scene, hidden or not. Without one, it says that there is no `what`.
template <class Part, class Act>
Row::Action With(const char* what, Act act) {
    return [=] {
        Part* part = engine::FindLoaded<Part>(engine::Inactive::Include);
        part ? void(std::invoke(act, *part)) : DebugAnswer::Miss(what);
    };
}

// Shows the rows in this simulation only.
inline Rows Only(SimulationOrigin simulation, Rows rows) {
    for (Row& row : rows) row.simulations = {simulation};
    return rows;
}

}   // namespace game::DebugTables
