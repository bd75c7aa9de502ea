#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Texture;
}

// The pages of effects are tables of exhibits.
namespace game::Gallery {

struct Exhibit {
    const char* name;
    void (*build)(engine::SceneObject& place);
};

// Places the exhibits in rows across the world, under one lamp. Each has a square of 2 by 2 around its origin, with its
// name below.
void AddShelf(engine::SceneObject& page, std::span<const Exhibit> exhibits, int columns);

// A figure of this size, seen a little from the side, whose middle is the origin of the object that is returned.
engine::SceneObject& AddToy(engine::SceneObject& place, std::string_view path = "model/foxTree", float size = 1.5f);
engine::SceneObject& AddBead(engine::SceneObject& place, float size = 0.3f);
// Calls `action` after the first of these waits, and again after each further one.
void Every(engine::SceneObject& owner, engine::Duration wait, std::function<void()> action);

// Stripes that repeat, for what scrolls.
const std::shared_ptr<const engine::Texture>& Stripes();

}   // namespace game::Gallery
