/*
 * Taps on worms are counted in a number that all RaveWorms share, and at three the DanceParty is
 * started through its static instance. The party runs on a timer: the ball drops, the end of that
 * move turns on light, glitter and music, and EndDanceParty takes it all back when the time is up
 * or the object is disabled. Two events tell the worms when to dance. The party's OnCreate must
 * come before a worm's OnStart, or that worm does not connect to them.
 */
#include "tree/gardens/pieces/DanceParty.h"

#include "core/HSBColor.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

constexpr Vector3 ABOVE(0, 15, 0), AT_THE_PARTY(0, 2.9f, 0);
constexpr Duration WAY_OF_THE_BALL = 1.2_s;

// A number that goes from 0 up to `length` and back, as game time passes at this speed.
float PingPong(double speed, double length, double offset = 0) {
    // With speed 0.5 and length 1 the result is 0.5 after one second, 1 after two, 0.5 after three
    // and 0 again after four.
    return float(length - std::abs(std::fmod(clocks().Time() * speed + offset, 2 * length) - length));
}

const RegisterPiece party("dance_party", {"garden/mirror_ball"}, [](SceneObject& piece) {
    DanceParty& party = piece.Add<DanceParty>();
    party.discoBall = piece.AddChild("ball");
    AddSized(*party.discoBall, "garden/mirror_ball", 9, {0, -0.9f, 0});
    party.discoFX = piece.AddChild("lights");
    party.discoFX->SetPosition(AT_THE_PARTY - Y_AXIS * 1.5f);
    party.oceanLight = party.discoFX->Add<PointLight>([](PointLight& light) {
        light.range = 16;
        light.intensity = 2;
    });
    party.discoPFX = party.discoFX->Add<ParticleSystem>([](ParticleSystem& glitter) {
        glitter.playsAtOnce = false;
        glitter.rate = 70;
        glitter.source = ParticleStyle::Source::Shell;
        glitter.speed = {2, 4};
        glitter.size = {0.1f, 0.3f};
        glitter.startColor = {{0, Color::Hex(0xff5ad0)}, {0.5f, Color::Hex(0x4ae1ff)}, {1, Color::Hex(0xffeb04)}};
        glitter.color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};
    });
});

const RegisterPiece worm("rave_worm", {"skins/worm_rave"}, [](SceneObject& piece) {
    piece.Add<RaveWorm>().worm = AddSized(piece, "skins/worm_rave", 1, {0, 0.5f, 0});
    AddTouchBox(piece, {1, 1, 1});
});

}   // namespace

// Both discoFX and discoBall must be set by now, since they are hidden here until a party starts.
void DanceParty::OnCreate() {
    instance = this;
    discoFX->SetActive(false);
    discoBall->SetActive(false);
}

void DanceParty::StartDanceParty() {
    discoTimer = LENGTH;
    // During a party only the timer is refilled; the ball does not drop again and the start event
    // is not raised twice.
    if (std::exchange(discoActive, true)) return;
    discoBall->SetActive(true);
    discoBall->SetPosition(ABOVE);
    ballMoving = MoveTo(*discoBall, AT_THE_PARTY, WAY_OF_THE_BALL).Ease(OutBounce).Then([this] { TurnOnTheLights(); });
}

void DanceParty::TurnOnTheLights() {
    // Remembers that the music was changed, so that EndDanceParty knows whether it has to bring
    // the old music back.
    lightsActive = true;
    AudioController& audio = AudioController::getSingleton();
    audio.PlayBgm("bgmDanceParty"_sound);
    audio.raveMusicPlaying = true;
    discoFX->SetActive(true);
    discoPFX->Play();
    OnDancePartyStart.Raise();
    Achievement::Mark("ach_flatworm_rave");
}

void DanceParty::OnFrame() {
    if (!discoActive) return;
    discoTimer -= FrameTime::Scaled();
    if (lightsActive) {
        TurnInPlace(*discoBall, AboutAxis(Y_AXIS, 20 * FrameTime::Scaled()));
        oceanLight->color = HSBColor{PingPong(0.5, 1), 0.7f, 1}.ToColor();
    }
    if (discoTimer < 0) EndDanceParty();
}

// A player who leaves the ocean also leaves the party and its music.
void DanceParty::OnDisable() {
    if (discoActive) EndDanceParty();
}

void DanceParty::EndDanceParty() {
    discoActive = false;
    OnDancePartyEnd.Raise();
    oceanLight->color = WHITE;
    discoPFX->Stop(true);
    discoFX->SetActive(false);
    // The ball stays visible on its way up and is hidden only at the top.
    ballMoving = MoveTo(*discoBall, ABOVE, WAY_OF_THE_BALL).Then([this] { discoBall->SetActive(false); });
    // A party that ends while the ball still drops has not touched the music, so there is nothing
    // to resume.
    if (!std::exchange(lightsActive, false)) return;
    AudioController& audio = AudioController::getSingleton();
    audio.StopBgm();
    audio.ResumeMusic();
}

// -- Worms

void RaveWorm::OnStart() {
    Random& dice = engine::random();
    startRotation = {dice.Range(-30.0, 30.0), dice.Range(0.0, 360.0), dice.Range(0.0, 360.0)};
    defaultScale = worm->Scale();
    if (!DanceParty::instance) return;
    DanceParty::instance->OnDancePartyStart.Connect(this, [this] { isDancing = true; });
    DanceParty::instance->OnDancePartyEnd.Connect(this, [this] { isDancing = false; });
}

void RaveWorm::WormTapped() {
    // Each tap gives the full spin time again, but a worm that already spins is not counted twice.
    spinTimer = SPIN_SECONDS;
    if (!std::exchange(isSpinning, true)) {
        ++totalSpinning;
        timeOffset = PingPong(colorSpeed, 1);
    }
    if (totalSpinning > 2 && DanceParty::instance) DanceParty::instance->StartDanceParty();
    AudioController::getSingleton().PlaySfx("wee"_sound);
}

void RaveWorm::StopSpinning() {
    spinTimer = 0;
    // OnFrame calls this on every frame without a spin, and OnDisable calls it too, so the shared
    // count may go down only when a spin really ends.
    if (std::exchange(isSpinning, false)) --totalSpinning;
}

// The colour is a tint, so that all worms are still drawn together. The colour changes four times as fast while a worm
// spins.
void RaveWorm::UpdateColor() const {
    HSBColor shared{PingPong(colorSpeed, 1), 1, 1}, own{PingPong(colorSpeed * 4, 1, timeOffset), 1, 1};
    // The worm shows its own colour until the last second of the spin, then slides back to the
    // shared one: at 0.25 seconds left, a quarter is its own. The clamp also covers the moment
    // when the timer has just dropped below zero.
    worm->Get<Figure>()->SetTint(HSBColor::Lerp(shared, own, std::clamp(spinTimer, 0.f, 1.f)).ToColor());
}

void RaveWorm::OnFrame() {
    UpdateColor();
    if (spinTimer > 0) {
        spinTimer -= FrameTime::Scaled();
        worm->SetRotation(Euler(startRotation + Z_AXIS * float(std::fmod(clocks().Time() * rotSpeed, 360))));
        // The width swings between almost nothing and 2.35 times the normal one, about four times
        // a second. The lower limit of 0.01 keeps the scale from reaching zero.
        worm->SetScale(defaultScale * Vector3(std::max(PingPong(20, 2.35), 0.01f), 1, 1));
        return;
    }
    StopSpinning();
    // The worm swings through 110 degrees and back once a second. When the dance ends it keeps its
    // last angle.
    if (isDancing) worm->SetRotation(Euler(startRotation + Z_AXIS * PingPong(rotSpeed, 110)));
    worm->SetScale(defaultScale);
}

}   // namespace game
