#pragma once

#include "engine/base/Color.h"

namespace engine {
class ParticleSystem;
class SceneObject;
}   // namespace engine

// Parts of the hidden objects.
namespace game {

// Adds sparks that burst in all directions each time the system is played.
engine::ParticleSystem& AddSparks(engine::SceneObject& parent, std::string name, const engine::Color& color, int count,
                                  float speed);
// Adds flames, or with a grey colour smoke, that rise from a disc of this radius while the system plays.
engine::ParticleSystem& AddRising(engine::SceneObject& parent, std::string name, const engine::Color& color,
                                  float radius, bool glows);
// Gives an object a box, standing on the object's place, that takes the pointers.
void AddTouchBox(engine::SceneObject& object, engine::Vector3 size);

}   // namespace game
