#pragma once

#include "engine/base/Random.h"
#include "engine/motion/Curve.h"
#include "engine/render/Renderer.h"

namespace engine {

struct Particle {
    Vector3 position{0, 0, 0}, velocity{0, 0, 0};
    Color color;                    // multiplied with the colour over its life
    float size = 0.1f;              // multiplied with the size over its life
    float rotation = 0, spin = 0;   // in degrees, and in degrees a second
    float age = 0, lifetime = 1;    // in seconds
    uint32_t seed = 0;              // different for each particle, and never changes
    Vector4 course{0, 0, 0, 0};     // for a component that steers the particle, to remember its way
};

// A value between two ends, thrown anew for each particle.
struct Throw {
    float least = 0, most = 0;
    Curve overRun;   // multiplies the value, from the start of a run at 0 to its end at 1; none is 1

    Throw(float value) : least(value), most(value) {}
    Throw(float least, float most) : least(least), most(most) {}
    float Next(Random& random, float run = 0) const;
};

// How particles are born, live and look.
struct ParticleStyle {
    enum class Source { Point, Ball, Shell, Disc, Circle, Box, Cone, Ring };
    struct Burst {
        float time;   // seconds after the start
        int count;
    };

    // -- Birth

    float rate = 10;   // particles a second
    Curve rates;       // multiplies the rate, from the start of a run at 0 to its end at 1; none is 1
    std::vector<Burst> bursts;
    Source source = Source::Point;
    // Measures of the source: its radius (x), or half the box. A cone has half its angle in y, a ring the radius of its
    // tube.
    Vector3 extent{1, 1, 1};
    float lead = 0;    // how far from the source a particle already is at its birth
    Throw speed = 1;   // away from the source, or up its cone
    Throw lifetime = 2, size = 0.1f, rotation = 0, spin = 0;
    Gradient startColor;   // each particle begins with a colour from anywhere in this gradient
    int most = 1000;       // the most particles alive at once

    // -- Life

    Vector3 force{0, 0, 0};              // added to the velocity each second
    float drag = 0;                      // the part of the velocity that is lost in a second
    float outwards = 0, around = 0;      // speed away from the middle, and degrees a second around its z axis
    float wander = 0, wanderScale = 1;   // speed of drifting about, and how far apart drifts differ
    Gradient color;                      // over its life
    Curve sizes;                         // the size over a particle's life; none is 1

    // -- Look

    const Sprite* sprite = nullptr;   // without one, a soft light
    float softness = 0.8f;            // how soft the light's edge is: 0 makes a disc
    float stretch = 0;                // how much longer a particle is for each unit of speed
    float additive = 1, light = 1;
    Color tint;                // multiplied with the colour of all particles
    Vector2 viewSizes{0, 0};   // the least and the largest size of a particle, in heights of the picture; 0: no limit

    // -- Time

    float duration = 5;   // seconds that one run lasts
    bool loops = true, playsAtOnce = true;
    bool isInWorld = true;   // particles stay behind when the object moves
    bool usesRealTime = false;
    float timeScale = 1;
};

// Many small things that are born, drift and fade: sparks, dust, bubbles, snow. They are shapes, so ten thousand cost
// one call to the graphics card.
class ParticleSystem final : public Renderer, public ParticleStyle {
public:
    void Play();
    void Stop(bool andClear = false);   // no more particles are born
    void Pause() { isPaused = true; }
    void Clear() { particles.clear(); }
    void Emit(int count);
    void Advance(float seconds);   // moves the particles on by so much time
    void Seed(uint64_t seed) { random.Seed(seed); }
    bool IsPlaying() const { return isPlaying && !isPaused; }
    bool IsAlive() const { return isPlaying || !particles.empty(); }

    // All living particles, to read and to change. They are in the world's space, or in the object's if they move with
    // it.
    std::vector<Particle>& Particles() { return particles; }

    // If true, a canvas shows the particles instead of the cameras: see CanvasParticles.
    bool isOnCanvas = false;
    // The particles as they look now. `place` leads from their space to the one in which `right` and `up` are meant.
    std::span<const Shape> Shapes(const Matrix& place, const Vector3& right, const Vector3& up,
                                  const Color& allTint = WHITE, const Camera* camera = nullptr);

    void OnEnable() override;
    void OnFrame() override;
    void Draw(DrawQueue& queue, const Camera& camera) override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    float RunFraction() const { return std::min(time / std::max(duration, 1e-3f), 1.f); }
    Particle Make();
    void Move(Particle& particle, float seconds) const;

    std::vector<Particle> particles;
    std::vector<Shape> shapes;
    Random random;
    float time = 0, waiting = 0;   // seconds since the start; the part of the next particle that is due
    bool isPlaying = false, isPaused = false;
};

struct TrailStyle {
    float lifetime = 1;   // seconds that each point of the trail lasts
    float width = 0.1f;
    float leastStep = 0.05f;                                  // how far the object moves before there is another point
    Gradient color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};   // from the object to the end of the trail
    Curve widths = {{0, 1, -1, -1}, {1, 0, -1, -1}};
    LineLook look;
};

// A line that follows its object and fades.
class TrailRenderer final : public Renderer, public TrailStyle {
public:
    bool isEmitting = true;

    void Clear() { points.clear(); }

    void OnAfterFrame() override;
    void Draw(DrawQueue& queue, const Camera& camera) override;
    void CopyLookTo(SceneObject& copy) const override;

private:
    struct Point {
        Vector3 position;
        double time;
    };
    std::vector<Point> points;   // the youngest last
    std::vector<LinePoint> line;
    std::vector<Shape> shapes;
};

}   // namespace engine
