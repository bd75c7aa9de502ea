#include "simulations/hub/TappedRock.h"

#include "core/GameController.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/render/Camera.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "simulations/hub/Doors.h"
#include "simulations/rules/Worlds.h"
#include "tree/camera/CameraHandler.h"
#include "tree/nodes/NodeClicker.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/views/TreeView.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

constexpr float SIZE = 3;
constexpr Vector3 REST(0, -1.6f, 0);

TappedRock::Style TappedRock::OfStone(std::function<void()> onOpened) {
    return {.stages = {{"model/rock/whole", 0, 0.1},
                       {"model/rock/chipped", 0.1, 0.4},
                       {"model/rock/cracked", 0.4, 0.6},
                       {"model/rock/broken", 0.6, 0.9},
                       {"model/rock/glowing", 0.7, 0.9},
                       {"model/rock/nearly_open", 0.9, 1},
                       {"model/rock/open", 1, 2}},
            .hit = [] { return Hit{engine::random().Chance(0.5) ? "rockHit1"_sound : "rockHit2"_sound, Look::LIFE}; },
            .burst = "EntropyBurst"_sound,
            .music = "bgmMarch"_sound,
            .onOpened = std::move(onOpened)};
}

TappedRock& TappedRock::AddTo(SceneObject& tree, const WorldGate& gate, Style style) {
    return AddPlace(tree, "gate " + gate.rock.GetId(), gate).Add<TappedRock>([&](TappedRock& made) {
        made.gate = &gate;
        made.style = std::move(style);
        made.Build();
    });
}

void TappedRock::Build() {
    AddHolder(*gate, "rock " + gate->rock->type, SIZE * 0.62f, SIZE);
    rock = &holder->AddChild("stages");
    rock->SetPosition(REST);
    rock->SetScale(SIZE);
    rock->SetRotation(glm::angleAxis(glm::radians(180.f), Vector3(0, 1, 0)));
    for (const Stage& stage : style.stages) figures.push_back(&FindModel(stage.model).Make(*rock));
    Refresh();
}

const std::string& TappedRock::CountText() const { return labels->Pills().back().text; }

void TappedRock::Refresh() {
    // A save may have all the taps, but not the cracked rock.
    if (gate->IsStanding() && gate->TapsLeft() == 0 && IsActive()) TryToCrack();
    bool isThere = isCracking || gate->IsStanding(), hasAppeared = isThere && !holder->IsActive();
    holder->SetActive(isThere);
    if (auto* view = hasAppeared ? object().GetInParents<TreeView>() : nullptr) view->ShowNews(*gate->rock);
    int left = isCracking ? 0 : gate->TapsLeft();
    if (!holder->IsActive() || std::exchange(shownTaps, left) == left) return;

    double progress = isCracking ? 1 : gate->Progress() + 1e-9;
    for (size_t i = 0; i < figures.size(); ++i)
        figures[i]->SetActive(progress >= style.stages[i].from && progress < style.stages[i].until);
    labels->object().SetActive(!isCracking);
    ShowNameAndTaps(2.35f, -2.1f, left, Look::HIGHLIGHT.WithAlpha(0.6f));
}

void TappedRock::OnFrame() {
    if (!holder->IsActive()) return;
    bool shakes = !isCracking && gate->Progress() >= SHAKES_FROM;
    rock->SetPosition(REST + (shakes ? RandomWithinOne<Vector3>(engine::random()) * 0.05f : Vector3(0)));
}

void TappedRock::Tap(const Vector3& where) {
    if (!gate->IsStanding()) return;
    ShowHit(style.hit(), where);
    OnTapped.Raise(where);
    if (gate->Tap()) ShowCrack();
    Refresh();
}

void TappedRock::TryToCrack() {
    if (gate->Crack()) ShowCrack();
}

void TappedRock::SkipTheRock() {
    if (gate->Crack()) EndCrack();
}

static void Flare(SceneObject& rock) {
    SceneObject& light = AddHalo(rock, BLACK, 3 * SIZE);
    light.SetPosition({0, 0, SIZE});
    Drive(light, 0.5_s, [&light](float t) { SetHaloColor(light, WHITE.Times(t)); }).Ease(OutQuad);
    Drive(light, 1_s, [&light](float t) { SetHaloColor(light, WHITE.Times(1 - t / 2)); }).Delay(1_s);
}

void TappedRock::ShowCrack() {
    isCracking = true;
    shownTaps = -1;   // the number goes, even if it has been 0 since the game was loaded
    if (style.glows) Flare(*holder);
    AudioController::getSingleton().PlaySfx(style.burst);
    AudioController::getSingleton().PlayBgmInterlude(style.music);
    BurstAt(*rock, Look::HIGHLIGHT, 90, SIZE * 0.7f, Vector3(0));
    CallLater(*this, Duration::Seconds(style.showSeconds), [this] { EndCrack(); });
}

void TappedRock::EndCrack() {
    isCracking = false;
    Refresh();
    if (style.onOpened) style.onOpened();
}

void AddDinoRock(SceneObject& tree) {
    const WorldGate& gate = WorldGate::Of(SimulationOrigin::Dinosaurs);
    TappedRock& rock = TappedRock::AddTo(tree, gate, TappedRock::OfStone(UIEnterLteButton::AskToEnterLteFirstTime));

    SceneObject& door = tree.AddChild("door to the dinosaurs");
    door.SetPosition(gate.rock->position);
    door.Add<NodeClicker>([](NodeClicker& made) { made.type = NodeClicker::NodeType::MEZISOIC_VALLEY; });
    ShowWhile(door, [&gate, rock = Ref(rock)] { return gate.IsOpen() && !(rock && rock->IsCracking()); });
}

void ClickTheRock::TryGift(SceneObject& node, const Vector3& where) {
    if (!TryBlackHoleGift()) return;
    BurstAt(node, Look::PREMIUM, 24, 0.8f, where - node.Parent()->WorldPosition());
    AudioController::getSingleton().PlaySfx("VaradodizPurchase"_sound);
    ui().Popups->CryExplosion(Cry::MakeC(1), GameController::camHandler->cam().WorldToScreen(where), 1, true,
                              {.arcStrength = 200});
}

void ClickTheRock::OnCreate() {
    Get<TappedRock>()->OnTapped.Connect(this, [this](const Vector3& where) { TryGift(object(), where); });
}

}   // namespace game
