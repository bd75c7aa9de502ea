#include "rewards/boxes/PrizeCutsceneBase.h"

#include "core/GameController.h"
#include "economy/EconomyLoop.h"
#include "engine/figures/Lamplight.h"
#include "engine/input/Input.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/motion/Shaker.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

// The stage lies far from the world, so that what falls on the stage hits nothing of the world.
constexpr Vector3 STAGE_PLACE{0, -1000, 0};
constexpr float CAMERA_DISTANCE = 8, FIELD_OF_VIEW = 36;

// The black cover. It opens also when the cutscene is cut short.
class Curtain {
public:
    Curtain() = default;
    Curtain(const Curtain&) = delete;
    ~Curtain() {
        fading.Cancel();
        if (black && !staysClosed) black->SetColor(CLEAR);
    }

    Tween Close(Duration duration) { return fading = ColorTo(*black, BLACK, duration).InRealTime(); }
    Tween Open(Duration duration) {
        black->SetColor(BLACK);
        return fading = FadeTo(*black, 0, duration).InRealTime();
    }

    bool staysClosed = false;

private:
    Ref<Image> black = ui().black;
    Tween fading;
};

}   // namespace

// Takes the place of the game's view and camera for as long as it lives.
class PrizeCutsceneBase::Stage {
public:
    explicit Stage(PrizeCutsceneBase& cutscene) : contents(cutscene.scene().Add("prize stage")) {
        if (worldCamera) worldCamera->SetEnabled(false);
        if (view) view->object().SetActive(false);

        contents->SetPosition(STAGE_PLACE);
        SceneObject& tripod = contents->AddChild("rig").AddChild("tripod");
        tripod.SetPosition({0, 0, -CAMERA_DISTANCE});
        SceneObject& eye = tripod.AddChild("camera");
        eye.Add<Shaker>();
        cutscene.cam = &eye.Add<Camera>([&](Camera& camera) {
            camera.stage = contents;
            camera.ownSurroundings = LamplightAir();
            camera.background = Camera::Background::Sky;
            camera.sky = Material::Find("night before time");
            camera.takesPointers = false;
            camera.effects.bloom = {.strength = 0.7f, .threshold = 0.9f, .radius = 0.7f};
            camera.effects.vignette.strength = 0.5f;
        });
        cutscene.Build(*contents);
        contents->SetLayer(Camera::STAGE_LAYER, true);
    }
    Stage(const Stage&) = delete;
    ~Stage() {
        if (world().IsTearingDown()) return;
        if (contents) contents->SetActive(false), contents->Destroy();
        if (worldCamera) worldCamera->SetEnabled(true);
        if (view && view.Get() == GameController::CurrentView()) view->object().SetActive(true);
    }

private:
    Lock::Hold economy = EconomyLoop::isHeldUp.Take();
    Ref<Camera> worldCamera = Camera::Main();
    Ref<GameView> view = GameController::CurrentView();
    Ref<SceneObject> contents;
};

SceneObject& PrizeCutsceneBase::MakeScreen() {
    SceneObject& screen = AddRect(ui().GetPanelContainer(), "prize").object();
    screen.MoveToBack();
    screen.Add<TouchArea>();
    return screen;
}

RoutineHandle PrizeCutsceneBase::Begin(bool isRankingUp) {
    currentPrizeCutscene = this;
    mask = &AddRect(object(), "mask").object().Add<Image>();
    mask->SetColor(Look::NIGHT.WithAlpha(0));
    prizeContainer = &AddRect(object(), "prizes").object();

    Label& line = Look::AddName(object(), "");
    TextStyle style = line.Style();
    style.align = TextAlign::Center;
    style.outline = Look::NIGHT;   // the text stays readable while bright things fall behind it
    style.outlineWidth = 2;
    line.SetStyle(style);
    prompt = &line.rect().PlaceAt(BOTTOM, {0, 30}, {600, 24}).object();
    Breathe(prompt->Add<CanvasGroup>(), 1, 0.45f, 2_s);
    skipButton = &Look::AddButton(object(), "w_skip", Look::DISMISS, [this] { OnPressedSkip(); }).object();
    skipButton->name = "skip";
    RectOf(*skipButton).PlaceAt(BOTTOM_RIGHT, {-24, 24}, {150, 48});
    ShowSkipButton(false);
    return StartRoutine(Run(isRankingUp));
}

Routine PrizeCutsceneBase::Run(bool isRankingUp) {
    Tarn::Quill::Gamepad::PresentationHold controller([this] { Press({}); });
    InputHold input = ui().HoldInput();
    HudHold hud = isRankingUp ? HudHold() : ui().HideHud();
    Curtain curtain;
    ui().Popups->ClearAllPopups();
    if (!isRankingUp) co_await curtain.Close(0.3_s);
    {
        Stage stage(*this);
        co_await curtain.Open(unveiling);
        input.End();
        co_await Perform();
        input = ui().HoldInput();
        co_await curtain.Close(0.3_s);
        cam = nullptr;
        object().Add<CanvasGroup>().SetAlpha(0);
    }
    OnReturn();
    hud.End();
    curtain.staysClosed = isRankingUp;
    if (!isRankingUp) co_await curtain.Open(0.4_s);
    object().Destroy();
}

void PrizeCutsceneBase::OnFrame() {
    // In a narrow window the camera sees as much from side to side as in a square one.
    if (cam) cam->fieldOfView = FIELD_OF_VIEW / std::min(cam->Aspect(), 1.f);
    if (input().WasPressed(Key::Enter) || input().WasPressed(Key::Space)) Press({});
}

void PrizeCutsceneBase::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && cam) Press(cam->ScreenToRay(event.position));
}

void PrizeCutsceneBase::Press(std::optional<Ray> ray) {
    if (!cam || !UIManager::IsInputEnabled || UIBasePanel::HasActivePanels()) return;
    if (!std::exchange(isWaitingForTap, false)) OnBGClicked(ray);
}

Routine PrizeCutsceneBase::Tap(std::string term) {
    ShowPrompt(term);
    isWaitingForTap = true;
    co_await Until{[this] { return !isWaitingForTap || isSkipping; }};
    isWaitingForTap = false;
    ShowPrompt("");
}

void PrizeCutsceneBase::ShowMask() { masking = FadeTo(*mask, 0.9f, 0.2_s); }
void PrizeCutsceneBase::HideMask() { masking = FadeTo(*mask, 0, 0.2_s); }
void PrizeCutsceneBase::ShowSkipButton(bool isShown) { skipButton->SetActive(isShown); }
void PrizeCutsceneBase::ShowPrompt(const std::string& term) { Look::SetTerm(*prompt->Get<Label>(), term); }

// The effects belong to the stage's camera, and end with it.
void PrizeCutsceneBase::CamEffects() {
    ScreenEffects& effects = cam->effects;
    effects.glitch.strength = 0.5f;
    CallLater(*cam, 0.2_s, [&effects] { effects.glitch.strength = 0; });
    DriveValue(*cam, 200, 0, 1_s, [&effects](float pixels) { effects.vignette.aberration = pixels; }).Ease(OutCubic);
}

SceneObject& AddHalo(SceneObject& parent, const Color& color, float width, const char* material) {
    SceneObject& halo = parent.AddChild(material);
    halo.SetLayer(parent.Layer());
    MeshRenderer& renderer = halo.Add<MeshRenderer>();
    renderer.mesh = MakeQuad({width, width});
    renderer.materials = {Material::Find(material)};
    SetHaloColor(halo, color);
    return halo;
}

ParticleSystem& AddParticles(SceneObject& parent, const char* name, const ParticleStyle& style) {
    SceneObject& object = parent.AddChild(name);
    object.SetLayer(parent.Layer());
    return object.Add<ParticleSystem>([&](ParticleSystem& system) { static_cast<ParticleStyle&>(system) = style; });
}

void SetHaloColor(SceneObject& halo, const Color& color) { halo.Get<MeshRenderer>()->overrides.Set("_Color", color); }

}   // namespace game
