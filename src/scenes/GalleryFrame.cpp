// The frame that stands around every simulation, with something in each of its places.

#include "economy/Calculator.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/GameScene.h"
#include "items/ItemRegistration.h"
#include "ui/BankGroupUI.h"
#include "ui/Hud.h"
#include "ui/Look.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

// Fills a dashboard panel with twenty rows that differ only in the number after the name. They
// share one picture, one line of facts and one price.
SceneObject& BuildStore(SceneObject& parent) {
    SceneObject& object = AddRect(parent, "store").object();
    object.Add<DashboardPanel>();
    SceneObject& list = Look::AddList(object, "rows");
    for (int i = 1; i <= 20; ++i) {
        Look::StoreRow row = Look::AddStoreRow(list, fmt::format("Jellyfish {}", i), "3 owned · 48K / s",
                                               FindSprite("gallery/jellyfish"));
        Look::AddChip(row.object, "<sprite=0> 62M", Look::MAIN);
    }
    return object;
}
// The name has to match the last field of the entries in TABS, which is how the tabs refer to this
// store.
const RegisterTemplate store("gallery/store", BuildStore);

using enum AbstractDashboard::PanelState;
// All four tabs name the same template, so they differ only in state, title and icon.
constexpr DashboardUI::Tab TABS[] = {{Life, "Life", "ui/icons/life", "gallery/store"},
                                     {Civ, "Civilisation", "ui/icons/ideas", "gallery/store"},
                                     {Achievement, "Achievements", "ui/icons/trophy", "gallery/store"},
                                     {Boost, "Boosts", "ui/icons/time", "gallery/store"}};

// The two buttons are given a colour, a text and a place in one row, but no action of their own.
void AskToLeave() {
    ui().ShowDecisionPanel({.headerText = "Leave the game?",
                            .bodyText = "Life goes on while you are away, a little slower, and waits for you here.",
                            .sprite = FindSprite("ui/icons/time"),
                            .spriteColor = Look::HIGHLIGHT,
                            .buttonParams = {{.color = Look::DISMISS, .text = "Stay", .placeInRow = true},
                                             {.color = Look::MAIN, .text = "Leave", .placeInRow = true}},
                            .dismissOnBackgroundTouch = true});
}

// Has to sit on the object that holds the UIManager, because OnCreate dereferences what Get finds
// there. BuildFrame adds it last, when the hud is already built and assigned.
class FrameShow final : public Component {
public:
    void OnCreate() override {
        UIManager& root = *Get<UIManager>();
        root.Init();
        root.EnableUIInput();
    }
};

void BuildFrame(Scene& scene) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    // The first three of the eight amounts are filled, the first with 12.48 million; the other
    // five are zero.
    Calculator::SetBank({12'480'000, 1340, 35, 0, 0, 0, 0, 0});
    scene.Add("camera").Add<Camera>();
    UIManager& root = BuildUI(scene);
    Hud& hud = BuildHud(root.hudCanvasGroup->object(), TABS);
    root.hud = hud;
    // The two view buttons get no handler. Leave, in the corner, is the one that does something:
    // it opens the panel of AskToLeave.
    Look::AddIconButton(*hud.views, "Tree", FindSprite("ui/icons/tree"), nullptr);
    Look::AddIconButton(*hud.views, "Earth", FindSprite("ui/icons/earth"), nullptr);
    Look::AddIconButton(*hud.corner, "Leave", FindSprite("ui/icons/settings"), AskToLeave);
    root.object().Add<FrameShow>();
}
const RegisterScene frame("gallery frame", BuildFrame);

}   // namespace

}   // namespace game
