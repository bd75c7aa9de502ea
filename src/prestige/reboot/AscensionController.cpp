// The reboot's own screen: three presses charge the engine, and the fourth lets it go. The screen decides and saves
// nothing.

#include "engine/canvas/CanvasParticles.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/light/RimSparks.h"
#include "presentation/effects/motion/Rotators.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/reboot/RebootSequence.h"
#include "text/LocalizedUiText.h"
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
    Ref<RotationAxis> core;
    std::array<Ref<RotationAxis>, CHARGES> rings;
    Ref<ParticleSystem> particles;
    Ref<Label> rebootCountText;
    Ref<Image> fillImage;
    Ref<UIButtonBase> rebootButton, skipReboot;

    void OnStart() override {
        ui().EnableUIInput();
        AudioController::getSingleton().PlaySfx("computerReboot");
    }

    void OnButton_Reboot() {
        if (rebootCount > CHARGES) return;
        particles->Emit(30);
        if (++rebootCount > CHARGES) return void(StartRoutine(Fire()));
        Charge(*rings[size_t(rebootCount - 1)]);
        if (rebootCount == CHARGES) Arm();
    }

    void HurryUp() { haste = clocks().HoldTimeScale(++speed); }

private:
    void SpinTo(RotationAxis& part, float speed, Duration duration) {
        CancelTweens(part.object());
        DriveValue(part, part.speed, speed, duration, [&part](float now) { part.speed = now; }).Ease(OutQuad);
    }

    void Charge(RotationAxis& ring) {
        float part = float(rebootCount) / CHARGES;
        AudioController::getSingleton().PlaySfx("cubePassInfinitySpend", 0.175f + 0.075f * part, 1.5f);
        rebootCountText->SetText(fmt::format("{} / {}", rebootCount, CHARGES));
        charging = DriveValue(*this, fillImage->GetFill().amount, part, 1_s, [this](float now) {
            fillImage->SetFillAmount(now);
            mainCamera->backgroundColor = Mix(START_COLOR, TARGET_COLOR, std::min(now, 2.0f / CHARGES));
        });
        SpinTo(ring, 0, 0.3_s);
        RotateTo(ring.object(), Euler({90, 0, 0}), 1_s).Delay(0.3_s).Ease(InOutQuad);
        ScaleTo(core->object(), 1 - 0.25f * part, 1_s).Ease(InOutQuad);
    }

    void Arm() {
        AudioController::getSingleton().PlaySfx("cubePassInfinitySpend", 0.4f, 1.5f);
        DriveValue(*core, core->speed, 25, 3_s, [this](float now) { core->speed = now; }).Ease(OutQuad);
        rebootButton->SetTint(Look::REBOOT);
        rebootButton->SetText(LocalizedUiText::Get("d_upgrade"));
        Drive(*this, 3.2_s, [this](float t) {
            rebootCountText->SetText(LocalizedUiText::Get("reboot_standing_by") + std::string(size_t(t * 4) % 4, '.'));
        }).Loops();
    }

    Routine Fire() {
        constexpr std::array<float, CHARGES> SPEEDS = {-400, -1260, -480};
        for (size_t i = 0; i < rings.size(); ++i) SpinTo(*rings[i], SPEEDS[i], 4_s);
        SpinTo(*core, -2400, 4_s);
        ScaleTo(core->object(), 1.5f, 3_s).Ease(InOutQuad);
        rebootCountText->object().SetActive(false);
        rebootButton->object().SetActive(false);
        skipReboot->object().SetActive(true);
        co_await 1_s;
        fillImage->object().Parent()->SetActive(false);
        co_await DriveValue(*this, 0, 150, 3_s, [this](float rate) { particles->rate = rate; });
        particles->rate = 0;
        co_await 1.75_s;
        ui().black->SetColor(WHITE.WithAlpha(0));
        FadeTo(*ui().black, 1, 0.5_s);
        co_await 1.75_s;
        UIManager::StartupWorld(RebootSequence::GetRebootGeneratorString());
    }

    int rebootCount = 0;
    double speed = 1;
    Lock::Hold haste;
    Tween charging;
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
    AddKeyLight(stage, 0);
    controller.core = AddSpinning(stage, "model/engine/core", 1, 1000, Y_AXIS);
    controller.rings = {AddSpinning(stage, "model/engine/ring", 1.2f, 100, {0.2f, 0.5f, 1}),
                        AddSpinning(stage, "model/engine/ring", 1.5f, 120, {1, 0.5f, 0.5f}),
                        AddSpinning(stage, "model/engine/ring", 1.8f, 80, {0.5f, 1, 0.2f})};
    controller.particles = stage.AddChild("sparks").Add<ParticleSystem>(
        [](ParticleSystem& sparks) { static_cast<ParticleStyle&>(sparks) = RimSparks(CHIPS, 1); });
}

void AddControls(SceneObject& layer, AscensionController& controller) {
    SceneObject& column = Look::AddColumn(layer, "controls", 12);
    RectOf(column).PlaceAt(BOTTOM, {0, 30}, {260, 120});
    controller.rebootCountText = Look::AddTitle(column, fmt::format("0 / {}", CHARGES));
    controller.fillImage = Look::AddBar(column, CHIPS);
    controller.fillImage->SetFillAmount(0);
    controller.rebootButton =
        Look::AddButton(column, "reboot_initialize", Look::MAIN, [&controller] { controller.OnButton_Reboot(); });
    controller.skipReboot =
        Look::AddButton(column, "reboot_skip", Look::DISMISS, [&controller] { controller.HurryUp(); });
    controller.skipReboot->object().SetActive(false);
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
