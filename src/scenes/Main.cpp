// The main simulation: the earth, the tree of life, and what grows in its gardens.

#include "economy/Calculator.h"
#include "engine/scene/Scene.h"
#include "game/SimulationScene.h"
#include "simulations/main/MainController.h"
#include "simulations/main/RunTimeNote.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraControllerUtil.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/nodes/SunTile.h"
#include "tree/views/DefaultDragHandler.h"
#include "tree/views/EarthController.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewEarth.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/GeneratorPulse.h"
#include "tree/views/ShowMars.h"
#include "tree/views/ShowMoon.h"
#include "tree/views/TapEmptySpace.h"
#include "tree/views/TreeSky.h"
#include "tree/views/WorldTouchHandler.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

// Fingers move the view. Taps on its empty space pay, or only keep the view from moving by itself.
void AddTouch(SceneObject& view, TapEmptySpace::ClickerType pays = TapEmptySpace::ClickerType::Zovovaruz) {
    view.Add<WorldTouchHandler>();
    view.Add<DefaultDragHandler>();
    view.Add<TapEmptySpace>().type = pays;
}

// Builds the view of the tree with its sky and two suns. The first sun has a fixed place, while
// the idea sun is given the name of a tech to stand beside.
void AddTree(SceneObject& world) {
    SceneObject& tree = world.AddChild("Tree");
    const auto& view = tree.Add<GameViewTechTree>();
    tree.Add<LightData>([](LightData& light) { light.sky = "night"; });
    tree.Add<TreeSky>();
    SceneObject& sun = tree.AddChild("Sun");
    sun.SetPosition({-4.6f, -0.9f, 0});
    sun.Add<SunTile>();
    // The first ideas come from this sun, which stands beside what they buy. The sky around there gives more.
    SceneObject& ideaSun = tree.AddChild("Idea sun");
    ideaSun.Add<SunTile>([](SunTile& tile) {
        tile.type = TapEmptySpace::ClickerType::Idea;
        tile.beside = "tech_abstract_thinking";
    });
    // The idea sun is tied to this condition, which is passed as a function and not as its present
    // value, so it can change while the scene runs.
    ShowWhile(ideaSun, Calculator::HasUnlockedIdeasThisPrestige);
    // Has to come before the next statement, which fetches the TapEmptySpace that AddTouch adds.
    AddTouch(tree);
    // Decides by the point that was tapped, not once for the whole view. The lambda outlives this
    // function, but view refers to the component itself, so the capture holds for as long as that
    // component exists.
    tree.Get<TapEmptySpace>()->typeAt = [&view](Vector2 screenPoint) {
        return view.IsAmongIdeas(screenPoint) ? TapEmptySpace::ClickerType::Idea
                                              : TapEmptySpace::ClickerType::Zovovaruz;
    };
}

void AddRealityEngine(SceneObject& world) {
    SceneObject& engine = world.AddChild("Reality engine");
    engine.Add<GameViewAscension>();
    engine.Add<LightData>([](LightData& light) { light.sky = "night of space"; });
    // None replaces the paying default of AddTouch, so this view handles touches like the others
    // without a reward for taps.
    AddTouch(engine, TapEmptySpace::ClickerType::None);
}

// The planet hangs far off the tree, so that neither is seen from the other.
void AddEarth(SceneObject& world) {
    // Planet, Orbit and Earth view are siblings under the world, so none inherits its place from
    // another. Each is set to this one, and they must move together.
    constexpr Vector3 PLACE(0, 0, -5000);
    SceneObject& planet = world.AddChild("Planet");
    planet.SetPosition(PLACE);
    planet.Add<EarthController>();
    SceneObject& orbit = world.AddChild("Orbit");
    orbit.SetPosition(PLACE);
    orbit.Add<ShowMoon>();
    // The orbit isn't a child of the planet, so the cosmetics have to be handed it. That is why
    // they are added only after the orbit exists.
    planet.Add<CosmeticEarth>().orbit = orbit;
    SceneObject& sun = world.AddChild("Daylight");
    sun.SetRotation(Quill::CameraLogic::CameraControllerUtil::Euler({18, 58, 0}));
    sun.Add<Light>([](Light& light) { light.intensity = 1.05f; });

    SceneObject& earth = world.AddChild("Earth view");
    earth.SetPosition(PLACE);
    const GameViewEarth& view = earth.Add<GameViewEarth>();
    // Height, distance and field of view are taken over from the view when the target is set up,
    // so GameViewEarth has to be added first and remains the one place to change them.
    earth.Add<CameraHandlerTarget>([&](CameraHandlerTarget& whole) {
        whole.followHeight3 = view.viewHeight;
        whole.followCamDist4 = view.camDistance;
        whole.fov = view.fov;
        whole.applySettings = CameraHandlerTarget::ApplySettings::ScriptOnly;
        whole.showReticule2 = false;
    });
    // Needs the camera target that was added just above; before that, Get would have nothing to
    // find.
    earth.Add<ShowMars>().whole = earth.Get<CameraHandlerTarget>();
    earth.Add<LightData>([](LightData& light) {
        light.sky = "night of space";
        light.skyColor = Color::Hex(0x9aa4c4);   // lights what stands around the planet
    });
    AddTouch(earth);
}

// BuildSimulation provides the world object with its MainController and the main tabs. The
// components that serve the whole simulation go on that object itself, and the three views become
// its children.
void BuildMain(Scene& scene) {
    SceneObject& world = BuildSimulation<MainController>(scene, DashboardUI::MainTabs());
    world.Add<GardenLoader>();
    world.Add<GeneratorPulse>();
    world.Add<RunTimeNote>();
    AddTree(world);
    AddRealityEngine(world);
    AddEarth(world);
}

// Both names build the same scene, so a change to BuildMain also changes what the load test runs.
const RegisterScene main("main", BuildMain), loadTest("mainloadtest", BuildMain);

}   // namespace

}   // namespace game
