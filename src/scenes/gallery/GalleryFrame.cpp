// The frame that stands around every simulation, with something in each of its places, and questions of every kind:
//
//     deep-time --scene "gallery frame" --long-texts --press Choice --wait 1 --shot choice.png

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "game/TransitionUI.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "online/panels/BackendErrorPanel.h"
#include "online/rules/backend/BackendTypes.h"
#include "scenes/gallery/Gallery.h"
#include "ui/UIManager.h"
#include "ui/hud/BankGroupUI.h"
#include "ui/hud/Hud.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/settings/JukeboxUI.h"

using namespace engine;

namespace game {

namespace {

// Builds a dashboard panel with twenty rows that differ only in their number, so that the list has
// plenty to lay out. The figures in the rows are fixed text and do not follow the bank or any
// item.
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
// The name given here is the one that the entries of TABS refer to; change both together.
const RegisterTemplate store("gallery/store", BuildStore);

using enum AbstractDashboard::PanelState;
// All four tabs share one store template, so they differ only in their panel state, label and
// icon.
constexpr DashboardUI::Tab TABS[] = {{Life, "Life", "ui/icons/life", "gallery/store"},
                                     {Civ, "Civilisation", "ui/icons/ideas", "gallery/store"},
                                     {Achievement, "Achievements", "ui/icons/trophy", "gallery/store"},
                                     {Boost, "Boosts", "ui/icons/time", "gallery/store"}};

// What rooms ask the player, in all its forms.
const std::map<std::string, UIDecisionPanelParams>& Requests() {
    // Built on the first call and kept for the rest of the run. The sprites are thus looked up
    // when the scene is built, not during static initialisation, and the buttons can hold
    // references to the entries. The map is sorted by name, so the buttons come in the order
    // Choice, Light, Question, whatever the order here.
    static const std::map<std::string, UIDecisionPanelParams> requests{
        {"Question",
         {.headerText = "w_delete_msg_1_p1",
          .bodyText = "w_delete_msg_1_p2",
          .sprite = FindSprite("ui/icons/delete"),
          .spriteColor = Look::DANGER,
          .buttonParams = {{.color = Look::BAD, .text = "w_delete_save", .placeInRow = true},
                           {.color = Look::DISMISS, .text = "w_no", .placeInRow = true}},
          .dismissOnBackgroundTouch = true}},
        {"Choice",
         {.headerText = "w_save_error_header",
          .subheaderText = "w_save_error_storage",
          .bodyText = "w_save_none_reads",
          .footerText = "w_save_load_failed",
          .buttonParams = {{.color = Look::MAIN, .text = "w_ok"},
                           {.color = Look::LEVEL, .text = "w_delete_save_cubes"},
                           {.color = Look::DISMISS, .text = "w_cancel"}},
          .showCloseButton = true}},
        {"Light",
         {.headerText = "w_welcome_back",
          .bodyText = "w_save_error_write",
          .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}, {.color = Look::DISMISS, .text = "w_close"}},
          .lightMode = true}},
    };
    return requests;
}

// Sets the simulation, its items and the bank before it builds any interface, then the camera, the
// UI root and the HUD. What follows hangs buttons into the finished HUD: some among its views, the
// others in a row of requests in its main contents.
void BuildFrame(Scene& scene) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    Calculator::SetBank({12'480'000, 1340, 35, 0, 0, 0, 0, 0});
    scene.Add("camera").Add<Camera>();
    UIManager& root = BuildUI(scene);
    Hud& hud = BuildHud(root.hudCanvasGroup->object(), TABS);
    // The gate answers yes to every call, so nothing in this scene holds the panels back through
    // it.
    hud.panelGate = [] { return true; };
    // The root is told of its HUD by hand, since BuildHud is given only the canvas object and the
    // tabs.
    root.hud = hud;
    Look::AddIconButton(*hud.views, "Tree", FindSprite("ui/icons/tree"), nullptr);
    Look::AddIconButton(*hud.views, "Earth", FindSprite("ui/icons/earth"),
                        [] { TransitionUI::Load("lte_beyond", {.subTextStr = "w_welcome_back"}); });
    SceneObject& row = Look::AddRow(hud.mainContents->object(), "requests", 10);
    // Anchored to the lower right corner, 18 units in from both edges, with the buttons aligned to
    // the right.
    RectOf(row).PlaceAt(BOTTOM_RIGHT, {-18, 18}, {300, 50});
    row.Get<HorizontalLayout>()->SetAlignment(RIGHT);
    for (auto& [name, request] : Requests()) {
        // Capturing by reference is possible because the request lives in the static map, which
        // outlasts this function and its loop.
        Look::AddIconButton(row, name, FindSprite("ui/icons/info"), [&request] { ui().ShowDecisionPanel(request); });
    }
    // Shows the same request as the Choice button, but as a full screen panel, so that both forms
    // can be compared. The key must exist in the map, as at() throws for an unknown one.
    Look::AddIconButton(row, "Full", FindSprite("ui/icons/open"),
                        [] { ui().ShowFullScreenPanel(Requests().at("Choice")); });
    Look::AddIconButton(row, "Refusal", FindSprite("ui/icons/info"),
                        [] { ShowBackendErrorToPlayer({.Error = BackendErrorCode::AccountNotFound}); });
    Look::AddIconButton(*hud.views, "Jukebox", FindSprite("ui/icons/music"), JukeboxUI::ShowPopup);
    Look::AddIconButton(*hud.views, "Prize", FindSprite("ui/icons/trophy"), [] {
        // Read at the press and not when the button is built, so the effects follow the present
        // size of the screen. The offsets below spread them around this point to keep them apart;
        // the moving popup, for instance, goes from 300 left of the middle to the middle, 200 off
        // it in height both times.
        Vector2 middle = screen().Center();
        ui().Popups->CryExplosion({3e5, 200, 3, 0, 0, 0, 0, 0}, middle, 60, true, {.randomRadius = 40});
        ui().ShowNote(*"achievement_leave_ocean_floor"_item);
        ui().Popups->ShowCurrencyMessage(CurrencyType::ZEZ, 1.2e4, middle - Vector2(0, 120));
        ui().Popups->ShowUIPopupAndMove("From here to there", middle - Vector2(300, 200), middle - Vector2(0, 200));
        ui().Popups->ShowRankUpParticles(middle + Vector2(300, 0));
    });
    root.object().Add<Gallery::OpenScreens>();
}
const RegisterScene frame("gallery frame", BuildFrame);

}   // namespace

}   // namespace game
