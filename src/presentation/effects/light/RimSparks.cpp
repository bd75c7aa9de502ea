/*
 * Describes sparks whose speed and size grow with the rim, while their lifetime doesn't.
 */
#include "presentation/effects/light/RimSparks.h"

using namespace engine;

namespace game {

ParticleStyle RimSparks(const Color& color, float radius) {
    ParticleStyle style;
    style.rate = 0;
    style.source = ParticleStyle::Source::Circle;
    style.extent.x = radius;
    style.lifetime = {1.2f, 2.8f};
    // A radius of 10 gives speeds from 3 to 22.
    style.speed = {0.3f * radius, 2.2f * radius};
    style.drag = 0.8f;
    style.size = {0.06f * radius, 0.18f * radius};
    style.startColor = {{0, color}, {1, WHITE}};
    style.color = {{0, WHITE.WithAlpha(0)}, {0.1f, WHITE}, {1, WHITE.WithAlpha(0)}};
    return style;
}

}   // namespace game
