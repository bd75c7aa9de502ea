#include "simulations/SideController.h"

#include "core/SimulationTraits.h"
#include "engine/canvas/Image.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rules/SideSimulation.h"
#include "tree/camera/LightData.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/TreeSky.h"
#include "tree/views/WorldTouchHandler.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;

namespace game {

using enum AbstractDashboard::PanelState;

void SideController::OnCreate() {
    // The player shall find the dashboard of the main simulation as they left it.
    tabOfMain = std::exchange(*DashboardUI::lastPanelState, Dinos);
    GameControllerBase::OnCreate();

    auto usual = TapEmptySpace::TypeFor(SideSimulation::MainCurrency().type);
    for (TapEmptySpace* space : object().GetAllInChildren<TapEmptySpace>(Inactive::Include))
        if (space->type == TapEmptySpace::ClickerType::Zovovaruz) space->type = usual;
}

void SideController::OnDestroy() {
    if (GameController::instance() == this) DashboardUI::lastPanelState = tabOfMain;
    GameControllerBase::OnDestroy();
}

void SideController::ShowStartPlace() {
    GameViewID garden = RunningTraits().garden;
    GameView* tree = GetView(GameViewID::TREE);
    ItemInfo* start = tree && tree->lastCamPos ? nullptr : SideSimulation::StartNode();
    if (!std::exchange(*goStraightToGarden, false) || !GetView(garden)) return LoadView(GameViewID::TREE, start);
    if (tree && start) tree->lastCamPos = start->position;   // where the player will find the tree
    LoadView(garden);
}

void SideController::ShowStartView() {
    ShowStartPlace();
    AudioController& audio = AudioController::getSingleton();
    audio.PlayBgmInterlude(audio.GetIDForBgm());
    ComeOutOfTheDark();
}

void SideController::ComeOutOfTheDark() {
    Image& cover = *ui().black;
    cover.SetColor(BLACK);
    Drive(cover, 1.5_s, [&cover](float t) { cover.SetColor(BLACK.WithAlpha(1 - t)); }).InRealTime();
}

Routine SideController::BeginRank() {
    InputHold input = ui().HoldInput();   // a click in the dark might lead out of this world
    ItemInfo* start = SideSimulation::StartNode();
    GameController::LoadView(GameViewID::TREE, start);
    GameViewTechTree::SetCurrentInfo(start);
    ui().hud->SetState(HudState::Minimized);
    // Behind the black screen the HUD finds its place, for which it needs some frames, however long these are. Then the
    // tree begins in the part that the HUD leaves free.
    for (int frames = 0; frames < 3; ++frames) co_await RealTime{0.2_s};
    if (GameController::currentViewID == GameViewID::TREE) GameController::CurrentView()->SetStartPosition(start);
    FadeTo(*ui().black, 0, 2_s).InRealTime();
}

void SideController::ToggleView() {
    GameViewID garden = RunningTraits().garden;
    LoadView(GameController::currentViewID == garden ? GameViewID::TREE : garden);
}

SceneObject& AddSideTree(SceneObject& world) {
    SceneObject& tree = world.AddChild("Tree");
    tree.Add<GameViewTechTree>();
    tree.Add<LightData>([](LightData& light) { light.sky = "night"; });
    tree.Add<TreeSky>();
    tree.Add<WorldTouchHandler>();
    tree.Add<DefaultDragHandler>();
    tree.Add<TapEmptySpace>();
    return tree;
}

}   // namespace game
