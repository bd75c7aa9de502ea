// The main simulation: the earth, the tree of life, and what grows in its gardens.

#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "engine/scene/Scene.h"
#include "game/GameController.h"
#include "game/TapEmptySpace.h"
#include "presentation/CameraHandler.h"
#include "presentation/LightData.h"
#include "save/AutoSaver.h"
#include "text/TextCache.h"
#include "tree/DefaultDragHandler.h"
#include "tree/GameViewTechTree.h"
#include "tree/TreeBuilder.h"
#include "tree/WorldTouchHandler.h"
#include "ui/Look.h"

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

void AddTree(SceneObject& world) {
    SceneObject& tree = world.AddChild("Tree");
    tree.Add<GameViewTechTree>();
    tree.Add<LightData>([](LightData& light) { light.sky = "night"; });
    tree.Add<WorldTouchHandler>();
    tree.Add<DefaultDragHandler>();
    tree.Add<TapEmptySpace>();
}

void BuildMain(Scene& scene) {
    SceneObject& world = scene.Add("World");
    world.Add<GameController>();
    world.Add<TreeBuilder>();
    world.Add<AutoSaver>();
    CameraHandler::AddTo(world);
    AddTree(world);
    AddCanvas(scene, "plain hud", 1).object().Add<PlainBank>();
}

const RegisterScene main("main", BuildMain);

}   // namespace

}   // namespace game
