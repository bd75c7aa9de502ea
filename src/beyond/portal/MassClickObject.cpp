#include "beyond/portal/MassClickObject.h"

#include "beyond/sky/looks/SkyLooks.h"
#include "core/GameController.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "simulations/hub/Doors.h"
#include "simulations/hub/TappedRock.h"
#include "simulations/rules/BlackHole.h"
#include "simulations/rules/Worlds.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/ScreenHold.h"
#include "tree/cinema/StageHold.h"
#include "tree/nodes/NodeClicker.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

constexpr float RADIUS = 2.3f;

const WorldGate& Portal() { return WorldGate::Of(SimulationOrigin::Beyond); }

// Holds the camera's place and distance while a sound hums, and gives both back at its end.
class Plunge {
public:
    Plunge() : hum(AudioController::getSingleton().PlaySfx("distortionHum"_sound, 0.1f)) {}
    ~Plunge() {
        hum.Cancel();
        if (camera) camera->SetCamDistance(distance);
    }
    Plunge(const Plunge&) = delete;

private:
    SfxHandle hum;
    Ref<CameraHandler> camera = GameController::camHandler;
    float distance = camera->CamDistance();
    Tween fading = CallLater(camera->object(), 5_s, [hum = hum]() mutable { hum.FadeOut(2); });
};

}   // namespace

int MassClickObject::Stage() const {
    constexpr std::array HOLE = {0.0, 0.05, 0.25, 0.65, 0.75, 0.9}, ROCK = {0.0, 0.1, 0.3, 0.45, 0.75, 0.9};
    if (BlackHole::IsAwake()) return Portal().IsCracked() ? STAGES + 2 : STAGES + 1;
    auto isPassed = [progress = Portal().Progress()](double from) { return progress + 1e-9 >= from; };
    return int(std::ranges::count_if(isBeyondClicker ? HOLE : ROCK, isPassed));
}

MassClickObject& MassClickObject::AddTo(SceneObject& tree, bool isBeyondClicker) {
    return AddPlace(tree, "gate to the Beyond", Portal()).Add<MassClickObject>([=](MassClickObject& made) {
        made.isBeyondClicker = isBeyondClicker;
        made.Build();
    });
}

void MassClickObject::Build() {
    AddHolder(Portal(), "black hole", RADIUS, RADIUS);
    hole = &holder->AddChild("hole");
    bar = &NodeRing::AddTo(*holder);
    infall = &holder->AddChild("infall").Add<ParticleSystem>([](ParticleSystem& dust) {
        dust.source = ParticleStyle::Source::Circle;
        dust.extent = Vector3(RADIUS * 1.3f);
        dust.speed = 0;
        dust.lifetime = 1.8f;
        dust.size = {0.06f, 0.2f};
        dust.outwards = -1.4f;
        dust.startColor = {{0, Look::BEYOND}, {1, Look::LIFE}};
        dust.color = {{0, WHITE.WithAlpha(0)}, {0.5f, WHITE}, {1, WHITE.WithAlpha(0)}};
        dust.isInWorld = false;
    });
    Refresh();
}

void MassClickObject::ShowStage(int stage) {
    int before = std::exchange(shownStage, stage);
    if (before == stage) return;
    if (!isBeyondClicker) return ShowRock(stage);
    float size = 0.3f + 0.13f * float(stage);
    if (before == 0) SkyLooks::MakeModel("s_sagittarius_a_star"_id, *hole), hole->SetScale(size);
    growing =
        stage > STAGES ? ScaleTo(*hole, size * 1.4f, 12_s).Ease(OutExpo) : ScaleTo(*hole, size, 0.6_s).Ease(OutBack);
    infall->rate = 4.f * float(stage * stage);
    infall->around = 25.f * float(stage);
}

void MassClickObject::ShowRock(int stage) {
    static const std::vector<const char*> FIGURES[] = {
        {"whole"},       {"chipped"}, {"cracked"}, {"broken"}, {"broken", "glowing"}, {"broken", "glowing"},
        {"nearly_open"}, {"open"}};
    infall->rate = 0;
    for (const auto& before : hole->Children()) before->Destroy();
    for (const char* name : FIGURES[stage - 1]) {
        SceneObject& figure = FindModel(fmt::format("model/rock/{}", name)).Make(*hole);
        figure.SetPosition({0, -1.6f, 0});
        figure.SetScale(3);
        figure.SetRotation(Euler({0, 180, 0}));
    }
}

void MassClickObject::OnFrame() {
    if (isBeyondClicker) return;
    bool shakes = shownStage == STAGES;
    hole->SetPosition(shakes ? RandomWithinOne<Vector3>(engine::random()) * 0.1f : Vector3(0));
}

void MassClickObject::Refresh() {
    holder->SetActive(IsCracking() || Portal().IsStanding());
    bool isAwake = BlackHole::IsAwake();
    int left = isAwake ? *BlackHole::clicksToCrack : Portal().TapsLeft();
    if (!holder->IsActive() || std::exchange(shownTaps, left) == left) return;

    ShowStage(Stage());
    Color color = isAwake ? Look::HIGHLIGHT : Look::BEYOND;
    float fill = isAwake ? float(left) / BlackHole::clickNeededStart : float(Portal().Progress());
    bar->SetLook({.radius = RADIUS, .width = 0.08f, .fill = fill, .color = color, .track = color.WithAlpha(0.15f)});
    ShowNameAndTaps(RADIUS + 0.5f, -RADIUS, left, color);
    for (SceneObject* part : {&labels->object(), &bar->object()}) part->SetActive(left > 0);
}

void MassClickObject::Tap(const Vector3& where) {
    if (!Portal().IsStanding()) return;
    ShowHit({"blackHoleHit1"_sound, Look::BEYOND}, where);
    bool isFinal = BlackHole::IsAwake(), hasCracked = BlackHole::Tap();
    if (isFinal) AudioController::getSingleton().PlaySfx("astralBits"_sound, 0.3f), Glitch();
    else DropGrains(where), ClickTheRock::TryGift(object(), where);
    if (hasCracked) cracking = StartRoutine(CrackCR());
    Refresh();
}

// What a tap has knocked loose falls in with the rest.
void MassClickObject::DropGrains(const Vector3& where) {
    auto count = size_t(engine::random().Range(1, 3));
    infall->Emit(int(count));
    for (Particle& grain : std::span(infall->Particles()).last(count)) grain.position = where - holder->WorldPosition();
}

void MassClickObject::Glitch() const {
    constexpr int LOUD_ONES = 3;
    if (BlackHole::clicksToCrack < LOUD_ONES) cinema().MinorEffect();
    else if (engine::random().Chance(4.0 / 9)) cinema().MinorEffect3(0.1_s);
}

Routine MassClickObject::CrackCR() {
    AudioController::getSingleton().PlaySfx("EntropyBurst"_sound);
    AudioController::getSingleton().PlayBgmInterlude("bgm_beyond_5"_sound);
    GameViewTechTree::SetCurrentInfo(nullptr);
    {
        StageHold stage;
        HudHold hud = ui().HideHud();   // an open side panel would push the hole out of the vortex
        ScreenHold screen;
        Plunge plunge;
        CameraHandler& camera = *GameController::camHandler;
        cinema().MinorEffect3(3_s);
        screen.Effects().vignette.aberration = 12;
        camera.PanTo(object().WorldPosition(), 2);
        co_await 3_s;

        camera.MoveCamDistance(0.1f, 3);
        for (float t = 0; t < 1; t += float(clocks().DeltaTime()) / 5) {
            screen.Effects().vortex.angle = 1080 * t * t;
            screen.Effects().fisheye.strength = Vector2(t * t);
            screen.Effects().fade = BLACK.WithAlpha(std::min(t / 0.9f, 1.f));
            co_await NextFrame();
        }
        // The question comes while the screen is dark, and leads straight into the cutscene.
        stage.LetPlayerAnswer();
        UIEnterLteButton::AskToEnterBeyondFirstTime();
        co_await Until{[] { return !UIBasePanel::HasActivePanels() && !TransitionUI::IsUnderWay(); }};
    }
}

void MassClickObject::SkipTheRock() {
    if (Portal().Crack()) UIEnterLteButton::AskToEnterBeyondFirstTime();
}

void AddBlackHole(SceneObject& tree) {
    MassClickObject& hole = MassClickObject::AddTo(tree);
    SceneObject& door = tree.AddChild("door to the Beyond");
    door.SetPosition(Portal().rock->position);
    door.Add<NodeClicker>([](NodeClicker& made) { made.type = NodeClicker::NodeType::THE_BEYOND; });
    ShowWhile(door, [hole = Ref(hole)] { return Portal().IsOpen() && !(hole && hole->IsCracking()); });
}

}   // namespace game
