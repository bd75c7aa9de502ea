// The main simulation: the earth, the tree of life, and what grows in its gardens.

#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "engine/scene/Scene.h"
#include "game/GameController.h"
#include "game/TapEmptySpace.h"
#include "presentation/CameraControllerUtil.h"
#include "presentation/CameraHandler.h"
#include "presentation/LightData.h"
#include "save/AutoSaver.h"
#include "text/TextCache.h"
#include "tree/DefaultDragHandler.h"
#include "tree/EarthController.h"
#include "tree/GameViewEarth.h"
#include "tree/GameViewTechTree.h"
#include "tree/TreeBuilder.h"
#include "tree/ViewportNavUI.h"
#include "tree/WorldTouchHandler.h"
#include "ui/HudBase.h"
#include "ui/Look.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

// How much there is and what comes in, until the HUD brings its banks.
class PlainBank final : public Component {
public:
    void OnCreate() override {
        SceneObject& glass = Look::AddGlass(object(), "Bank", Look::BUTTON_RADIUS).object();
        RectOf(glass).PlaceAt(TOP_LEFT, {18, -14}, {200, 58});
        amount = &Look::AddName(glass, "");
        rate = &Look::AddNote(glass, "");
        RectOf(amount->object()).Fill({.left = 16, .right = 8, .top = 8, .bottom = 28});
        RectOf(rate->object()).Fill({.left = 16, .right = 8, .top = 32, .bottom = 6});
    }
    void OnFixedStep() override {
        amountText.UpdateText(*amount, {Calculator::bank()});
        rateText.UpdateText(*rate, EconomyLoop::instance().IncomeOfLastSecond().a);
    }

private:
    Label *amount = nullptr, *rate = nullptr;
    ReadableCryCache amountText;
    BigDoubleCacher rateText{[](const BigNumber& income) { return fmt::format("+ {} / s", MakeReadableNumber(income, {.compact = true})); }};
};

// Fingers move the view; taps on its empty space pay.
void AddTouch(SceneObject& view) {
    view.Add<WorldTouchHandler>();
    view.Add<DefaultDragHandler>();
    view.Add<TapEmptySpace>();
}

void AddTree(SceneObject& world) {
    SceneObject& tree = world.AddChild("Tree");
    tree.Add<GameViewTechTree>();
    tree.Add<LightData>([](LightData& light) { light.sky = "night"; });
    AddTouch(tree);
}

// The planet hangs far off the tree, so that neither is seen from the other.
void AddEarth(SceneObject& world) {
    constexpr Vector3 PLACE(0, 0, -5000);
    SceneObject& planet = world.AddChild("Planet");
    planet.SetPosition(PLACE);
    planet.Add<EarthController>();
    SceneObject& sun = world.AddChild("Sun");
    sun.SetRotation(Quill::CameraLogic::CameraControllerUtil::Euler({18, 58, 0}));
    sun.Add<Light>([](Light& light) { light.intensity = 1.05f; });

    SceneObject& earth = world.AddChild("Earth view");
    earth.SetPosition(PLACE);
    earth.Add<GameViewEarth>();
    earth.Add<LightData>([](LightData& light) { light.sky = "night of space"; });
    AddTouch(earth);

    SceneObject& intro = world.AddChild("Intro view");
    intro.SetPosition(PLACE);
    intro.Add<GameViewIntro>();
    intro.Add<LightData>([](LightData& light) { light.sky = "night of space"; });
}

void BuildMain(Scene& scene) {
    SceneObject& world = scene.Add("World");
    world.Add<GameController>();
    world.Add<TreeBuilder>();
    world.Add<AutoSaver>();
    CameraHandler::AddTo(world);
    AddTree(world);
    AddEarth(world);
    UIManager& screens = BuildUI(scene);
    SceneObject& hud = screens.hudCanvasGroup->object();
    AddRect(hud, "bank").object().Add<PlainBank>();
    CanvasRect& places = AddRect(hud, "navigation");
    places.PlaceAt(BOTTOM_LEFT, {18, 18}, {112, 50});
    places.object().Add<ViewportNavUI>();
}

const RegisterScene main("main", BuildMain);

}   // namespace

}   // namespace game
