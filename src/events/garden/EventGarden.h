#pragma once

#include "engine/scene/Component.h"

namespace engine {
class DataNode;
}

namespace game {

struct Terrain;

// The garden of an event is written like any other, and may have further lines, its parts (docs/events.md). A toy that
// only one event has registers a line of its own.

// Where a part is put: into the garden, or onto what the line above it has made.
struct GardenSite {
    engine::SceneObject& object;
    const Terrain& terrain;
};
using GardenPart = void (*)(const GardenSite& site, const engine::DataNode& line);

struct RegisterGardenPart {
    RegisterGardenPart(std::string key, GardenPart read);
};

void ReadGardenParts(const GardenSite& site, const engine::DataNode& above);   // reads the lines below this one
void MakeTappable(engine::SceneObject& object);                                // adds a collider around its figure

// The currency that a word of this line names. Lines count from 1, and the result from 0. A currency that the event
// doesn't have is reported, and gives none.
std::optional<size_t> CurrencyAt(const engine::DataNode& line, size_t word);
void PayTaps(engine::SceneObject& object, size_t currency);

// The garden is hidden at first, like all gardens. Null for an event without one.
engine::SceneObject* AddEventGarden(engine::SceneObject& world, std::string_view eventKey);

}   // namespace game
