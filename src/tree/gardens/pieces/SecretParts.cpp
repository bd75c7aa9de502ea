#include "tree/gardens/pieces/SecretParts.h"

#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace game {

ParticleSystem& AddSparks(SceneObject& parent, std::string name, const Color& color, int count, float speed) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& sparks) {
        sparks.rate = 0;
        sparks.bursts = {{0, count}};
        sparks.source = ParticleStyle::Source::Shell;
        sparks.extent = Vector3(0.05f);
        sparks.speed = {speed * 0.4f, speed};
        sparks.lifetime = {0.5f, 1.4f};
        sparks.size = {speed * 0.05f, speed * 0.1f};
        sparks.drag = 0.85f;
        sparks.force = {0, -0.25f * speed, 0};
        sparks.color = {{0, WHITE}, {0.2f, color}, {1, color.WithAlpha(0)}};
        sparks.light = 1.2f;
        sparks.duration = 0.1f;
        sparks.loops = sparks.playsAtOnce = sparks.isInWorld = false;
    });
}

ParticleSystem& AddRising(SceneObject& parent, std::string name, const Color& color, float radius, bool glows) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& rising) {
        rising.rate = glows ? 90 : 14;
        rising.source = ParticleStyle::Source::Box;
        rising.extent = {radius, 0.02f, radius};
        rising.speed = {0.2f, 0.6f};
        rising.force = {0, glows ? 1.5f : 0.7f, 0};
        rising.lifetime = glows ? Throw(0.5f, 1) : Throw(1, 1.6f);
        rising.size = glows ? Throw(0.35f, 0.6f) : Throw(0.25f, 0.4f);
        rising.softness = 0.5f;
        rising.sizes = glows ? Curve{{0, 1}, {1, 0.2f}} : Curve{{0, 0.4f}, {1, 1.4f}};
        rising.color = {{0, color.WithAlpha(0)}, {0.15f, color}, {1, color.Times(0.7f).WithAlpha(0)}};
        rising.additive = glows ? 0.5f : 0;
        rising.playsAtOnce = rising.isInWorld = false;
    });
}

void AddTouchBox(SceneObject& object, Vector3 size) {
    object.Add<BoxCollider>([&](BoxCollider& box) {
        box.size = size;
        box.center = {0, size.y / 2, 0};
    });
}

}   // namespace game
