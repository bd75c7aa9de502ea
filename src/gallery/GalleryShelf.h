#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Texture;
}

// Helps the pages of effects, which are tables of exhibits.
namespace game::Gallery {

struct Exhibit {
    const char* name;
    void (*build)(engine::SceneObject& place);
};

// Places the exhibits in rows across the world, under one lamp. Each has a square of 2 by 2 around its origin, with its
// name below.
void AddShelf(engine::SceneObject& page, std::span<const Exhibit> exhibits, int columns);

// Adds a figure of this size, seen a little from the side. Its middle is the origin of the returned object.
engine::SceneObject& AddToy(engine::SceneObject& place, std::string_view path = "model/foxTree", float size = 1.5f);
engine::SceneObject& AddBead(engine::SceneObject& place, float size = 0.3f);
// Calls `action` after this wait, and again after each further one.
void Every(engine::SceneObject& owner, engine::Duration wait, std::function<void()> action);

// A texture of stripes that repeat, for effects that scroll.
const std::shared_ptr<const engine::Texture>& Stripes();

}   // namespace game::Gallery
