#include "story/crash/CrashSemblance.h"

#include <numbers>

#include "automation/bodies/BotArms.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/motion/Rotators.h"
#include "simulations/chamber/ChamberFleet.h"
#include "simulations/chamber/GameViewMapRoom.h"
#include "simulations/semblance/RuzizudedAvatar.h"
#include "simulations/semblance/RuzizudedCore.h"
#include "simulations/semblance/RuzizudedPhaseMorph.h"
#include "tree/cinema/BallTalk.h"

using namespace engine;

namespace game {

// -- The semblance

// The shards are cut now, and not in the frame of the explosion.
CrashSemblance::CrashSemblance(GameViewMapRoom& room, std::shared_ptr<Material> white)
    : chamber(room),
      white(std::move(white)),
      ruzizudedTint(*room.ruzizuded->ball->ball),
      fractured(room.crashRuzizuded.MakeHidden(*room.ruzizudedPhaseRotator)) {
    for (SpriteRenderer* glow : room.ruzizuded->object().GetAllInChildren<SpriteRenderer>(Inactive::Include))
        if (glow->object().name.starts_with("glow"))
            ruzizudedGlows.push_back({glow, glow->GetColor(), glow->object().Scale()});
    std::ranges::stable_sort(ruzizudedGlows, {},
                             [](const Glow& glow) { return glow.renderer->Size().x * glow.scale.x; });
    for (Collider* collider : fractured->GetAllInChildren<Collider>(Inactive::Include)) collider->SetEnabled(false);
}

CrashSemblance::~CrashSemblance() {
    if (!chamber || world().IsTearingDown()) return;
    for (const Glow& glow : ruzizudedGlows) {
        glow.renderer->SetColor(glow.color);
        glow.renderer->SetEnabled(true);
        glow.renderer->object().SetScale(glow.scale);
    }
    if (fractured) fractured->Destroy();
    chamber->ruzizuded->ball->object().SetActive(true);
    LetSpin(true);
}

// The semblance beats once in two seconds, then evenly faster up to ten times in three seconds, and stays at that.
void CrashSemblance::SetRuzizudedCharge(float elapsed, float duration) {
    constexpr float SLOWEST = 0.5f, FASTEST = 1 / 0.3f;
    ruzizudedTint.Apply(white);
    float rising = std::clamp(elapsed, 0.f, duration), over = std::max(elapsed - duration, 0.f);
    float beats = SLOWEST * rising + (FASTEST - SLOWEST) / 2 * rising * rising / duration + FASTEST * over;
    float light = 0.5f + 0.5f * std::cos(2 * std::numbers::pi_v<float> * beats);
    for (const Glow& glow : ruzizudedGlows) {
        Color grey = WHITE.Times(std::max({glow.color.r, glow.color.g, glow.color.b})).WithAlpha(glow.color.a);
        glow.renderer->SetColor(glow.renderer->object().name == "glow (2)" ? glow.color.Times(light) : grey);
    }
}

void CrashSemblance::ShowWireframeRuzizuded() {
    if (!ruzizudedWireframe) ruzizudedWireframe.emplace(*chamber->ruzizuded->body);
}

void CrashSemblance::LetSpin(bool spins) const { chamber->ruzizudedPhaseRotator->Get<SpinObject>()->SetEnabled(spins); }

void CrashSemblance::ShowFracturedRuzizuded() {
    chamber->ruzizuded->ball->object().SetActive(false);
    LetSpin(false);
    chamber->ruzizudedPhaseRotator->SetRotation({1, 0, 0, 0});
    fractured->SetActive(true);
    fracturedMorph = RuzizudedPhaseMorph::FindOrCreate(*fractured, SingularityPhase::Default);
    RepairRuzizuded(0, 0);
}

// The cores come back green, and turn white.
void CrashSemblance::ReviveCores(float progress) const {
    float alive = Smooth(progress);
    for (RuzizudedCore* core : fractured->GetAllInChildren<RuzizudedCore>(Inactive::Include)) {
        core->object().SetScale(alive);
        core->wireRot->Get<Figure>()->SetTint({alive, 1, alive, 1});
    }
}

void CrashSemblance::RepairRuzizuded(float progress, float coreProgress) {
    constexpr Color ASHES = Color::Hex(0x5a5560);
    if (!fractured) return;
    float whole = Smooth(progress);
    ReviveCores(coreProgress);
    if (fracturedMorph) {
        fracturedMorph->ResetProgress(whole);
        fracturedMorph->SetProgress(whole);
        fracturedMorph->SetTapColor(ASHES, 1 - whole);
    }
    if (whole > 0 && !ruzizudedGlows.empty())
        ruzizudedGlows[0].renderer->object().SetScale(ruzizudedGlows[0].scale * whole);
    if (progress < 1) return;
    fractured->SetActive(false);
    std::exchange(fractured, nullptr)->Destroy();
    chamber->ShowRepairedRuzizuded();
    chamber->ruzizuded->object().SetActive(true);   // for its glows
    LetSpin(true);
}

void CrashSemblance::HideRuzizudedGlows() {
    for (const Glow& glow : ruzizudedGlows) glow.renderer->SetEnabled(false);
}

void CrashSemblance::ResetRecoveryGlows() {
    for (const Glow& glow : ruzizudedGlows) glow.renderer->object().SetScale(0);
}

void CrashSemblance::GrowUpgradeGlows(float progress) {
    for (size_t i = 1; i < ruzizudedGlows.size(); ++i)
        ruzizudedGlows[i].renderer->object().SetScale(ruzizudedGlows[i].scale * Smooth(progress));
}

// -- The nanobots

static ParticleSystem& CreateParticles(SceneObject& parent, std::string name, const ParticleStyle& style) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& system) {
        static_cast<ParticleStyle&>(system) = style;
        system.color = {{0, WHITE.WithAlpha(0)}, {0.12f, WHITE}, {1, WHITE.WithAlpha(0)}};
        system.usesRealTime = true;
    });
}

void EmitNodeParticles(SceneObject& chamber, const Vector3& place) {
    SceneObject& burst = CreateParticles(chamber, "Node reconfiguration",
                                         {.rate = 0,
                                          .bursts = {{0, 20}},
                                          .source = ParticleStyle::Source::Shell,
                                          .extent = Vector3(0.4f),
                                          .speed = 3,
                                          .lifetime = 0.8f,
                                          .size = 0.3f,
                                          .startColor = Color{0.6f, 0.9f, 1, 0.65f},
                                          .loops = false,
                                          .isInWorld = false})
                             .object();
    burst.SetWorldPosition(place);
    burst.Destroy(2_s);
}

static Quaternion EyeCorrection(const SceneObject& bot) {
    const SceneObject *eye = bot.FindDescendant("eye"), *body = bot.FindDescendant("body");
    Vector3 way = eye && body ? eye->WorldPosition() - body->WorldPosition() : Vector3(0);
    if (glm::length(way) < 1e-5f) return {1, 0, 0, 0};
    return glm::inverse(LookRotation(glm::inverse(bot.WorldRotation()) * glm::normalize(way)));
}

NanobotRescue::NanobotRescue(GameViewMapRoom& room, float orbitSpeed, float arrivalDuration, float departureDuration)
    : chamber(room),
      middle(room.ruzizudedHolder->WorldPosition()),
      arrivalDegrees(orbitSpeed * arrivalDuration),
      departureDegrees(orbitSpeed * departureDuration) {
    room.fleet->nullNodeTransform->SetActive(false);
    room.fleet->object().SetActive(true);
    for (const ChamberFleet::NanobotPath& path : room.fleet->nanobotPaths) {
        ParticleSystem& cone = CreateParticles(room.object(), "Repair cone",
                                               {.rate = 100,
                                                .source = ParticleStyle::Source::Cone,
                                                .extent = {0.12f, 5, 0},
                                                .speed = 11,
                                                .lifetime = 1.2f,
                                                .size = 0.32f,
                                                .startColor = Color{0.35f, 1, 0.9f, 0.85f},
                                                .most = 240,
                                                .playsAtOnce = false});
        if (auto* arms = path.nanobot->GetInChildren<BotArms>()) arms->PlayClawAnimation();
        bots.push_back({path.nanobot, FutureBreachPose(*path.nanobot), EyeCorrection(*path.nanobot), cone});
    }
    FlyBotsIn(0);
}

NanobotRescue::~NanobotRescue() {
    if (!chamber || world().IsTearingDown()) return;
    for (const Bot& bot : bots) {
        bot.rest.Restore();
        bot.repair->object().Destroy();
    }
    chamber->fleet->object().SetActive(false);
    chamber->fleet->nullNodeTransform->SetActive(true);
}

Vector3 NanobotRescue::OrbitPoint(int index, float angle) const {
    float around = glm::radians(float(index) * 360 / float(std::max<size_t>(bots.size(), 1)) + angle);
    return middle + Vector3(12 * std::cos(around), 2.5f * std::sin(2 * around + float(index)), 12 * std::sin(around));
}

// The bots join the ring and leave it at the speed with which it turns.
Vector3 NanobotRescue::ArrivalPoint(int index, float progress) const {
    float left = 1 - progress;
    return OrbitPoint(index, -left * arrivalDegrees - left * left * left * (360 - arrivalDegrees)) -
           Y_AXIS * (1 - Smooth(progress)) * float(55 + 4 * index);
}

Vector3 NanobotRescue::DeparturePoint(int index, float progress, float startDegrees) const {
    float square = progress * progress;
    return OrbitPoint(index,
                      startDegrees + departureDegrees * progress + (300 - departureDegrees) * square * progress) +
           Y_AXIS * square * float(70 + 4 * index);
}

// With an `upright` of 0 the bot looks where it flies, with 1 at the semblance.
void NanobotRescue::PlaceBot(const Bot& bot, const Vector3& position, const Vector3& direction, float upright) const {
    bot.object->SetWorldPosition(position);
    if (glm::length(direction) < 1e-4f) return;
    bot.object->SetWorldRotation(glm::slerp(LookRotation(direction), LookRotation(middle - position), upright) *
                                 bot.eyeCorrection);
}

void NanobotRescue::FlyBotsIn(float progress) {
    progress = std::clamp(progress, 0.f, 1.f);
    for (int i = 0; i < std::ssize(bots); ++i) {
        Vector3 place = ArrivalPoint(i, progress);
        PlaceBot(bots[i], place, place - ArrivalPoint(i, progress - 0.001f), Smooth((progress - 0.55f) / 0.45f));
    }
}

void NanobotRescue::OrbitBots(float degrees) {
    for (int i = 0; i < std::ssize(bots); ++i) {
        const Bot& bot = bots[i];
        Vector3 place = OrbitPoint(i, degrees);
        PlaceBot(bot, place, middle - place, 1);
        bot.repair->object().SetWorldPosition(glm::mix(place, middle, 0.06f));
        bot.repair->object().SetWorldRotation(LookRotation(middle - place) *
                                              AboutAxis(X_AXIS, 90));   // a cone opens upwards
        if (!bot.repair->IsPlaying()) bot.repair->Play();
    }
}

void NanobotRescue::FlyBotsOut(float progress, float startDegrees) {
    for (int i = 0; i < std::ssize(bots); ++i) {
        bots[i].repair->Stop();
        Vector3 place = DeparturePoint(i, progress, startDegrees);
        PlaceBot(bots[i], place, DeparturePoint(i, progress + 0.001f, startDegrees) - place,
                 1 - Smooth(progress / 0.45f));
    }
}

}   // namespace game
