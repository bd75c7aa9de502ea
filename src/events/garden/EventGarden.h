#pragma once

#include "engine/scene/Component.h"

namespace engine {
class DataNode;
}

namespace game {

struct Terrain;

// The garden of an event is written like any other, and may have further lines: its parts (docs/events.md). Whoever
// has a toy for one event registers the line that puts it there.

// Where a part goes: into the garden, or onto what the line above it has made.
struct GardenSite {
    engine::SceneObject& object;
    const Terrain& terrain;
};
using GardenPart = void (*)(const GardenSite& site, const engine::DataNode& line);

struct RegisterGardenPart {
    RegisterGardenPart(std::string key, GardenPart read);
};

void ReadGardenParts(const GardenSite& site, const engine::DataNode& above);   // the lines below this one
void MakeTappable(engine::SceneObject& object);                                // around its figure

// Lines count currencies from 1, and code from 0. One that the event doesn't have is reported.
std::optional<size_t> CurrencyAt(const engine::DataNode& line, size_t word);
void PayTaps(engine::SceneObject& object, size_t currency);

// Hidden, as all gardens begin. Null for an event that has none.
engine::SceneObject* AddEventGarden(engine::SceneObject& world, std::string_view eventKey);

}   // namespace game
