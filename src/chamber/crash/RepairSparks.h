#pragma once

#include "engine/render/Particles.h"

// The sparks of the chamber's repair.
namespace game {

engine::ParticleSystem& CreateParticles(engine::SceneObject& parent, std::string name,
                                        const engine::ParticleStyle& style);

// Emits a few sparks for a node that comes back.
void EmitNodeParticles(engine::SceneObject& chamber, const engine::Vector3& place);

}   // namespace game
