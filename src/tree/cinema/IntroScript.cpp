/*
 * Stages an intro: a talking ball, its lines on a screen, a camera flight, a way to skip and the
 * boot at the end. OnCreate builds the stage and turns presses on the screen into the holding
 * flag, which OnFrame turns into a filling bar and finally a question. EndTalk swaps skipping for
 * a button, and that button or a key leads through StartBoot to BootOut. The camera is borrowed
 * from the cinema controller: DisplaceCamera notes its resting place first, and OnDisable puts it
 * back.
 */
#include "tree/cinema/IntroScript.h"

#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/CinemaController.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/PointerCallback.h"
#include "ui/kit/TextEffects.h"
#include "ui/kit/WindowCanvas.h"
#include "ui/panels/CutsceneCanvas.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

// Dust along the camera's way, by which one sees that it moves.
void AddDust(SceneObject& parent) {
    SceneObject& dust = parent.AddChild("dust");
    dust.SetPosition({0, 0, -120});
    dust.Add<ParticleSystem>([](ParticleSystem& motes) {
        // One burst gives all the dust at the start. A lifetime of a million seconds, over eleven
        // days, keeps it there for the whole intro.
        motes.rate = 0;
        motes.bursts = {{0, 900}};
        motes.loops = false;
        motes.source = ParticleStyle::Source::Box;
        motes.extent = {90, 60, 440};
        motes.speed = {0.05f, 0.3f};
        motes.lifetime = 1e6f;
        motes.size = {0.4f, 1.1f};
        motes.startColor = {{0, Color::Hex(0x7fd8ff, 0.6f)}, {1, Color::Hex(0xc9a8ff, 0.35f)}};
    });
}

// The goal is reckoned from the position at the time of the call, not at the end of a delay. The
// object must already stand where the rush begins.
Tween Rush(SceneObject& object, float distance, Duration duration) {
    return MoveTo(object, object.Position() + Vector3(0, 0, distance), duration).Ease(InQuad);
}

}   // namespace

SceneObject& AddStreaks(SceneObject& eye) {
    SceneObject& streaks = eye.AddChild("streaks");
    streaks.SetPosition({0, 0, 140});
    streaks.Add<ParticleSystem>([](ParticleSystem& stars) {
        stars.rate = 260;
        // The stream grows from 26 stars a second to the full 260 within the 6 seconds.
        stars.rates = {{0, 0.1f}, {1, 1}};
        stars.duration = 6;
        stars.source = ParticleStyle::Source::Box;
        stars.extent = {45, 30, 60};
        stars.speed = 0;
        // Starting at rest, a star travels 180 units towards the camera in its 1.5 seconds, enough
        // to pass it from 140 ahead.
        stars.force = {0, 0, -160};
        stars.lifetime = 1.5f;
        stars.size = {0.4f, 1};
        stars.stretch = 0.2f;
        stars.startColor = {{0, Look::IDEAS}, {1, Look::METABITS}};
        stars.color = {{0, WHITE.WithAlpha(0)}, {0.4f, WHITE}};
        // The stars move with the camera. In world space, the racing camera would leave them
        // behind.
        stars.isInWorld = false;
    });
    return streaks;
}

void IntroScript::AddCameraBefore(SceneObject& stage, const char* sky) {
    SceneObject& eye = stage.AddChild("camera");
    eye.SetPosition({0, 0, -CAMERA_DISTANCE});
    eye.Add<Camera>([sky](Camera& camera) {
        camera.fieldOfView = 40;
        camera.background = Camera::Background::Sky;
        camera.effects.bloom.strength = 0.5f;
        camera.effects.vignette.strength = 0.7f;
        camera.ownSurroundings = {
            .skyLight = Color::Hex(0xf0e2c4), .equatorLight = Color::Hex(0x8a9a90), .sky = Material::Find(sky)};
    });
}

void IntroScript::OnCreate() {
    AddDust(object());
    ballholder = object().AddChild("ball holder");
    ballholder->SetPosition({0, 3.6f, 0});
    ball = BallTalk::AddTo(*ballholder, voice);
    ball->object().SetScale(5.5f);
    BuildScreen();
    // The flags are read at the moment of the press, so a press made before skipping is enabled
    // does not count later.
    OnScreenDown.Connect(this, [this] { holding = skippingEnabled && holdToSkip; });
    OnScreenUp.Connect(this, [this] { holding = false; });
}

void IntroScript::BuildScreen() {
    screen = AddWindowCanvas(object().AddChild("canvas"), -1).object();
    vignette = AddRect(*screen, "intro screen").object().Add<Image>();
    // The image is invisible but covers the screen to catch presses.
    vignette->SetColor(CLEAR);
    auto& touch = vignette->object().Add<PointerCallback>();
    touch.onPointerDown = [this](PointerEvent& event) {
        // Only the primary pointer starts a hold, while the release of any pointer ends it.
        if (event.IsPrimary()) OnScreenDown.Raise();
    };
    touch.onPointerUp = [this](PointerEvent&) { OnScreenUp.Raise(); };
    touch.onPointerClick = [this](PointerEvent&) { OnScreenClick.Raise(); };

    Target = Look::AddTitle(*screen, "");
    // Presses on the words must reach the image behind them.
    Target->takesPointer = false;
    // In a tall window the semblance is larger, and its words stand lower.
    RectOf(Target->object()).PlaceAt(CENTER, {0, 0}, {460, 140}).SetAnchors({0.5f, 0.292f}).SetAnchoredPosition({0, 0});
    writer = Target->object().Add<Typewriter>();
    writer->timeBetweenChars = 0.04_s;

    userButton = Look::AddButton(*screen, "intro_begin", Look::MAIN, [this] { StartBoot(); }).object();
    RectOf(*userButton).PlaceAt(BOTTOM, {0, 60}, {200, 52});
    userButton->SetActive(false);

    SceneObject& skipping = Look::AddColumn(*screen, "skipping");
    RectOf(skipping).PlaceAt(BOTTOM, {0, 24}, {220, 8});
    skipFillbar = Look::AddBar(skipping, Look::TEXT, 6);
    skipping.SetActive(false);
}

void IntroScript::OnDisable() {
    show.reset();
    flying.Cancel();
    // The camera is not part of this object and would otherwise stay displaced. It is unset if
    // nothing has moved it yet.
    if (eye) eye->SetPosition(camStr);
    // The streaks hang on the camera, so they would outlive the intro.
    if (partZoom) partZoom->Destroy();
}

// -- The camera

void IntroScript::DisplaceCamera(float forward) {
    // Only the first call notes the resting place. Later offsets count from there and do not add
    // up: -500 and then 0 puts the camera back at rest.
    if (!eye) camStr = (eye = cinema().object())->Position();
    eye->SetPosition(camStr + Vector3(0, 0, forward));
}

// Needs an earlier DisplaceCamera, which sets both the camera and the goal.
void IntroScript::GlideToRest(Duration duration) { flying = MoveTo(*eye, camStr, duration).Ease(OutExpo); }

void IntroScript::FlyIn() {
    DisplaceCamera(-500);
    GlideToRest(6_s);
}

// -- The talk

void IntroScript::ShowLine(const std::string& term) {
    writer->ForceText(term.empty() ? "" : LocalizedUiText::Get(term));
}

void IntroScript::TypeLine(const std::string& term, Duration delay) {
    writer->Show(term.empty() ? "" : LocalizedUiText::Get(term), delay);
}

void IntroScript::SetFontSize(float size) {
    TextStyle style = Target->Style();
    // A size of 20 becomes 36 on this canvas.
    style.size = size * 1.8f;
    Target->SetStyle(style);
}

void IntroScript::EndTalk() {
    // With holding off, OnFrame lets a partly filled bar run empty.
    skippingEnabled = holding = false;
    vignette->takesPointer = false;
    userButton->SetActive(true);
    userButton->SetScale(0.6f);
    ScaleTo(*userButton, 1, 0.3_s).Ease(OutBack);
}

// -- Skipping

void IntroScript::OnFrame() {
    // While a panel is open, the key belongs to that panel. BootOut hides the button, so a second
    // key press cannot start the boot again.
    if (userButton->IsActive() && !UIBasePanel::HasActivePanels() && WasConfirmedByKey()) StartBoot();
    if (!holding && skipFill == 0) return;
    // The bar empties as fast as it fills: with 2 seconds to skip, one second of holding gives
    // 0.5, which is gone a second after release. Clamping yields exactly 0 and 1, on which the
    // comparisons around this line rely.
    skipFill = std::clamp(skipFill + (holding ? 1 : -1) * FrameTime::Scaled() / float(timeToSkip.Seconds()), 0.f, 1.f);
    if (skipFill == 1 && !skipPanel) AskToSkip();
    skipFillbar->SetFillAmount(skipFill);
    screen->FindChild("skipping")->SetActive(skipFill > 0);
}

void IntroScript::AskToSkip() {
    // Starting from zero, the player must hold again for the full time before the question
    // returns.
    skipFill = 0;
    holding = false;
    // The panel may outlive the intro, so the button checks the reference before it skips.
    auto skip = [self = Ref(this)] {
        if (self) self->Skip();
    };
    // The talk goes on behind the question, and going back just closes it.
    skipPanel =
        ui().ShowDecisionPanel({.headerText = "w_skip",
                                .bodyText = "w_skip_cutscene",
                                .buttonParams = {{.color = Look::DISMISS,
                                                  .text = "w_skip",
                                                  .onButtonDown = skip,
                                                  .closePanelOnButtonDown = true,
                                                  .pushInButton = true},
                                                 {.color = Look::DISMISS, .text = "d_back", .pushInButton = true}},
                                .pause = false,
                                .dismissOnBackgroundTouch = true});
}

// -- The boot

void IntroScript::StartBoot() {
    AudioController& audio = AudioController::getSingleton();
    audio.PlaySfx("computerBeep"_sound, 0.2f);
    audio.PlaySfx("vo_excellent"_sound);
    BootOut(0.3_s, 7.1_s);
}

void IntroScript::SayGoodbye() { ShowLine("w_excellent"); }

void IntroScript::BootOut(Duration delay, Duration ballTime) {
    userButton->SetActive(false);
    SetFontSize(20);
    SayGoodbye();
    ball->ballLeave();
    // Puts the camera at rest and makes sure it is known before the rush reckons its goal.
    DisplaceCamera(0);
    // The camera is back in its place about 8.1 seconds after the start with a delay of 0.3.
    flying = Rush(*eye, 15400, 7.8_s).Delay(delay).Then([this] { eye->SetPosition(camStr); });
    Rush(*ballholder, 14000, ballTime).Delay(delay);
    if (bones) Rush(*bones, 12000, 7.3_s);
    // The boot begins during the flight, not after it.
    CallLater(*this, 0.5_s, [this] {
        partZoom = AddStreaks(*eye);
        Boot();
    });
    CallLater(*this, 3_s, [this] { ShowLine(""); });
}

}   // namespace game
