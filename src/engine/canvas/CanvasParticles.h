#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/render/Particles.h"

namespace engine {

// Shows the particle system of its object on the canvas, among the other graphics: clipped, faded and covered as they
// are. The graphic's colour tints the particles. While there are no particles, the canvas isn't drawn anew for them.
class CanvasParticles final : public Graphic {
public:
    void OnCreate() override;
    void OnAfterFrame() override;
    void Draw(Painter& painter) override;

private:
    Ref<ParticleSystem> system;
    bool hadParticles = false;
};

// A child with particles around the middle of `parent`. The style is in the canvas's units. The particles move with
// their rectangle, and also while the game stands still.
ParticleSystem& AddCanvasParticles(SceneObject& parent, std::string name, const ParticleStyle& style);

}   // namespace engine
