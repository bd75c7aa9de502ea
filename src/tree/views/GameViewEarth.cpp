#include "tree/views/GameViewEarth.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/CameraHandler.h"
#include "presentation/CameraHandlerTarget.h"
#include "presentation/audio/AudioController.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/WindowCanvas.h"

using namespace engine;

namespace game {

GameViewEarth::GameViewEarth() {
    viewID = GameViewID::EARTH;
    camMovement = CamMovement::Spin;
    dragSensitivity = 0.12f;
    slowdownSpeed = 2;
    camDistance = 38;
    fov = 40;
    SetFovLimits(24, 60);
    bloomStrength = 0.6f;
}

// What the player looks at fits into the window again when that has got another shape.
void GameViewEarth::OnCreate() {
    UIManager::OnResolutionChanged.Connect(this, [this](GameOrientation) {
        CameraHandler* camera = GameController::camHandler.Get();
        if (!IsActive() || !camera) return;
        CameraHandlerTarget* seen = camera->focusCHT ? camera->focusCHT.Get() : ResolveCHT(object());
        if (seen) camera->MoveCamDistance(seen->FittingDistance(), 0.3f);
    });
}

// When the player comes back, the camera arrives from a little further out.
void GameViewEarth::Load(ItemInfo* info) {
    CameraHandlerTarget* seen = savedCHT ? savedCHT.Get() : ResolveCHT(object());
    if (seen) camDistance = seen->FittingDistance();
    GameView::Load(info);
    CameraHandler& camera = *GameController::camHandler;
    float there = camera.CamDistance();
    camera.SetCamDistance(there * 1.25f);
    camera.MoveCamDistance(there, 1.1f);
}

GameViewIntro::GameViewIntro() {
    viewID = GameViewID::INTRO;
    camDistance = 30;
    fov = 40;
    lensShift = {0, -0.62f};
}

void GameViewIntro::OnCreate() {
    Canvas& canvas = AddWindowCanvas(object().AddChild("canvas"));
    SceneObject& words = Look::AddColumn(canvas.object(), "words", 18);
    RectOf(words).PlaceAt(TOP, {0, -90}, {520, 260});
    Label& title = Look::AddTitle(words, "intro_title");
    TextStyle large = title.Style();
    large.size = 72;
    large.color = Look::LIFE;
    title.SetStyle(large);
    Label& text = Look::AddText(words, "intro_words");
    TextStyle centred = text.Style();
    centred.align = TextAlign::Center;
    text.SetStyle(centred);
    UIButtonBase& button = Look::AddButton(canvas.object(), "intro_begin", Look::MAIN, [this] { Begin(); });
    RectOf(button.object()).PlaceAt(BOTTOM, {0, 70}, {200, 52});
}

void GameViewIntro::Load(ItemInfo* info) {
    GameView::Load(info);
    GameController::camHandler->orbitSpeed = 0;
    Analytics::LogPreloadEvent(Analytics::EVENT_INTRO_START);
}

void GameViewIntro::Begin() {
    Analytics::LogPreloadEvent(Analytics::EVENT_INTRO_FINISH);
    PlayerPrefsUtil::SetInt("FirstRun", 1);
    GameController::LoadView(GameViewID::EARTH);
    AudioController::getSingleton().PlayBgmInterlude("bgmWelcome");
}

}   // namespace game
