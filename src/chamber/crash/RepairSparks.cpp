/*
 * Builds particle systems from a style and gives them a shared fade and clock. The beams of the
 * nanobots and the bursts at the nodes both come from here.
 */
#include "chamber/crash/RepairSparks.h"

using namespace engine;

namespace game {

// The style is copied first, and the fade and clock are set on top of it.
ParticleSystem& CreateParticles(SceneObject& parent, std::string name, const ParticleStyle& style) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& system) {
        static_cast<ParticleStyle&>(system) = style;
        Color own = style.startColor.At(0), full = style.loops ? own.WithAlpha(1) : own;
        // A particle fades in over the first 12% of its life and out over the rest. Looping
        // systems peak at full opacity, others at the alpha of their own start colour.
        system.color = {{0, own.WithAlpha(0)}, {0.12f, full}, {1, own.WithAlpha(0)}};
        system.usesRealTime = true;
    });
}

// With a rate of 0, the 20 particles at time 0 are the whole burst. They live 0.8 s, so the object
// is no longer needed when it is destroyed after 2 s.
void EmitNodeParticles(SceneObject& chamber, const Vector3& place) {
    SceneObject& burst = CreateParticles(chamber, "Node reconfiguration",
                                         {.rate = 0,
                                          .bursts = {{0, 20}},
                                          .source = ParticleStyle::Source::Shell,
                                          .extent = Vector3(0.4f),
                                          .speed = 1.5f,
                                          .lifetime = 0.8f,
                                          .size = 0.08f,
                                          .startColor = Color{0.6f, 0.9f, 1, 0.65f},
                                          .most = 120,
                                          .softness = 0.2f,
                                          .light = 4,   // they are seen from far away
                                          .loops = false})
                             .object();
    // `place` is in world space, while the burst is a child of the chamber.
    burst.SetWorldPosition(place);
    burst.Destroy(2_s);
}

}   // namespace game
