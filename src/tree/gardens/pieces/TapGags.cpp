#include "tree/gardens/pieces/TapGags.h"

#include "engine/animation/Animator.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/AnimationTrigger.h"
#include "presentation/effects/motion/Shaker.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/photo/PhotoManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

// -- Fireworks

void FireworkGuy::OnCreate() {
    Animator& animator = *Get<Animator>();
    animator.On("StartSparks", this, [this](const std::string&) { StartSparks(); });
    animator.On("StartTrail", this, [this](const std::string&) { StartTrail(); });
    animator.On("LookAtRocket", this, [this](const std::string&) { LookAtRocket(); });
    animator.On("Explode", this, [this](const std::string&) { Explode(); });
    animator.On("LookAtGuy", this, [this](const std::string&) { LookAtGuy(); });
    animator.On("RestoreRocket", this, [this](const std::string&) { RestoreRocket(); });
    RestoreRocket();
}

// The first tap only brings the camera to the man with the rocket.
void FireworkGuy::OnPointerClick(PointerEvent& event) {
    bool wasWatched = std::exchange(watched, CameraHandlerTarget::lastTarget) == CameraHandlerTarget::lastTarget;
    if (!event.isDragging && wasWatched && !Get<Animator>()->IsIn("show")) Get<Animator>()->Play("show", 0);
}

void FireworkGuy::StartSparks() {
    if (PhotoManager::IsLoaded()) PhotoManager::instance->Unload();
    input = ui().HoldInput();
    hud = ui().HideHud();
    sparks->SetActive(true);
    AudioController::getSingleton().PlaySfx("firework"_sound);
}

void FireworkGuy::StartTrail() const {
    sparks->SetActive(false);
    trail->SetActive(true);
}

void FireworkGuy::LookAtRocket() const { rocket->ApplyCamSettings(1); }

void FireworkGuy::Explode() const {
    trail->SetActive(false);
    rocket->object().SetActive(false);
    explosion->SetActive(true);
}

void FireworkGuy::LookAtGuy() {
    hud.End();
    // The panels stay closed, so that the man has the screen for his bow.
    if (HudBase* shown = ui().hud.Get(); shown && shown->GetState() > HudState::Minimized)
        shown->SetState(HudState::Minimized);
    if (guy) guy->ApplyCamSettings(2);
}

void FireworkGuy::RestoreRocket() {
    for (const Ref<SceneObject>& effect : {sparks, trail, explosion}) effect->SetActive(false);
    rocket->object().SetActive(true);
    hud.End();
    input.End();
}

static const RegisterPiece fireworks(
    "fireworks", {"garden/firework_maker", "model/tech_rocket"}, [](SceneObject& piece) {
        AddSized(piece, "garden/firework_maker", 0.8f, {0.32f, 0, 0});
        SceneObject& flight = piece.AddChild("flight");
        flight.SetPosition({-0.2f, 0, 0});
        FireworkGuy& show = piece.Add<FireworkGuy>();
        show.rocket = AddSized(flight, "model/tech_rocket").Add<CameraHandlerTarget>();
        show.rocket->followCamDist4 = 14;
        show.rocket->followHeight3 = -1;
        show.rocket->showReticule2 = false;
        if (auto* life = piece.GetInParents<GardenObject>(Inactive::Include)) show.guy = life->CamHandlerTarget();

        auto addFlame = [&](const char* name, float fall) -> SceneObject& {
            ParticleSystem& flame = AddRising(flight, name, Color::Hex(0xffb347), 0.02f, true);
            flame.object().SetPosition({0, 0.38f, 0});
            flame.force = {0, -fall, 0};
            flame.size = {0.05f, 0.05f + 0.03f * fall};
            flame.playsAtOnce = true;
            return flame.object();
        };
        show.sparks = addFlame("sparks", 1);
        show.trail = addFlame("trail", 7);
        show.explosion = flight.AddChild("explosion");
        for (uint32_t color : {0xff5a4au, 0xffd166u, 0x4ae1ffu}) {
            ParticleSystem& stars = AddSparks(*show.explosion, "stars", Color::Hex(color), 110, 5);
            stars.size = {0.1f, 0.2f};
            stars.lifetime = {1.4f, 2.4f};
            stars.color = {{0, Color::Hex(color)}, {0.6f, Color::Hex(color)}, {1, Color::Hex(color).WithAlpha(0)}};
            stars.light = 1;
            stars.Seed(color);   // with equal seeds all three would fly the same ways, and add up to white
            stars.playsAtOnce = true;
        }
        AddAnimator(piece, "fireworks");
        AddTouchBox(piece, {1, 1, 0.6f});
    });

// -- The knight

void FleshWoundTrigger::OnPointerClick(PointerEvent&) {
    constexpr int BLOWS_HE_TAKES = 5;
    if (touchCount++ < BLOWS_HE_TAKES) return object().GetOrAdd<Shaker>().Shake(0.15f, 0.1f, 0.1f);
    touchCount = 0;
    Achievement::Mark("ach_flesh_wound");
    AudioController::getSingleton().PlaySfx(clip);
    animator->SetTrigger("DropArm");
}

static const RegisterPiece knight("knight", {"garden/knight"}, [](SceneObject& piece) {
    FleshWoundTrigger& wound = piece.Add<FleshWoundTrigger>();
    wound.animator = AddAnimator(AddSized(piece, "garden/knight"), "knight");
    wound.clip = "falling_arm"_sound;
    AddTouchBox(piece, {0.6f, 1, 0.5f});
});

// -- The ape

static const RegisterPiece ape("ape", {"model/apeTree"}, [](SceneObject& piece) {
    SceneObject& actor = piece.AddChild("actor");
    AddSized(actor, "model/apeTree");
    AddAnimator(actor, "ape");
    actor.Add<TiggerZurAnimation>();
    AddTouchBox(actor, {0.7f, 1, 0.6f});
});

void TiggerZurAnimation::OnPointerClick(PointerEvent& event) {
    if (event.isDragging) return;
    AudioController& audio = AudioController::getSingleton();
    if (engine::random().Range(0, 8) != 0) {
        audio.PlaySfx(engine::random().Range(0, 2) == 1 ? "monkey_3"_sound : "monkey_1"_sound);
        return;
    }
    Achievement::Mark("achievement_dabbing_ape");
    Play("zur"_sound);
    audio.PlayVoiceSfx("monkey_2"_sound);
}

}   // namespace game
