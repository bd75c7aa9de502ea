#include "achievements/rules/Achievement.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Movers.h"
#include "presentation/effects/motion/NoiseMotion.h"
#include "presentation/effects/motion/Rotators.h"
#include "presentation/effects/motion/Shaker.h"
#include "presentation/effects/motion/SpinSphere.h"
#include "presentation/effects/variety/AnimationTriggers.h"
#include "presentation/effects/variety/RandomPickers.h"
#include "support/Stage.h"
#include "support/WholeGame.h"

using namespace engine;
using namespace game;

class MotionEffects : public Stage {
protected:
    Camera& AddCamera(const Vector3& place) {
        SceneObject& eye = scene.Add("eye");
        eye.SetPosition(place);
        return eye.Add<Camera>();
    }
    static bool Faces(const SceneObject& object, const Vector3& way) {
        return glm::distance(object.WorldRotation() * Z_AXIS, way) < 2e-3f;
    }

    SceneObject& thing = scene.Add("thing");
};

TEST_F(MotionEffects, AShakeEndsWhereItBeganHoweverItEnds) {
    Shaker& shaker = thing.Add<Shaker>();
    const std::map<std::string, std::function<void()>> endings = {
        {"by itself", [&] { Pass(1); }},
        {"aborted", [&] { shaker.Abort(); }},
        {"hidden", [&] { thing.SetActive(false), thing.SetActive(true); }},
        {"by a shake of no length", [&] { shaker.Shake(10, 1, 0); }},
        {"by a shorter one", [&] { shaker.Shake(10, 1, 0.1f), Pass(0.2); }},
        {"by a shorter one after it was aborted", [&] { shaker.Abort(), shaker.Shake(10, 1, 0.1f), Pass(0.2); }}};
    for (const auto& [how, end] : endings) {
        Vector3 rest = thing.Position() + Vector3(3, 1, 0);   // as a layout would move it
        thing.SetPosition(rest);
        shaker.Shake(10, 1, 1);
        Pass(0.2);
        EXPECT_NE(thing.Position(), rest) << how;
        end();
        EXPECT_EQ(thing.Position(), rest) << how;
        Frame();
        EXPECT_EQ(thing.Position(), rest) << how;
    }
}

TEST_F(MotionEffects, WhatShakesOnAPanelStaysAtItsAnchorWhenThePanelGrows) {
    thing.Add<Canvas>();
    CanvasRect& panel = AddRect(thing, "panel").PlaceAt(CENTER, {0, 0}, {100, 40});
    CanvasRect& sign = AddRect(panel.object(), "sign").PlaceAt(TOP_RIGHT, {-5, -5}, {20, 20});
    Frame();
    sign.object().Add<Shaker>().Shake(30, 7, 0.5f);
    Pass(0.1);
    EXPECT_NE(sign.AnchoredPosition(), Vector2(-5, -5));
    panel.SetSizeDelta({300, 40});
    Pass(1);
    EXPECT_EQ(sign.AnchoredPosition(), Vector2(-5, -5));
}

TEST_F(MotionEffects, RotatorsTurnAsFarAtAnyFrameRate) {
    struct Case {
        const char* name;
        std::function<void(SceneObject&)> add;
        Vector3 degrees;   // after a second
    };
    const Case cases[] = {
        {"over the poles", [](SceneObject& o) { o.Add<SpinObject>().rotateSpeed = {150, 0, 0}; }, {150, 0, 0}},
        {"about an axis", [](SceneObject& o) { o.Add<RotationAxisBoost>(); }, {0, 100, 0}},
        {"about none", [](SceneObject& o) { o.Add<SimpleRotator>().axis = {0, 0, 0}; }, {0, 0, 0}},
        {"about its face", [](SceneObject& o) { o.Add<RotationImage>(); }, {0, 0, 100}},
        {"blades", [](SceneObject& o) { o.Add<Droneblades>().blades[0] = o; }, {0, 0, 600}}};
    for (const auto& [name, add, degrees] : cases) {
        for (double frame : {1.0 / 20, 1.0 / 144}) {
            SceneObject& object = scene.Add(name);
            add(object);
            Pass(1, frame);
            EXPECT_NEAR(std::abs(glm::dot(object.Rotation(), Euler(degrees))), 1, 1e-4f) << name;
        }
    }
}

TEST_F(MotionEffects, ATreeOfCrystalsNamesTheSpriteThatItLacks) {
    SceneObject& tree = scene.Add("tree");
    auto& leaf = tree.AddChild("leaf").Add<SpriteRenderer>();
    tree.AddChild("bare twig");
    LogWatch log;
    const std::string names[] = {"leaf", "bare twig", "none"};
    EXPECT_EQ(LegacyProtocolCrystalTreeBehavior::FindSprites(tree, names), std::vector{&leaf});
    EXPECT_EQ(log.Errors(), 2);
}

TEST_F(MotionEffects, BillboardsFollowTheCameraThatIsThere) {
    SceneObject &parallel = scene.Add("parallel"), &switching = scene.Add("switching");
    thing.Add<Billboard>();
    parallel.Add<BillboardBetter>();
    switching.Add<BillboardOnUpdate>().checkForInactiveCamera = true;
    Frame();   // without any camera
    Camera& first = AddCamera({4, 0, 0});
    Frame();
    EXPECT_TRUE(Faces(thing, X_AXIS) && Faces(switching, X_AXIS) && Faces(parallel, Z_AXIS));

    first.SetEnabled(false);
    AddCamera({0, 0, -4});
    Frame();
    EXPECT_TRUE(Faces(thing, X_AXIS) && Faces(switching, -Z_AXIS));
    first.object().Destroy();
    Pass(0.1);
    EXPECT_TRUE(Faces(thing, -Z_AXIS));
}

TEST_F(MotionEffects, AGlobeIsFlungByTheMouseButNotByATap) {
    AddCamera({0, 0, -2});
    for (bool isOfAnEvent : {false, true}) {
        SceneObject& globe = scene.Add("globe");
        globe.Add<SphereCollider>();
        DragSpinner& spinner =
            isOfAnEvent ? static_cast<DragSpinner&>(globe.Add<LTESpinSphere>()) : globe.Add<SpinSphere>();
        Vector2 at = screen().Center();
        Do({.kind = InputEvent::PointerDown, .position = at});
        for (int i = 0; i < 20; ++i) Do({.kind = InputEvent::PointerMove, .position = at += Vector2(10, 0)});
        Do({.kind = InputEvent::PointerUp, .position = at});
        EXPECT_NEAR(spinner.Speed().x, -0.81f, 0.02f);
        EXPECT_GT((globe.Rotation() * -Z_AXIS).x, 0) << "its near side goes with the pointer";

        Pass(12, 0.1);
        Do({.kind = InputEvent::PointerDown, .position = screen().Center()});
        Do({.kind = InputEvent::PointerUp, .position = screen().Center()});
        EXPECT_EQ(spinner.Speed(), Vector2(0));
        globe.SetActive(false);
    }
}

TEST_F(MotionEffects, WhatMatchesAHeightIsShiftedToTheSideOnce) {
    SceneObject& boat = scene.Add("boat");
    thing.Add<MatchHeight>([&](MatchHeight& match) { match.yTarget = boat, match.offset = {1, 2, 3}; });
    Pass(1);
    boat.SetPosition({9, 5, 9});
    Pass(1);
    EXPECT_EQ(thing.Position(), Vector3(1, 7, 3));
}

TEST_F(MotionEffects, AFlatWandererRoamsAlongItsLineNearHome) {
    thing.SetPosition({10, 2, 3});
    thing.Add<Wander_2D>().flat = true;
    float furthest = 0;
    for (int i = 0; i < 400; ++i) {
        Pass(0.25, 0.25);
        furthest = std::max(furthest, std::abs(thing.Position().x - 10));
        ASSERT_EQ(Vector2(thing.Position().y, thing.Position().z), Vector2(2, 3));
    }
    EXPECT_GT(furthest, 0.1f);
    EXPECT_LE(furthest, 4);
}

TEST_F(MotionEffects, PickersShowExactlyOneAndPutUpWithNone) {
    auto addThree = [&] {
        SceneObject& holder = scene.Add("holder");
        return ObjectList{holder.AddChild("a"), holder.AddChild("b"), holder.AddChild("c")};
    };
    ObjectList picked = addThree(), switched = addThree(), flipped = addThree();
    thing.Add<Random_Model_Picker>().toggleObjs = picked;
    thing.Add<RandomPrefabSwitcher>([&](RandomPrefabSwitcher& added) { added.prefabs = switched; });
    thing.Add<VoxelAnim>().frames = flipped;
    thing.Add<Random_Model_Picker>(), thing.Add<RandomPrefabSwitcher>(), thing.Add<VoxelAnim>();
    for (int i = 0; i < 10; ++i) {
        Pass(0.5);
        for (const ObjectList& list : {picked, switched, flipped})
            EXPECT_EQ(std::ranges::count_if(list, [](auto& object) { return object->IsActive(); }), 1);
    }
}

TEST_F(MotionEffects, AZooIsReadyButHidden) {
    thing.Add<LoadZoo>().zoo =
        Template("zoo", [](SceneObject& parent) -> SceneObject& { return parent.AddChild("zoo"); });
    Frame();
    ASSERT_TRUE(thing.FindChild("zoo"));
    EXPECT_FALSE(thing.FindChild("zoo")->IsActive());
}

TEST_F(MotionEffects, CopiesFallOutOfStepWithoutFiringTheEventsBetween) {
    int events = 0;
    std::set<float> fractions;
    for (int i = 0; i < 8; ++i) {
        Animator& animator = AddAnimator(scene.Add("volcano"), "volcano");
        animator.OnEvent.Connect([&](const ClipEvent&) { ++events; });
        animator.Play("Volcano_Errupt");
        animator.object().Add<Random_Anim>();
        fractions.insert(animator.Fraction());
    }
    Frame();
    EXPECT_GT(fractions.size(), 4u);
    EXPECT_EQ(events, 0);
}

TEST_F(MotionEffects, AVolcanoEruptsAtATapButNotAtADragAndFallsAsleepAgain) {
    Animator& animator = AddAnimator(thing, "volcano");
    auto& volcano = thing.Add<Volcano_Anim>();
    for (bool isDragging : {true, false}) {
        PointerEvent event{.isDragging = isDragging};
        volcano.OnPointerClick(event);
        EXPECT_EQ(animator.IsIn("Volcano_Errupt"), !isDragging);
    }
    Pass(3);
    EXPECT_EQ(animator.State()->name, "Volcano_Dormant");
}

using TheApe = WholeGame;

TEST_F(TheApe, EarnsItsAchievementWithItsPoseAndNotBefore) {
    OpenWithoutScene();
    SceneObject& ape = world().Active().Add("ape");
    Animator& animator = AddAnimator(ape, "ape");
    auto& trigger = ape.Add<TiggerZurAnimation>();
    PointerEvent tap;
    for (int taps = 0; taps < 200 && !animator.IsIn("zur"); ++taps) {
        EXPECT_FALSE(Achievement::IsMarked("achievement_dabbing_ape"));
        trigger.OnPointerClick(tap);
    }
    EXPECT_TRUE(Achievement::IsMarked("achievement_dabbing_ape"));
}
