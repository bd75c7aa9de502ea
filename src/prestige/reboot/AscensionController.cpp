// The reboot's own screen: three presses charge the engine, and the fourth lets it go. The screen decides and saves
// nothing.

#include "engine/canvas/CanvasParticles.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/effects/materials/GlitchEffects.h"
#include "presentation/effects/motion/Rotators.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/reboot/RebootSequence.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/BallTalk.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

constexpr int CHARGES = 3;
constexpr Color START_COLOR = Color::Hex(0x1c2230), TARGET_COLOR = Color::Hex(0x5a1a22);

class AscensionController final : public Component {
public:
    Ref<Camera> mainCamera;
    Ref<GlitchCameraShader> glitch;
    Ref<BallTalk> ballTalkScript;
    Ref<RotationAxis> core;
    std::array<Ref<RotationAxis>, CHARGES> rings;
    Ref<PointLight> coreLight;
    Ref<ParticleSystem> particles;
    Ref<SceneObject> glow;                           // grows behind the core once the reboot is under way
    std::array<Ref<Image>, CHARGES> rebootObjects;   // a sign for each charge, which spins until it is given
    Ref<Label> rebootCountText;
    Ref<Image> fillImage, fadeOutImage;
    Ref<UIButtonBase> rebootButton, skipReboot;

    void OnStart() override {
        ui().EnableUIInput();
        CallLater(*this, 1_s, [this] { turnOffGlitch(); });
    }

    void turnOffGlitch() {
        for (SoundId sound : {"computerBeep"_sound, "computerReboot"_sound})
            AudioController::getSingleton().PlaySfx(sound);
        glitch->SetEnabled(false);
    }

    void OnButton_Reboot() {
        if (rebootCount > CHARGES) return;
        if (++rebootCount > CHARGES) Fire();
        else Charge(size_t(rebootCount - 1));
        if (rebootCount == CHARGES) Arm();
        particles->Emit(30);
    }

    void OnButton_SkipReboot() { haste = clocks().HoldTimeScale(++speed); }

    // Reboots at once, without the presses.
    void SkipCutscene() {
        SetRebootActive();
        CallLater(*this, 6.5_s, [this] { Restart(); });
    }

private:
    void SpinTo(RotationAxis& part, float from, float to, Duration duration, Easing easing = {}) {
        DriveValue(part, from, to, duration, [&part](float now) { part.speed = now; }).Ease(std::move(easing));
    }

    void Charge(size_t index) {
        constexpr std::array<float, CHARGES> LOUDNESS = {0.2f, 0.225f, 0.25f}, FILLS = {0.33f, 0.66f, 1},
                                             CORE_SCALES = {1.1f, 0.9f, 0};
        AudioController::getSingleton().PlaySfx("cubePassInfinitySpend"_sound, LOUDNESS[index], 1.5f);
        rebootCountText->SetText(fmt::format("{} / {}", rebootCount, CHARGES));
        filling = DriveValue(*this, fillImage->GetFill().amount, FILLS[index], 1_s,
                             [this](float now) { fillImage->SetFillAmount(now); });
        if (rebootCount < CHARGES)
            tinting = Drive(*this, 1_s,
                            [this, from = mainCamera->backgroundColor,
                             to = Mix(START_COLOR, TARGET_COLOR, float(rebootCount) / CHARGES)](float t) {
                                mainCamera->backgroundColor = Mix(from, to, t);
                            });

        SceneObject& sign = rebootObjects[index]->object();
        sign.Get<RotationMotion>()->SetEnabled(false);
        RotateTo(sign, Euler({0, 0, 0}), 1_s).Ease(OutQuad).Then([this, index] {
            StartRoutine(FollowBallColor(rebootObjects[index]));
        });
        RotationAxis& ring = *rings[index];
        SpinTo(ring, ring.speed, 0, 0.3_s, OutQuad);
        RotateTo(ring.object(), Euler({0, -67.78f, 0}), 1_s).Delay(0.3_s).Ease(InOutQuad);
        ScaleTo(core->object(), CORE_SCALES[index], 1_s).Ease(InOutQuad);
    }

    // A sign that has come to rest takes the colours of the semblance, until the engine is let go.
    Routine FollowBallColor(Ref<Image> sign) {
        for (Color shown = sign->GetColor(); rebootCount <= CHARGES; co_await 0.1_s) {
            if (shown == ballTalkScript->randomBallColor) continue;
            shown = ballTalkScript->randomBallColor;
            ColorTo(*sign, shown, 0.66_s).Ease(InOutQuad);
        }
    }

    void Arm() {
        AudioController::getSingleton().PlaySfx("cubePassInfinitySpend"_sound, 0.4f, 1.5f);
        SpinTo(*core, core->speed, 25, 3_s, OutQuad);
        Restyle(*rebootCountText, 18, rebootCountText->GetColor());
        rebootButton->SetTint(Look::REBOOT);
        rebootButton->SetText(LocalizedUiText::Get("d_upgrade"));
        Drive(*this, 3.2_s, [this](float t) {
            rebootCountText->SetText(LocalizedUiText::Get("reboot_standing_by") + std::string(size_t(t * 4) % 4, '.'));
        }).Loops();
    }

    void Fire() {
        constexpr std::array<std::pair<float, float>, CHARGES> SPEEDS = {{{-50, -400}, {-180, -1260}, {-120, -480}}};
        ScaleTo(core->object(), 1, 3_s).Ease(InOutQuad);
        for (size_t i = 0; i < rings.size(); ++i) SpinTo(*rings[i], SPEEDS[i].first, SPEEDS[i].second, 4_s);
        SpinTo(*core, -600, -2400, 4_s);
        DriveValue(*coreLight, 0, 1, 2_s, [this](float now) { coreLight->intensity = now; });
        ScaleTo(rebootCountText->object(), 0, 0.25_s).Then([this] { rebootCountText->object().SetActive(false); });
        skipReboot->object().SetActive(true);
        CallLater(*this, 1_s, [this] { SetRebootActive(); });
        CallLater(*this, 7.5_s, [this] { Restart(); });
    }

    void Restart() {
        haste.reset();
        UIManager::StartupWorld(RebootSequence::GetRebootGeneratorString());
    }

    void SetRebootActive() {
        SceneObject& bar = *fillImage->object().Parent();
        ScaleTo(bar, 0, 1_s).Then([&bar] { bar.SetActive(false); });
        rebootButton->object().SetActive(false);
        ScaleTo(*glow, 5, 1_s);
        for (size_t i = 0; i < rebootObjects.size(); ++i) AnimateReboot(*rebootObjects[i], i);
        AnimateParticles(15, 0.5_s);
        AnimateParticles(30, 0.75_s);
        AnimateParticles(50, 1_s);
        CallLater(*this, 3_s, [this] {
            DriveValue(*this, particles->rate, 0, 0.75_s, [this](float now) { particles->rate = now; }).Ease(OutQuad);
        });
        CallLater(*this, 4.75_s, [this] {
            SceneObject& fade = fadeOutImage->object();
            fade.SetActive(true);
            ScaleTo(fade, 50, 1_s);
            FadeTo(*fadeOutImage, 1, 0.5_s);
        });
    }

    // A sign spins faster and faster, turns blue, and fades.
    void AnimateReboot(Image& sign, size_t index) {
        constexpr Color FIRST = Color::Hex(0x347c99), LAST = Color::Hex(0x00b6ff);
        DriveValue(sign, 0, 1400, 6_s,
                   [&sign](float degreesPerSecond) {
                       float step = degreesPerSecond * float(clocks().DeltaTime());
                       sign.object().SetRotation(sign.object().Rotation() * Euler({step, step, step / 1000}));
                   })
            .Delay(0.2_s * double(index))
            .Ease(InQuad);
        ColorTo(sign, Mix(FIRST, LAST, float(index) / (CHARGES - 1)), 1_s).Ease(InOutQuad);
        FadeTo(sign, 0, 1_s).Delay(4_s).Ease(OutQuad);
    }

    void AnimateParticles(float targetEmissionRate, Duration delay) {
        Drive(*this, 1_s, [this, targetEmissionRate, rate = particles->rate, pace = particles->timeScale](float t) {
            particles->rate = std::lerp(rate, targetEmissionRate, t);
            particles->timeScale = pace + 0.25f * t;
        }).Delay(delay);
    }

    int rebootCount = 0;
    double speed = 1;
    Lock::Hold haste;
    Tween filling, tinting;
};

RotationAxis& AddSpinning(SceneObject& stage, const char* figure, float scale, float speed, Vector3 axis) {
    SceneObject& part = AddFigure(stage, figure);
    part.SetScale(scale);
    return part.Add<RotationAxis>([&](RotationAxis& rotation) {
        rotation.speed = speed;
        rotation.axis = axis;
    });
}

void AddStage(SceneObject& stage, AscensionController& controller) {
    SceneObject& eye = stage.AddChild("camera");
    eye.SetPosition({0, -0.5f, -9});
    controller.mainCamera = eye.Add<Camera>([](Camera& camera) {
        camera.backgroundColor = START_COLOR;
        camera.fieldOfView = 40;
        camera.ownSurroundings = LamplightAir();
        camera.effects.bloom.strength = 0.6f;
        camera.effects.vignette.strength = 0.5f;
    });
    controller.glitch = eye.Add<GlitchCameraShader>([](GlitchCameraShader& glitch) { glitch.GlitchRate = 0; });
    AddKeyLight(stage, 0);
    controller.core = AddSpinning(stage, "model/engine/core", 1, 1000, Y_AXIS);
    controller.rings = {AddSpinning(stage, "model/engine/ring", 1.2f, 100, {0.2f, 0.5f, 1}),
                        AddSpinning(stage, "model/engine/ring", 1.5f, 120, {1, 0.5f, 0.5f}),
                        AddSpinning(stage, "model/engine/ring", 1.8f, 80, {0.5f, 1, 0.2f})};
    SceneObject& above = stage.AddChild("above");
    above.SetPosition({0, 2.25f, 0});
    above.SetScale(0.45f);
    controller.ballTalkScript = BallTalk::AddTo(above, BallTalk::SCREEN, BallTalk::Role::Chatty);
    controller.ballTalkScript->byPassTalkHack = controller.ballTalkScript->bColorChange = true;
    SceneObject& light = stage.AddChild("core light");
    controller.coreLight = light.Add<PointLight>([](PointLight& lamp) { lamp.intensity = 0; });
    controller.glow = light.AddChild("glow");
    controller.glow->SetPosition({0, 0, 2});
    controller.glow->Add<ShapeRenderer>().SetShapes({{.rect = Rect::Around({0, 0}, Vector2(0.3f)),
                                                      .color = CHIPS,
                                                      .glow = CHIPS.WithAlpha(0.5f),
                                                      .radius = 9,
                                                      .glowWidth = 0.3f}});
    controller.particles = stage.AddChild("sparks").Add<ParticleSystem>(
        [](ParticleSystem& sparks) { static_cast<ParticleStyle&>(sparks) = RimSparks(CHIPS, 1); });
}

void AddControls(SceneObject& layer, AscensionController& controller) {
    SceneObject& column = Look::AddColumn(layer, "controls", 12);
    RectOf(column).PlaceAt(BOTTOM, {0, 30}, {260, 160});
    SceneObject& signs = Look::AddRow(column, "signs", 24);
    signs.Get<HorizontalLayout>()->SetAlignment(CENTER);
    for (Ref<Image>& sign : controller.rebootObjects) {
        sign = Look::AddIcon(signs, FindSprite("ui/engine/chips"), 26, CHIPS);
        sign->object().Add<RotationMotion>();
    }
    controller.rebootCountText = Look::AddTitle(column, fmt::format("0 / {}", CHARGES));
    controller.fillImage = Look::AddBar(column, CHIPS);
    controller.fillImage->SetFillAmount(0);
    controller.rebootButton =
        Look::AddButton(column, "reboot_initialize", Look::MAIN, [&controller] { controller.OnButton_Reboot(); });
    controller.skipReboot =
        Look::AddButton(column, "reboot_skip", Look::DISMISS, [&controller] { controller.OnButton_SkipReboot(); });
    controller.skipReboot->object().SetActive(false);

    SceneObject& fade = AddRect(layer, "fade").PlaceAt(CENTER, {0, 0}, {80, 80}).object();
    controller.fadeOutImage = fade.Add<Image>([](Image& image) {
        image.SetStyle({.radius = 40});
        image.SetColor(WHITE.WithAlpha(0));
        image.takesPointer = false;
    });
    fade.SetActive(false);
}

void BuildAscension(Scene& scene) {
    SceneObject& stage = scene.Add("stage");
    UIManager& screens = BuildUI(scene);
    stage.Add<AscensionController>([&](AscensionController& controller) {
        AddStage(stage, controller);
        AddControls(screens.GetPanelContainer(), controller);
    });
}

const RegisterScene ascension("Ascension", BuildAscension), cutscene("AscensionOldOne", BuildAscension);

}   // namespace

}   // namespace game
