#pragma once

#include "core/Cry.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleSystem;
}

namespace game {

// Golden sparks that keep rising from something about one unit large, so that the eye finds it.
engine::ParticleSystem& AddGlitter(engine::SceneObject& parent);
// A burst of golden sparks from an object that is about to go. The sparks stay behind, and are as large as the object.
void Explode(const engine::SceneObject& thing);

// Where the main camera shows a place of the world.
engine::Vector2 OnScreen(const engine::Vector3& place);

// A second after a prize was paid, it flies from its place to the banks. `boostMulti` is 2 for a rare one.
namespace EffectPostBoost {
void Init(const Cry& moneyCouldWin, engine::Vector3 spawnPosition, int boostMulti);
// With `linebreaks`, each currency stands on a line of its own.
std::string Text(const Cry& moneyCouldWin, int boostMulti, bool linebreaks = false);
}   // namespace EffectPostBoost

}   // namespace game
