/*
 * Builds the scenery of the valley: the volcano, the host that dances, the moon and the burning
 * asteroid. The first two are registered as templates and made by name, while the others are added
 * by direct calls. Models are fitted to a size in units, and smoke, fire and confetti start from
 * one common fountain that each of them then adjusts. The cosmetic components receive references
 * to the objects that they work on, so those objects must be made along with them.
 */
#include "dinosaurs/ValleyPieces.h"

#include "core/NewLife.h"
#include "engine/canvas/Pointers.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "social/cosmetics/Cosmetics.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

constexpr Color FLAME = Color::Hex(0xffc860), EMBER = Color::Hex(0xff5500);

// The model must have a Figure on its root, as that is what gets scaled.
SceneObject& AddSized(SceneObject& parent, const char* path, float size) {
    SceneObject& figure = FindModel(path).Make(parent);
    figure.Get<Figure>()->FitInto(size);
    return figure;
}

// Adds sparks that are thrown up and fall back. Lengths are those of the world.
ParticleSystem& AddFountain(SceneObject& parent, const char* name, float height, float speed) {
    SceneObject& fountain = parent.AddChild(name);
    fountain.SetPosition({0, height, 0});
    // Sets what the fountains share; rate, force, lifetime and colours are left to the caller. The
    // slowest sparks have 0.4 of the given speed, so 0.22 gives 0.088 to 0.22. They live in the
    // space of the fountain and move along with it.
    return fountain.Add<ParticleSystem>([=](ParticleSystem& sparks) {
        sparks.source = ParticleStyle::Source::Ball;
        sparks.extent = Vector3(0.03f);
        sparks.speed = {speed * 0.4f, speed};
        sparks.isInWorld = false;
    });
}

SceneObject& AddVolcano(SceneObject& parent) {
    SceneObject& volcano = parent.AddChild("volcano");
    AddSized(volcano, "model/dino/d_volcano_tree", 1);

    ParticleSystem& smoke = AddFountain(volcano, "smoke", 0.52f, 0.015f);
    smoke.rate = 4;
    // The force points up and a little to the side, so the smoke keeps rising and drifts instead
    // of falling back.
    smoke.force = {0.004f, 0.014f, 0};
    smoke.lifetime = {5, 7};
    smoke.size = {0.2f, 0.3f};
    // A puff grows as it ages: one of size 0.3 goes from 0.12 to 0.42.
    smoke.sizes = {{0, 0.4f}, {1, 1.4f}};
    // Without additive blending the grey covers what lies behind it instead of brightening it.
    smoke.additive = 0;
    smoke.color = {{0, CLEAR}, {0.15f, Color::Hex(0x8a8078, 0.5f)}, {1, Color::Hex(0x9aa0a0, 0)}};

    ShowWhile(smoke.object(), [] { return !newLifeInProgress; });   // a new animal may fly behind the smoke
    ParticleSystem& fire = AddFountain(volcano, "fire", 0.56f, 0.22f);
    fire.rate = 90;
    fire.force = {0, -0.1f, 0};
    fire.lifetime = {1, 2};
    fire.size = {0.02f, 0.06f};
    fire.color = {{0, FLAME}, {0.5f, EMBER}, {1, EMBER.WithAlpha(0)}};
    // The cosmetic gets the fire and not the smoke, which has its own condition above.
    volcano.Add<CosmeticVolcano>().stuff = {fire.object()};
    return volcano;
}

// The one archosaur that is always there. It dances when the player taps it.
class DancingArchy final : public Component, public PointerClickHandler {
public:
    void OnPointerClick(PointerEvent& event) override {
        // A drag that is let go over the host is no tap.
        if (event.isDragging) return;
        Dance();
        Achievement::Mark("achievement_king_beast");
        AudioController& audio = AudioController::getSingleton();
        audio.PlaySfx("d_archosaur"_sound, 0.4f);
        // While the dance tune is playing, a further tap brings the dance and the cry but neither
        // restarts the tune nor throws more confetti. The check must come before the interlude
        // starts, or it would be true on the first tap.
        if (audio.CurrentBgmID() == "bgmManiaDance"_sound) return;
        audio.PlayBgmInterlude("bgmManiaDance"_sound);
        ThrowConfetti();
    }

private:
    void Dance() {
        // The sine runs through three periods and its absolute value makes six hops, each half a
        // second long and 0.2 high. The body turns twice meanwhile and ends as it began, on the
        // ground and facing the same way. Child 0 must be the body, which AddHost adds first; the
        // confetti becomes a later child.
        dancing = Drive(*this, 3_s, [&body = object().Child(0)](float t) {
            body.SetPosition(Y_AXIS * 0.2f * std::abs(std::sin(t * glm::radians(180.f) * 6)));
            body.SetRotation(Euler({0, 720 * InOutSine(t), 0}));
        });
    }

    void ThrowConfetti() {
        ParticleSystem& confetti = AddFountain(object(), "confetti", 0.9f, 1.2f);
        // Nothing flows by itself; the 120 pieces come in one burst from Emit.
        confetti.rate = 0;
        confetti.force = {0, -0.4f, 0};
        confetti.drag = 0.7f;
        confetti.lifetime = {2, 4};
        confetti.size = 0.05f;
        confetti.softness = confetti.additive = 0;
        confetti.startColor = {{0, Look::HIGHLIGHT}, {0.5f, Look::METABITS}, {1, Look::IDEAS}};
        confetti.Emit(120);
        // No piece lives longer than 4 seconds, so the fountain is empty when it is removed after
        // 5.
        CallLater(confetti, 5_s, [&confetti] { confetti.object().Destroy(); });
    }

    Tween dancing;
};

SceneObject& AddHost(SceneObject& parent) {
    SceneObject& host = parent.AddChild("host");
    SceneObject& body = host.AddChild("body");
    // The sphere sits on the host and not on the body, so the area for taps stays in place while
    // the body hops. Its radius of 0.5 fits the figures of size 1.
    host.Add<SphereCollider>([](SphereCollider& area) { area.radius = 0.5f; });
    host.Add<DancingArchy>();
    CosmeticArchie& skins = host.Add<CosmeticArchie>();
    // Both skins hang under the body, so the dance moves whichever is shown.
    skins.normalSkin = AddSized(body, "garden/host", 1);
    skins.hawaiiSkin = AddSized(body, "garden/host_on_the_beach", 1);
    return host;
}

const RegisterTemplate PIECES[] = {{"garden/valley/volcano", AddVolcano}, {"garden/valley/host", AddHost}};

}   // namespace

void AddNightOfTheValley(SceneObject& garden, SceneObject& sunshine) {
    SceneObject& night = garden.AddChild("night");
    Cosmetic_Meso_Night& cosmetic = night.Add<Cosmetic_Meso_Night>();
    cosmetic.godRay = sunshine;
    cosmetic.moon = AddSized(night, "story/moon", 5);
    cosmetic.moon->SetPosition({-22, 9, 30});
    // The moon starts hidden, so that it doesn't stand in the sky together with the sunshine.
    cosmetic.moon->SetActive(false);
}

SceneObject& AddAsteroid(SceneObject& parent, float size) {
    SceneObject& asteroid = parent.AddChild("asteroid");
    SceneObject& spinning = asteroid.AddChild("spinning");
    // Lowered by half its size, so that a model standing on its origin turns about its middle: a
    // size of 2 moves it down by 1.
    AddSized(spinning, "garden/asteroid", size).SetPosition({0, -size / 2, 0});
    // Both angles make one whole turn in a round, so the loop has no visible seam. Glow and tail
    // hang on the outer object and don't spin.
    Drive(spinning, 5_s, [&spinning](float t) { spinning.SetRotation(Euler({360 * t, 0, 360 * t})); }).Loops();

    SceneObject& glow = asteroid.AddChild("glow");
    // Place and range grow with the stone: size 2 puts the light at (-1, -0.4, -2.8) with a range
    // of 24.
    glow.SetPosition(Vector3(-0.5f, -0.2f, -1.4f) * size);
    glow.Add<PointLight>([=](PointLight& light) {
        light.color = Color::Hex(0xff9440);
        light.intensity = 2.5f;
        light.range = size * 12;
    });
    asteroid.Add<ParticleSystem>([=](ParticleSystem& tail) {
        tail.rate = 320;
        tail.source = ParticleStyle::Source::Shell;
        tail.extent = Vector3(size * 0.42f);
        tail.speed = {0, size * 0.15f};
        // The steady push to one side draws the sparks out into a tail even if the stone itself
        // stands still. With 320 a second and up to 1.6 seconds of life, no more than about 512
        // are alive at once.
        tail.force = Vector3(1.3f, 1.4f, 1.2f) * size;
        tail.lifetime = {0.7f, 1.6f};
        tail.size = {size * 0.25f, size * 0.7f};
        tail.sizes = {{0, 1}, {1, 0.3f}};
        tail.color = {
            {0, FLAME.WithAlpha(0)}, {0.15f, FLAME.WithAlpha(0.4f)}, {0.5f, EMBER.WithAlpha(0.35f)}, {1, CLEAR}};
    });
    return asteroid;
}

}   // namespace game
