/*
 * Builds the narrator's figure and drives its motion, size and colours. AddTo nests one scene
 * object per movement, so bobbing, wandering and turning add up without overwriting each other.
 * Each word passes through Talk, which starts a swelling of ball and cage, may choose a new spin
 * and may start a colour fade. OnFrame hands the current spin to the rotation, while the tweens
 * write scales and tints by themselves.
 */
#include "tree/cinema/BallTalk.h"

#include "economy/Calculator.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/NoiseAround.h"
#include "presentation/effects/motion/Rotators.h"

using namespace engine;

namespace game {

const BallTalk::Voice BallTalk::SCREEN{0.4_s, 10000, 0.7_s, 1_s};
const BallTalk::Voice BallTalk::AVATAR{0.3_s, 0, 0.7_s, 1_s};
const BallTalk::Voice BallTalk::INTRO{0.3_s, 20000, 0.7_s, 1_s};
// With 1.4 and 2 seconds, the fades here last twice as long as in the other voices.
const BallTalk::Voice BallTalk::BEYOND_INTRO{0.3_s, 20000, 1.4_s, 2_s, true};

// As a child of the ball, the glow takes over its swelling. It faces the camera, so the ball's
// turning does not tilt it.
static SceneObject& AddGlow(SceneObject& parent) {
    SceneObject& glow = parent.AddChild("glow");
    glow.Add<ShapeRenderer>().facesCamera = true;
    return glow;
}

BallTalk& BallTalk::AddTo(SceneObject& parent, const Voice& voice, Role role) {
    SceneObject& body = parent.AddChild("Semblance").AddChild("bobbing").AddChild("wandering");
    SceneObject& spinning = body.AddChild("spinning");
    return body.Parent()->Parent()->Add<BallTalk>([&](BallTalk& talk) {
        talk.voice = voice;
        talk.role = role;
        // A voice without a spin range still starts at 10000 degrees a minute, and INTRO at 20000.
        talk.spin = float(std::max(voice.spinRange, 10000));
        talk.bobber = body.Parent()->Add<SinMovementLocal>([](SinMovementLocal& bob) { bob.range = 0.05f; });
        talk.ballNoise = body.Add<NoiseAround>([](NoiseAround& noise) { noise.dist = 0.06f; });
        talk.ballRa = spinning.Add<RotationAxis>([](RotationAxis& turn) { turn.axis = {0.26f, 0.95f, 0.17f}; });
        talk.ball = AddFigure(spinning, "model/story/ball");
        talk.wire = AddFigure(spinning, "model/story/cage");
        talk.glow = AddGlow(*talk.ball);
        talk.colors = {Color::Hex(0x5fd4f5), Color::Hex(0xb79cff), Color::Hex(0x6fe8c4), Color::Hex(0xffc978)};
        talk.colWires = {Color::Hex(0xde9aff), Color::Hex(0xf7e394), Color::Hex(0x9fe6ff)};
        // This must stay last: SetColors writes to the figures and the glow that are created
        // above.
        talk.SetColors(talk.randomBallColor = talk.colors[0], talk.colWires[0]);
    });
}

void BallTalk::OnStart() {
    // A pulse that began before the start has already changed the scale. Measuring then would make
    // a swollen size the resting one, so the default of 1 stays.
    if (!ballPulse.IsRunning()) ballStrScl = ball->Scale();
    if (!wirePulse.IsRunning()) wireStrScl = wire->Scale();
    if (role == Role::Prop) {
        bobber->SetEnabled(false);
        object().SetScale(object().Scale() * 0.9f);
        wire->SetActive(true);
    }
    if (role != Role::Chatty) return;
    // The lambda takes the ball as a parameter because a coroutine keeps its parameters, while
    // captures would be gone with the temporary lambda.
    StartRoutine([](BallTalk* self) -> Routine {
        co_await 2_s;
        for (;;) {
            self->ballTalk();
            co_await 4_s;
        }
    }(this));
}

void BallTalk::OnFrame() {
    constexpr float HALF_LIFE = 115.5f;   // how long the spin takes to halve, in seconds
    // Degrees a minute become degrees a second: 10000 gives about 167.
    ballRa->speed = spin / 60;
    // The power of two makes the decay independent of the frame rate: two short frames slow the
    // spin as much as one long one.
    if (voice.spinRange > 0) spin *= std::exp2(-FrameTime::Scaled() / HALF_LIFE);
}

void BallTalk::Talk() {
    Swell(1.3f, 0.2_s, 1, 1.5f, voice.wireTime, 1);
    if (voice.spinRange > 0) spin = float(engine::random().Range(-voice.spinRange, voice.spinRange));
    if (voice.changesColor) RandomColor();
}

void BallTalk::ballTalk() {
    if (!Calculator::isAscending && !byPassTalkHack) return;
    Talk();
    // This works on top of the voice's own changesColor, so a voice without colour changes can
    // still get them here.
    if (bColorChange) RandomColor();
}

void BallTalk::ballLeave() {
    Swell(1.5f, 0.3_s, 3, 1.7f, 0.5_s, 4);
    spin = 60000;
    // The distance is in local units, so it is divided by the scale: at a scale of 5.5 it becomes
    // about 0.36.
    ballNoise->dist = 2 / object().Scale().x;   // two units of the stage
}

void BallTalk::Swell(float ballSize, Duration ballTime, int ballTimes, float wireSize, Duration wireTime,
                     int wireTimes) {
    // Sizes multiply the stored resting scale, not the current one, so a word in the middle of a
    // swelling does not add to it.
    ballPulse = DriveValue(*this, 1, ballSize, ballTime, [this](float size) { ball->SetScale(ballStrScl * size); });
    wirePulse = DriveValue(*this, 1, wireSize, wireTime, [this](float size) { wire->SetScale(wireStrScl * size); });
    // One swelling is two legs, out and back. The even count lets the scale end at rest.
    ballPulse.Ease(InCirc).PingPong(2 * ballTimes);
    wirePulse.Ease(InCirc).PingPong(2 * wireTimes);
}

void BallTalk::RandomColor() {
    randomBallColor = engine::random().Pick(colors);
    // Both fades start from the colour now seen, so a new pick in the middle of a fade causes no
    // jump.
    ballFading = Drive(*this, voice.ballFade,
                       [this, from = ballColor](float t) { SetBallColor(Mix(from, randomBallColor, t)); });
    wireFading = Drive(*this, voice.wireFade, [this, from = wireColor, to = engine::random().Pick(colWires)](float t) {
        SetWireColor(Mix(from, to, t));
    });
}

void BallTalk::SetColors(const Color& ofBall, const Color& ofWire) {
    // A fade still running would paint over the new colours at its next step.
    ballFading.Cancel();
    wireFading.Cancel();
    SetBallColor(ofBall);
    SetWireColor(ofWire);
}

void BallTalk::SetBallColor(const Color& color) {
    ballColor = color;
    ball->Get<Figure>()->SetTint(color);
    glow->Get<ShapeRenderer>()->SetShapes({{.rect = {{-0.4f, -0.4f}, {0.4f, 0.4f}},
                                            .color = CLEAR,
                                            .glow = color.WithAlpha(0.55f),
                                            .radius = 1,
                                            .glowWidth = 0.9f,
                                            .additive = 1}});
}

void BallTalk::SetWireColor(const Color& color) {
    wireColor = color;
    wire->Get<Figure>()->SetTint(color);
}

}   // namespace game
