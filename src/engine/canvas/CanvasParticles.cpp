/*
 * Shows a particle system as a graphic on a canvas. Each frame it asks for a new painting as long
 * as there are particles, and Draw turns them into flat shapes.
 */
#include "engine/canvas/CanvasParticles.h"

#include "engine/motion/Turns.h"

namespace engine {

void CanvasParticles::OnCreate() {
    takesPointer = false;
    system = Get<ParticleSystem>();
    if (system) system->isOnCanvas = true;
}

void CanvasParticles::OnAfterFrame() {
    bool hasParticles = system && system->IsActive() && !system->Particles().empty();
    // The exchange comes first so that it always happens. One more painting follows the last
    // particle, or its shape would stay.
    if (std::exchange(hadParticles, hasParticles) || hasParticles) MarkChanged();
}

void CanvasParticles::Draw(Painter& painter) {
    if (!system || !system->IsActive()) return;
    // Particles that live in the world are brought back into the space of this rectangle.
    Matrix place = system->isInWorld ? glm::inverse(object().WorldMatrix()) : Matrix(1);
    for (Shape shape : system->Shapes(place, X_AXIS, Y_AXIS, GetColor())) {
        shape.origin.z = 0;
        painter.Add(shape);
    }
}

ParticleSystem& AddCanvasParticles(SceneObject& parent, std::string name, const ParticleStyle& style) {
    SceneObject& object = AddRect(parent, std::move(name)).object();
    ParticleSystem& system = object.Add<ParticleSystem>([&](ParticleSystem& added) {
        static_cast<ParticleStyle&>(added) = style;
        added.isInWorld = false;
        added.usesRealTime = true;
        added.Seed(random().Next());
    });
    // Added after the system, because OnCreate looks for it.
    object.Add<CanvasParticles>();
    return system;
}

}   // namespace engine
