/*
 * Moves particles and trails on and turns them into shapes for the draw queue. OnFrame leads to
 * Advance, which ages, moves and removes the living and then lets Emit add new ones from Make;
 * Draw has Shapes build their look anew from that state. A trail records its object's way in
 * OnAfterFrame and joins the points into a line in Draw. Make, Move and Draw must agree, through
 * isInWorld, on the space that positions are in.
 */
#include "engine/render/Particles.h"

#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawQueue.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {

static float Factor(const Curve& curve, float time) { return curve.Keys().empty() ? 1 : curve.At(time); }

// -- Birth

float Throw::Next(Random& random, float run) const { return float(random.Range(least, most)) * Factor(overRun, run); }

// Equal slices of a sphere's height have equal areas, so an even z spreads the directions evenly.
// At z = 0.6, the circle around has a radius of 0.8.
static Vector3 Direction(Random& random) {
    float z = float(random.Range(-1.0, 1.0)), around = float(random.Range(0.0, 2 * std::numbers::pi));
    float flat = std::sqrt(1 - z * z);
    return {flat * std::cos(around), flat * std::sin(around), z};
}

Particle ParticleSystem::Make() {
    float run = RunFraction();
    // The lifetime stays above zero because Shapes divides by it.
    Particle particle{.color = startColor.At(float(random.Value())),
                      .size = size.Next(random, run),
                      .rotation = rotation.Next(random, run),
                      .spin = spin.Next(random, run),
                      .lifetime = std::max(lifetime.Next(random, run), 1e-3f),
                      .seed = uint32_t(random.Next())};
    Vector3 away = Direction(random);
    Vector3 flat = glm::length(Vector2(away)) > 0 ? Vector3(glm::normalize(Vector2(away)), 0) : Vector3(1, 0, 0);
    auto share = float(random.Value());
    switch (source) {
        case Source::Point: break;
        // The cube root fills the ball evenly: a share of 0.125 lies at half the radius, within
        // which is an eighth of the volume.
        case Source::Ball: particle.position = away * extent.x * std::cbrt(share); break;
        case Source::Shell: particle.position = away * extent.x; break;
        // An area grows with the square, so a square root is enough here: a share of 0.25 lies at
        // half the radius.
        case Source::Disc: particle.position = flat * extent.x * std::sqrt(share), away = flat; break;
        case Source::Circle: particle.position = flat * extent.x, away = flat; break;
        case Source::Ring:
            particle.position = flat * extent.x + Direction(random) * extent.y * share, away = flat;
            break;
        case Source::Box:
            particle.position =
                Vector3(random.Range(-1.0, 1.0), random.Range(-1.0, 1.0), random.Range(-1.0, 1.0)) * extent;
            away = {0, 1, 0};
            break;
        case Source::Cone: {
            // A cone opens upwards.
            Vector3 side{flat.x, 0, flat.y};
            // `out` sets both place and lean, so the paths fan out towards the rim: with a half
            // angle of 45 degrees, a share of 0.25 makes it 0.5, and the particle leans by about
            // 27 degrees.
            float out = std::sqrt(share);
            particle.position = side * extent.x * out;
            away = glm::normalize(Vector3(0, 1, 0) + side * std::tan(glm::radians(extent.y)) * out);
            break;
        }
    }
    particle.position += away * lead;
    particle.velocity = away * speed.Next(random, run);
    if (isInWorld) {
        // Done once, at birth, so that the object doesn't carry the particle along later. The 0
        // keeps the object's position out of the velocity. Draw then passes a scale of 1, so the
        // size isn't scaled twice.
        const Matrix& place = object().WorldMatrix();
        particle.position = Vector3(place * Vector4(particle.position, 1));
        particle.velocity = Vector3(place * Vector4(particle.velocity, 0));
        particle.size *= glm::length(Vector3(place[0]));
    }
    return particle;
}

void ParticleSystem::Emit(int count) {
    // What goes beyond `most` is dropped, not made up for later.
    for (int i = 0; i < count && int(particles.size()) < most; ++i) particles.push_back(Make());
}

// -- Life

void ParticleSystem::Move(Particle& particle, float seconds) const {
    particle.velocity += force * seconds;
    // The exponential makes drag independent of the step: a drag of 1 leaves about 37% after a
    // second, in one step or in sixty.
    particle.velocity *= std::exp(-drag * seconds);
    // A copy, so that wander and the speed outwards shift the particle in this step but don't
    // build up in its velocity.
    Vector3 velocity = particle.velocity;
    if (wander > 0) {
        float where = float(particle.seed % 4096) + particle.age * 0.3f;
        Vector3 at = particle.position / std::max(wanderScale, 1e-3f);
        auto drift = [&](float a, float b) { return PerlinNoise(a + where, b) * 2 - 1; };
        velocity += Vector3(drift(at.x, 0.5f), drift(at.y, 7.5f), drift(at.z, 15.5f)) * wander;
    }
    if (outwards != 0 || around != 0) {
        Vector3 middle = isInWorld ? object().WorldPosition() : Vector3(0);
        Vector3 from = particle.position - middle;
        if (glm::length(from) > 1e-6f) velocity += glm::normalize(from) * outwards;
        // The particle is turned about the middle, not pushed sideways, so that it stays on its circle however long the
        // step is.
        float angle = glm::radians(around) * seconds;
        // Adds the turned offset less the old one: for (1, 0) and 90 degrees that is (0, 1) - (1,
        // 0), which leads to (0, 1).
        particle.position +=
            Vector3(-from.y, from.x, 0) * std::sin(angle) + Vector3(from.x, from.y, 0) * (std::cos(angle) - 1);
    }
    particle.position += velocity * seconds;
    particle.rotation += particle.spin * seconds;
}

void ParticleSystem::Advance(float seconds) {
    // The living go first, so that the dead make room under `most` and newborns start at age 0.
    // After a Stop, the living still run their course.
    for (Particle& particle : particles) {
        particle.age += seconds;
        Move(particle, seconds);
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (!isPlaying) return;

    float before = time;
    time += seconds;
    for (const Burst& burst : bursts) {
        if (burst.time >= before && burst.time < time) Emit(burst.count);
    }
    // The fraction is carried over: at 10 a second and steps of 0.016 seconds, the seventh step
    // reaches 1.12, so one is born and 0.12 stays.
    waiting += std::max(rate * Factor(rates, RunFraction()), 0.f) * seconds;
    auto due = int(waiting);
    waiting -= float(due);
    Emit(due);
    if (time < duration) return;
    time = loops ? std::fmod(time, std::max(duration, 1e-3f)) : 0;
    isPlaying = loops;
}

void ParticleSystem::Play() {
    // Only a new run starts from 0; a paused one goes on where it was.
    if (!isPlaying) time = waiting = 0;
    isPlaying = true;
    isPaused = false;
}

void ParticleSystem::Stop(bool andClear) {
    isPlaying = false;
    if (andClear) Clear();
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (playsAtOnce) Play();
}

void ParticleSystem::OnFrame() {
    if (!isPaused) Advance(float(usesRealTime ? clocks().RealDeltaTime() : clocks().DeltaTime()) * timeScale);
}

// -- Look

void ParticleSystem::Draw(DrawQueue& queue, const Camera& camera) {
    if (isOnCanvas) return;
    glm::quat turn = camera.object().WorldRotation();
    queue.Add(Shapes(isInWorld ? Matrix(1) : object().WorldMatrix(), turn * Vector3(1, 0, 0), turn * Vector3(0, 1, 0),
                     tint, &camera));
}

std::span<const Shape> ParticleSystem::Shapes(const Matrix& place, const Vector3& right, const Vector3& up,
                                              const Color& allTint, const Camera* camera) {
    bool isLimited = camera && viewSizes.y > 0;
    Vector3 eye = isLimited ? camera->object().WorldPosition() : Vector3(0), forward = glm::cross(right, up);
    float halfView = isLimited ? std::tan(glm::radians(camera->fieldOfView) / 2) : 0;
    float scale = glm::length(Vector3(place[0]));
    // The returned span looks into this list, so the next call for this system overwrites it.
    shapes.clear();
    for (const Particle& particle : particles) {
        float life = particle.age / particle.lifetime;
        float length = particle.size * Factor(sizes, life) * scale * 0.5f;
        Vector3 origin(place * Vector4(particle.position, 1));
        if (isLimited) {
            // Half the picture's height at this distance: about 5.77 at 10 away with a field of
            // view of 60 degrees. As `length` is half a size, limits in whole heights fit it
            // directly. What is behind the camera is left out.
            float view = glm::dot(origin - eye, forward) * halfView;
            if (view <= 0) continue;
            length = std::clamp(length, viewSizes.x * view, viewSizes.y * view);
        }
        float angle = glm::radians(particle.rotation), longer = 1;
        if (stretch > 0) {
            // The direction of flight replaces the rotation. A speed of 4 across the view and a
            // stretch of 0.5 make the shape 3 times as long.
            Vector2 way{glm::dot(particle.velocity, right), glm::dot(particle.velocity, up)};
            angle = std::atan2(way.y, way.x);
            longer += glm::length(way) * stretch;
        }
        Color shade = particle.color * color.At(life) * allTint;
        Shape shape{.origin = origin,
                    .right = (right * std::cos(angle) + up * std::sin(angle)) * longer,
                    .up = up * std::cos(angle) - right * std::sin(angle),
                    .rect = Rect::Around({0, 0}, Vector2(length * 2)),
                    .color = shade,
                    .light = light,
                    .additive = additive};
        if (sprite) {
            shape.color = shape.bottom = shade * sprite->color;
            shape.uv = sprite->uv;
            shape.texture = sprite->texture ? sprite->texture->Id() : 0;
            shape.layer = uint8_t(sprite->page);
        } else {
            // A small bright middle, and light around it that reaches as far as its size.
            float core = length * (1 - softness);
            // With a length of 1 and a softness of 0.8, the disc has a radius of 0.2 and the glow
            // adds 0.8.
            shape.rect = Rect::Around({0, 0}, Vector2(core * 2));
            shape.radius = core;
            shape.glow = shade;
            shape.glowWidth = length * softness;
        }
        shapes.push_back(shape);
    }
    return shapes;
}

void ParticleSystem::CopyLookTo(SceneObject& copy) const {
    copy.Add<ParticleSystem>([&](ParticleSystem& system) {
        CopyRendererTo(system);
        // The cast assigns only the style: living particles, the generator and the time of the run
        // stay behind.
        static_cast<ParticleStyle&>(system) = *this;
        system.isOnCanvas = isOnCanvas;
    });
}

// -- Trails

void TrailRenderer::OnAfterFrame() {
    double now = clocks().Time();
    std::erase_if(points, [&](const Point& point) { return now - point.time > lifetime; });
    Vector3 place = object().WorldPosition();
    if (isEmitting && (points.empty() || glm::distance(points.back().position, place) >= leastStep))
        points.push_back({place, now});
}

void TrailRenderer::Draw(DrawQueue& queue, const Camera&) {
    if (points.empty()) return;
    line.clear();
    auto add = [&](const Vector3& position, double time) {
        float age = std::min(float(clocks().Time() - time) / std::max(lifetime, 1e-3f), 1.f);
        line.push_back({position, width * widths.At(age), color.At(age)});
    };
    for (const Point& point : points) add(point.position, point.time);
    // The last point can lag behind the object by almost leastStep, so the line is drawn on to the
    // object itself. Without emitting, the trail stays where it was left.
    if (isEmitting && object().WorldPosition() != points.back().position)
        add(object().WorldPosition(), clocks().Time());
    shapes.clear();
    AddLine(shapes, line, look);
    queue.Add(shapes);
}

void TrailRenderer::CopyLookTo(SceneObject& copy) const {
    copy.Add<TrailRenderer>([&](TrailRenderer& trail) {
        CopyRendererTo(trail);
        static_cast<TrailStyle&>(trail) = *this;
    });
}

}   // namespace engine
