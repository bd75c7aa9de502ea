/*
 * Steers particle systems from outside. Circuits and paths rewrite the particles themselves, while
 * the other components start or stop a system or change its settings. A circuit particle carries
 * its state in `course`: xyz is its direction, and w the age at which it next decides whether to
 * turn. The quick start waits for a system to come into view, then runs it faster for a moment.
 */
#include "gallery/effects/ParticleControls.h"

#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/text/TextRenderer.h"

using namespace engine;

namespace game {

void ParticleControl::OnCreate() {
    if (!ps) ps = Get<ParticleSystem>();
}

// -- Circuits. Each particle has a direction, and an age at which it may turn next.

Vector3 CircuitBoardTraceParticles::ChooseCircuitDirection(const Vector3& currentPosition) const {
    // S is one over the square root of two, which gives the diagonals length 1, so particles are
    // as fast on them as on the straight directions.
    constexpr float S = 0.70710678f;
    constexpr Vector3 DIRECTIONS[] = {{1, 0, 0}, {-1, 0, 0}, {0, 1, 0},  {0, -1, 0},
                                      {S, S, 0}, {-S, S, 0}, {S, -S, 0}, {-S, -S, 0}};
    Vector3 outwards = DirectionOf(currentPosition);
    // A particle exactly in the middle has no outward direction, so a random one takes its place.
    if (outwards == Vector3(0)) outwards = DirectionOf(RandomInDisc());
    Vector3 best = DIRECTIONS[0];
    float bestScore = std::numeric_limits<float>::lowest();
    for (const Vector3& direction : DIRECTIONS) {
        // Chance adds up to 0.25 either way to the bias. With a bias of 1 and a particle straight
        // to the right, right scores 0.75 to 1.25 and up at most 0.25, so up cannot win. A bias of
        // 0 leaves the choice to chance.
        float score = float(engine::random().Range(-0.25, 0.25)) + glm::dot(outwards, direction) * outwardBias;
        if (score > bestScore) best = direction, bestScore = score;
    }
    return best;
}

void CircuitBoardTraceParticles::InitializeParticle(Particle& particle) const {
    particle.position = RandomInDisc() * spawnRadius;
    // The random first age keeps particles that were born together from turning in step.
    particle.course = {ChooseCircuitDirection(particle.position), engine::random().Range(0.05, turnInterval)};
}

void CircuitBoardTraceParticles::OnAfterFrame() {
    if (!ps) return;
    for (Particle& particle : ps->Particles()) {
        // A course of zero marks a new particle. A course that has been set cannot be zero,
        // because its direction has length 1.
        if (particle.course == Vector4(0)) InitializeParticle(particle);
        if (particle.course.w <= particle.age) {
            bool turns = engine::random().Chance(turnChance);
            // The next decision moves on even if the particle keeps its direction: at age 1.2 with
            // an interval of 0.5, it comes at 1.7.
            particle.course = {turns ? ChooseCircuitDirection(particle.position) : Vector3(particle.course),
                               particle.age + turnInterval};
        }
        if (lockTo2DPlane) particle.position.z = 0;
        float pace = speed + float(engine::random().Range(-speedVariation, speedVariation));
        particle.velocity = Vector3(particle.course) * pace;
        particle.rotation = glm::degrees(std::atan2(particle.velocity.y, particle.velocity.x));
    }
}

// -- Paths

void Particle_Path::UpdateParticleList() {
    if (!ps || !endPoint) return;
    ps->lifetime = float(path.PointCount());
    Vector3 end = endPoint->WorldPosition();
    for (Particle& particle : ps->Particles()) {
        // The distance follows the remaining life and shrinks to 0: with a lifetime of 10 and
        // speed 2, it falls from 20.
        float distance = (particle.lifetime - particle.age) * speed;
        particle.position = end - path.PointAt(distance);
        if (ahead != 0) particle.position += path.DirectionAt(distance) * ahead;
    }
    Vector3 angles = targetRot;
    for (const Ref<SceneObject>& turned : rotations) {
        // The turns of the listed objects are taken off the wanted angles: 90 less 30 and 20
        // leaves 40.
        if (turned) angles -= EulerAngles(turned->Rotation());
    }
    object().SetRotation(Euler(angles));
}

// -- Starts and changes

void ParticleRankUpText::setText(std::string_view text) const {
    if (txt) txt->SetText(text);
}

void ParticleZoomIn::OnFrame() {
    if (ps) ps->lead = 10;
}

void Quickstart_PS::OnStart() {
    if (ps) initialSimSpeed = ps->timeScale;
}

static bool ShowsMiddleOf(const SceneObject& object, const Camera& camera) {
    // Comparing with w instead of dividing by it also rejects points behind a perspective camera,
    // where w is negative. With w = 4, an x of 3 is in view and an x of 5 is not.
    Vector4 middle = camera.Projection() * camera.View() * Vector4(object.WorldPosition(), 1);
    return camera.Sees(object) && std::max(std::abs(middle.x), std::abs(middle.y)) <= middle.w;
}

// Particles are drawn wherever a camera looks, so the middle of their system tells whether the player sees them.
void Quickstart_PS::OnFrame() {
    auto shows = [this](const Camera* camera) { return ShowsMiddleOf(ps->object(), *camera); };
    bool isSeen = ps && ps->WasSeen() && std::ranges::any_of(Camera::InOrder(), shows);
    // Stores the new answer and tests the old one, so the quick start runs only when the system
    // comes into view, not on each frame in which it is seen.
    if (!std::exchange(wasSeen, isSeen) && isSeen) QuickstartParticleSystem();
}

void Quickstart_PS::QuickstartParticleSystem() {
    if (ps) ps->timeScale = 2;
    CallLater(*this, 0.4_s, [this] { RestoreDefaultSpeed(); });
}

void Quickstart_PS::RestoreDefaultSpeed() {
    if (ps) ps->timeScale = initialSimSpeed;
}

void BeyondEventPhase::OnEnable() {
    if (ps) ps->Play();
}

void BeyondEventPhase::OnDisable() {
    if (ps) ps->Stop();
}

void StarVfx::OnStart() {
    if (outerDust) outerDust->Play();
}

void StarVfx::OnBGTap() {
    // Taps count even without glowDust. The first starts the glow, the second recolours it, and
    // later ones only raise the counter.
    ++tapCounter;
    if (!glowDust) return;
    if (tapCounter == 1) {
        glowDust->Play();
        glowDust->startColor = glowColor;
        glowDust->outwards = -1;
        glowDust->around = glm::degrees(1.f);
    } else if (tapCounter == 2) {
        glowDust->startColor = Color{0, 0, 1, 1};
    }
}

}   // namespace game
