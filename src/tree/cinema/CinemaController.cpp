/*
 * Plays the story's effects on the camera of the running scene: glitch bursts, a spring of the
 * camera and the boots that lead into another scene or view. The effects share one glitch shader,
 * its enabled flag and its resolution. While bootStarted is set, OnFrame wears that resolution
 * down, so whoever restores the picture must clear the flag as well. The boots are routines that
 * play one common opening and then cut.
 */
#include "tree/cinema/CinemaController.h"

#include "achievements/moments/AchievementShows.h"
#include "core/FirstRunVariant.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/FrameTime.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/FutureBreachCameraEffects.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

static AudioController& Audio() { return AudioController::getSingleton(); }

CinemaController& cinema() {
    Camera* camera = GameController::camHandler ? &GameController::camHandler->cam() : Camera::Main();
    // In a scene without a camera, the effects play on a camera that is switched off.
    SceneObject& eye = camera ? camera->object() : ui().object();
    // The controller uses the camera beside it without a check, so one must exist. On the
    // interface's object it is added once and found by later calls.
    if (!eye.Get<Camera>()) eye.Add<Camera>().SetEnabled(false);
    return eye.GetOrAdd<CinemaController>();
}

Camera& CinemaController::cam() const { return *Get<Camera>(); }
FutureBreachCameraEffects& CinemaController::pulses() const { return FutureBreachCameraEffects::Of(cam()); }

void CinemaController::OnCreate() {
    glitchShader = &object().Add<GlitchCameraShader>();
    // Only the settings part of the shader is assigned. Settings that are not named here get their
    // defaults.
    static_cast<GlitchSettings&>(glitch()) = {.GlitchInterval = 0.37f, .GlitchRate = 0.1f, .WhiteNoiseIntensity = 0.7f};
    glitch().SetEnabled(false);
}

void CinemaController::OnFrame() {
    constexpr float COLLAPSE = 180;   // how many columns the picture loses in a second
    float& columns = glitch().HorizontalResolution;
    // From 400 columns the picture is down to 0 after about 2.2 seconds, well within the 4 seconds
    // that Boot waits.
    if (bootStarted) columns = std::max(0.f, columns - COLLAPSE * FrameTime::Real());
}

// -- Bursts of glitch

void CinemaController::MinorEffect() {
    Audio().PlaySfx("glitch3"_sound);
    MinorEffect3(0.3_s);
}

void CinemaController::MinorEffect2() {
    Audio().PlaySfx("glitch2"_sound);
    MinorEffect3(2_s);
}

void CinemaController::MinorEffect3(Duration duration) {
    glitch().SetEnabled(true);
    // Real time ends the burst even while the game's time stands still.
    CallLater(*this, duration, [this] { glitch().SetEnabled(false); }).InRealTime();
}

// -- Looks of the glitch

void CinemaController::ResetResolution() {
    glitch().HorizontalResolution = 400;
    glitch().VerticalResolution = 300;
}

void CinemaController::TriggerFirstPrestigeGlitchEffect() {
    // Otherwise OnFrame would go on shrinking the columns that the next line restores.
    bootStarted = false;
    ResetResolution();
    glitch().SetEnabled(true);
}

void CinemaController::DisableFirstPrestigeGlitchEffect() { glitch().SetEnabled(false); }

// Leaves the block glitch and the enabled flag as they are. EndGlitchNormal also turns the block
// glitch off.
void CinemaController::DefaultGlitchSettings() {
    glitch().WaveNoiseIntensity = 0;
    ResetResolution();
}

void CinemaController::EndGlitchNormal() {
    DefaultGlitchSettings();
    glitch().EnableBlockGlitch = false;
}

// Despite its name, this sets a rougher look with waves, blocks and fewer columns and rows. It
// does not disable the shader.
void CinemaController::EndExtraGlitchEndingImpact() {
    glitch().WaveNoiseIntensity = 0.1f;
    glitch().EnableBlockGlitch = true;
    glitch().HorizontalResolution = 300;
    glitch().VerticalResolution = 200;
}

void CinemaController::Spring(float distance, float aberration) {
    if (IsSingularityRunning) return;   // the camera belongs to the crash
    if (CameraHandler* rig = GameController::camHandler.Get()) {
        // The camera never springs past what it looks at.
        float from = std::min(distance, rig->CamDistance() * 0.6f);
        // The spring ends at the local origin, so the camera must rest there under its parent.
        // Without a rig the camera stays put, and only the colours and the glitch play.
        springing = DriveValue(*this, from, 0, enterRuzizudedDur, [this](float z) { object().SetPosition({0, 0, z}); });
        springing.Ease(OutExpo).InRealTime();
    }
    // This drives the resting aberration, to which a running pulse adds its own share.
    parting = DriveValue(*this, aberration, 0, minorEffect3ChromDur,
                         [this](float pixels) { pulses().SetAberration(pixels); });
    parting.Ease(OutExpo).InRealTime();
    MinorEffect3(minorEffect3GlitchDur);
}

// -- Boots of a simulation

void CinemaController::DinoIntroBoot() { StartRoutine(BootInto(DinoCut)); }
void CinemaController::BeyondIntroBoot() { StartRoutine(BootInto(BeyondCut)); }

void CinemaController::WelcomeBoot() {
    StartRoutine(BootIntoWorld());
    StartRoutine(WaitForFirstTap());
}

void CinemaController::DinoCut() { UIManager::EnterLteScene(); }
void CinemaController::BeyondCut() { UIManager::EnterBeyond(); }

void CinemaController::WorldCut() {
    if (!GameController::instance()) return;
    GameController::LoadView(GameViewID::EARTH);
    EndGlitchNormal();
}

// Takes 7 seconds and returns with the glitch on and the columns still shrinking. The caller
// decides whether to undo that.
Routine CinemaController::Boot() {
    Audio().StopBgm();
    Audio().PlayBgm("computerReboot"_sound);
    co_await 3_s;
    bootStarted = true;
    glitch().SetEnabled(true);
    co_await 4_s;
}

// The cut is a plain function pointer, so it can only be a static method or a free function.
Routine CinemaController::BootInto(void (*cut)()) {
    co_await Boot();
    cut();
}

Routine CinemaController::BootIntoWorld() {
    co_await Boot();
    glitch().SetEnabled(false);
    // Must come before WorldCut, or OnFrame would wear down the resolution that WorldCut restores.
    bootStarted = false;
    // Black hides the change of views, one second before it and one after, so the picture returns
    // about 9 seconds after the start.
    ui().black->SetColor(BLACK);
    co_await 1_s;
    WorldCut();
    co_await 1_s;
    Audio().StopBgm();
    Audio().PlayBgmInterlude("bgmWelcome"_sound);
    ui().black->SetColor(CLEAR);
    GameController::LoadView(useFTUERadical_1 ? GameViewID::TREE : GameViewID::EARTH);
}

// Runs beside the boot and polls once a frame, with no time limit. The HUD may be absent; the
// glitch settings are reset in either case.
Routine CinemaController::WaitForFirstTap() {
    while (Calculator::bank().a < 1) co_await NextFrame();
    if (HudBase* hud = ui().hud.Get()) hud->SetState(HudState::Minimized, 1_s);
    DefaultGlitchSettings();
}

void CinemaController::CheckAndCloseAchievmentsPopups() { AchievementShows::CloseOmen(); }

}   // namespace game
