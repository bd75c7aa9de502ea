#pragma once

#include "engine/render/Particles.h"

namespace game {

// Sparks that drift away from a round rim of this radius. No sparks appear until a rate is set.
engine::ParticleStyle RimSparks(const engine::Color& color, float radius);

}   // namespace game
