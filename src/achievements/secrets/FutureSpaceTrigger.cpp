/*
 * Builds a launch pad whose rocket can be launched, tapped in flight and blown up for a secret.
 * The first tap plays the liftoff animation, and the animator's state alone tells whether the
 * rocket is parked. Enough taps during the ascent queue an explosion and hold the input. OnFrame
 * waits for the boosters to separate, then starts Explode, which marks the achievement, parks the
 * ship, shows the blast and brings the camera back.
 */
#include "achievements/secrets/FutureSpaceTrigger.h"

#include "core/GameController.h"
#include "engine/animation/Animator.h"
#include "engine/figures/Figure.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/FutureBreachCameraEffects.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/views/GameView.h"
#include "tree/views/WorldTouchHandler.h"

using namespace engine;

namespace game {

namespace {

constexpr Duration TAP_FLASH = 0.16_s, WHITE_FLASH = 1_s, EXPLOSION = 3_s, SHAKE = 1.8_s;
constexpr float RETURN_SECONDS = 2;
constexpr Color FLASH_TINT{1, 0.58f, 0.58f, 1};

// A fireball with fireworks around it. It removes itself.
SceneObject& AddExplosion(SceneObject& site, Vector3 place) {
    SceneObject& explosion = site.AddChild("explosion");
    explosion.SetWorldPosition(place);
    ParticleSystem& fireball = AddSparks(explosion, "fireball", Color::Hex(0xff7a2a, 0.5f), 50, 2.2f);
    fireball.size = {0.6f, 1.4f};
    fireball.light = 1;
    fireball.softness = 0.5f;
    for (uint32_t color : {0xffd166u, 0x4ae1ffu, 0xde9affu})
        AddSparks(explosion, "firework", Color::Hex(color), 70, 7).size = 0.16f;
    for (ParticleSystem* part : explosion.GetAllInChildren<ParticleSystem>(Inactive::Include)) {
        // Explode waits in real time too, so the effect keeps step with it when game time is
        // slowed.
        part->usesRealTime = true;
        part->timeScale = 2 / 3.f;
        part->Play();
    }
    // Lasts 3 seconds and the 2 of the camera's return, so it still exists when Explode compares
    // the camera's focus with it.
    explosion.Destroy(EXPLOSION + Duration::Seconds(RETURN_SECONDS));
    return explosion;
}

// The camera follows the explosion, and trembles.
void Watch(CameraHandler& camera, SceneObject& explosion) {
    camera.StopOrbitAtCurrentRotation();
    // Explode reads focusTransform later, to learn whether the camera is still with the explosion.
    camera.goFollowing = camera.focusTransform = explosion;
    cinema().pulses().Pulse(SHAKE, 0, 0.11f, false);
}

// Glides back to the launch site, or to the map above it if that is open.
void Return(CameraHandler& camera, SceneObject& site) {
    constexpr float SMOOTHING = RETURN_SECONDS / 2;
    const GameView* view = GameController::CurrentView();
    if (!view || !view->mapViewActive) return site.Get<CameraHandlerTarget>()->ApplyCamSettings(SMOOTHING, false);
    camera.PlaceAt(site.WorldPosition());
    CameraHandlerTarget::lastTarget = ResolveCHT(view->object());   // otherwise the map would come with its transition
    DoCancelSelectionHelper();
    camera.LookSmoothing(SMOOTHING, SMOOTHING);
    camera.ZoomTo(camera.ZoomTarget(), SMOOTHING);
}

}   // namespace

void FutureSpaceTrigger::Build(SceneObject& site) {
    AddFigure(site, "secrets/launch_pad");
    SceneObject& ship = site.AddChild("ship");
    AddFigure(ship, "secrets/rocket").name = "hull";
    AddTouchBox(ship, {1.2f, 2.4f, 1.2f});
    ParticleSystem& flame = AddRising(ship, "flame", Color::Hex(0xffa040), 0.05f, true);
    flame.speed = {-3, -2};
    flame.lifetime = {0.2f, 0.45f};
    flame.playsAtOnce = true;
    AddFigure(site, "secrets/boosters").name = "boosters";

    auto addTarget = [](SceneObject& object, float distance) {
        object.Add<CameraHandlerTarget>([&](CameraHandlerTarget& target) {
            target.followCamDist4 = distance;
            target.followHeight3 = 2;
            target.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
            target.showReticule2 = false;
        });
    };
    addTarget(site, 9);
    addTarget(ship, 7);
    // The component sits on the ship, which takes the taps, but the animator on the site; Explode
    // gets back to the site through it.
    ship.Add<FutureSpaceTrigger>(
        [&](FutureSpaceTrigger& rocket) { rocket.siteAnimator = AddAnimator(site, "secret_rocket"); });
}

bool FutureSpaceTrigger::IsParked() const { return !siteAnimator->IsIn("liftoff"); }
// A quarter of a state 20 seconds long gives 5. The result is a flight time only during liftoff,
// so callers ask IsParked first.
double FutureSpaceTrigger::TimeInFlight() const { return siteAnimator->Fraction() * siteAnimator->State()->length; }

void FutureSpaceTrigger::LaunchForUnlock() {
    // A call during the flight must not restart it or set the taps back to zero.
    if (!IsActive() || !IsParked() || explosionSequence.IsRunning()) return;
    ascentTaps = 0;
    siteAnimator->Play("liftoff", 0);
    AudioController::getSingleton().PlaySfx("secret_rocket"_sound);
}

void FutureSpaceTrigger::Park() {
    siteAnimator->Pose("default", 0);
    // Otherwise flame particles from the flight could linger after the ship is back on the pad.
    object().GetInChildren<ParticleSystem>(Inactive::Include)->Clear();
}

void FutureSpaceTrigger::OnPointerClick(PointerEvent& event) {
    CameraHandlerTarget& shipCamera = *Get<CameraHandlerTarget>();
    // queuedExplosion is set from the deciding tap until OnFrame hands over, and explosionSequence
    // runs from then on, so together they shut out taps throughout.
    if (!event.IsPrimary() || event.isDragging || queuedExplosion || explosionSequence.IsRunning()) return;
    if (!shipCamera.CanSelectWithPointer() || WorldTouchHandler::blockWorldTouchInput) return;
    if (GameController::camHandler && GameController::camHandler->focusCHT != &shipCamera)
        shipCamera.ApplyCamSettings();
    if (IsParked()) return LaunchForUnlock();

    double time = TimeInFlight();
    if (time <= takeoffTime || time >= touchdownTime) return;
    Flash();
    // Taps after the apex still flash but aren't counted. Comparing for equality lets just the
    // deciding tap take hold of the input.
    if (time < apexTime && ++ascentTaps == RequiredTaps) queuedExplosion = ui().HoldInput();
}

void FutureSpaceTrigger::Flash() {
    Figure& hull = *object().GetInChildren<Figure>();
    flashing = Drive(*this, TAP_FLASH, [&hull](float way) { hull.SetTint(Mix(FLASH_TINT, WHITE, way)); });
}

void FutureSpaceTrigger::OnFrame() {
    if (!queuedExplosion) return;
    // Back on the pad before the separation: the explosion is dropped and the input released.
    if (IsParked()) return queuedExplosion.reset();
    if (TimeInFlight() < boosterSeparationTime + SeparationDelay) return;
    explosionSequence = StartRoutine(Explode(std::move(*queuedExplosion)));
    // The hold has moved into the routine, but the emptied one still counts as set and would start
    // another explosion in the next frame.
    queuedExplosion.reset();
}

Routine FutureSpaceTrigger::Explode(InputHold input) {
    Achievement::MarkAndCheck("ac_future_space_secret");
    SceneObject& site = siteAnimator->object();
    // Placed before Park, while the ship is still in the air; afterwards the blast would be at the
    // pad. The point is one unit up along the ship's own axis.
    Ref<SceneObject> explosion = AddExplosion(site, Vector3(object().WorldMatrix() * Vector4(0, 1, 0, 1)));
    Ref<CameraHandler> camera = GameController::camHandler;
    if (camera) Watch(*camera, *explosion);
    Image& white = *ui().black;
    white.SetColor(WHITE);
    // The flash borrows an image that belongs to the whole interface, so its colour is set back
    // when the fade is over.
    FadeTo(white, 0, WHITE_FLASH).InRealTime().Then([&white] { white.SetColor(CLEAR); });
    AudioController::getSingleton().PlaySfx("StarLootboxExplosion"_sound);
    // Completes a tap's flash, so that the ship doesn't stand on the pad with a tinted hull.
    flashing.Finish();
    Park();

    co_await RealTime{EXPLOSION};
    // If the camera is gone or has turned to something else meanwhile, it is left where it is.
    if (!camera || camera->focusTransform != explosion) co_return;
    Return(*camera, site);
    co_await RealTime{Duration::Seconds(RETURN_SECONDS)};
    // The player gets the input back only after the camera has had its time to return.
    input.End();
}

// Ends whatever stage the secret is in, so that neither a hold on the input nor a tint outlasts
// the component.
void FutureSpaceTrigger::OnDisable() {
    queuedExplosion.reset();
    explosionSequence.Stop();
    flashing.Finish();
}

}   // namespace game
