/*
 * Tests movers, spinners, random pickers and animation triggers, mostly on the fixture's object
 * "thing". Pointer events or passing time drive them, and the tests look at places, speeds, active
 * children or the animator's state. Where chance is involved, they check bounds and counts that
 * must hold for any outcome, not particular values.
 */
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "gallery/effects/DraggedSpheres.h"
#include "gallery/effects/NoiseMotion.h"
#include "gallery/effects/RandomPickers.h"
#include "gallery/effects/SpareAnimationTriggers.h"
#include "gallery/effects/SpareMovers.h"
#include "presentation/effects/motion/Rotators.h"
#include "support/Stage.h"
#include "support/WholeGame.h"

using namespace engine;
using namespace game;

class GalleryMotion : public Stage {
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

TEST_F(GalleryMotion, ATreeOfCrystalsNamesTheSpriteThatItLacks) {
    SceneObject& tree = scene.Add("tree");
    auto& leaf = tree.AddChild("leaf").Add<SpriteRenderer>();
    tree.AddChild("bare twig");
    LogWatch log;
    const std::string names[] = {"leaf", "bare twig", "none"};
    // Only the leaf has a sprite. The twig exists without one and "none" doesn't exist at all;
    // both are left out of the result and logged as an error.
    EXPECT_EQ(LegacyProtocolCrystalTreeBehavior::FindSprites(tree, names), std::vector{&leaf});
    EXPECT_EQ(log.Errors(), 2);
}

TEST_F(GalleryMotion, AGlobeIsFlungByTheMouseButNotByATap) {
    AddCamera({0, 0, -2});
    for (bool isOfAnEvent : {false, true}) {
        SceneObject& globe = scene.Add("globe");
        globe.Add<SphereCollider>();
        // The cast is needed because the two branches have different types, which share
        // DragSpinner as their base.
        DragSpinner& spinner =
            isOfAnEvent ? static_cast<DragSpinner&>(globe.Add<LTESpinSphere>()) : globe.Add<SpinSphere>();
        Vector2 at = screen().Center();
        Do({.kind = InputEvent::PointerDown, .position = at});
        // The pointer goes 200 pixels to the right in 20 steps, so there is a speed left to fling
        // with at release.
        for (int i = 0; i < 20; ++i) Do({.kind = InputEvent::PointerMove, .position = at += Vector2(10, 0)});
        Do({.kind = InputEvent::PointerUp, .position = at});
        EXPECT_NEAR(spinner.Speed().x, -0.81f, 0.02f);
        // The camera is at z -2, so the side it sees is the one along -Z.
        EXPECT_GT((globe.Rotation() * -Z_AXIS).x, 0) << "its near side goes with the pointer";

        Pass(12, 0.1);
        // Pressing and releasing at one place must stop the globe entirely, whatever speed the 12
        // seconds have left.
        Do({.kind = InputEvent::PointerDown, .position = screen().Center()});
        Do({.kind = InputEvent::PointerUp, .position = screen().Center()});
        EXPECT_EQ(spinner.Speed(), Vector2(0));
        // The next globe is made at the same place, and this one would catch its pointer.
        globe.SetActive(false);
    }
}

TEST_F(GalleryMotion, WhatMatchesAHeightIsShiftedToTheSideOnce) {
    SceneObject& boat = scene.Add("boat");
    thing.Add<MatchHeight>([&](MatchHeight& match) { match.yTarget = boat, match.offset = {1, 2, 3}; });
    Pass(1);
    boat.SetPosition({9, 5, 9});
    Pass(1);
    // The height is the boat's 5 plus 2, and the boat's x and z don't matter. The offsets 1 and 3
    // appear once though many frames have passed; added in each frame, they would carry the thing
    // away.
    EXPECT_EQ(thing.Position(), Vector3(1, 7, 3));
}

TEST_F(GalleryMotion, AFlatWandererRoamsAlongItsLineNearHome) {
    thing.SetPosition({10, 2, 3});
    thing.Add<Wander_2D>().flat = true;
    float furthest = 0;
    for (int i = 0; i < 400; ++i) {
        Pass(0.25, 0.25);
        furthest = std::max(furthest, std::abs(thing.Position().x - 10));
        // In flat mode only x may change, exactly, so y and z are compared without tolerance.
        ASSERT_EQ(Vector2(thing.Position().y, thing.Position().z), Vector2(2, 3));
    }
    // Staying within 4 of home would also hold for a thing that never moves.
    EXPECT_GT(furthest, 0.1f);
    EXPECT_LE(furthest, 4);
}

TEST_F(GalleryMotion, PickersShowExactlyOneAndPutUpWithNone) {
    auto addThree = [&] {
        SceneObject& holder = scene.Add("holder");
        return ObjectList{holder.AddChild("a"), holder.AddChild("b"), holder.AddChild("c")};
    };
    ObjectList picked = addThree(), switched = addThree(), flipped = addThree();
    thing.Add<Random_Model_Picker>().toggleObjs = picked;
    thing.Add<RandomPrefabSwitcher>([&](RandomPrefabSwitcher& added) { added.prefabs = switched; });
    thing.Add<VoxelAnim>().frames = flipped;
    // A second set with empty lists runs in the same frames, where picking from nothing must do no
    // harm.
    thing.Add<Random_Model_Picker>(), thing.Add<RandomPrefabSwitcher>(), thing.Add<VoxelAnim>();
    for (int i = 0; i < 10; ++i) {
        Pass(0.5);
        for (const ObjectList& list : {picked, switched, flipped})
            EXPECT_EQ(std::ranges::count_if(list, [](auto& object) { return object->IsActive(); }), 1);
    }
}

TEST_F(GalleryMotion, AZooIsReadyButHidden) {
    thing.Add<LoadZoo>().zoo =
        Template("zoo", [](SceneObject& parent) -> SceneObject& { return parent.AddChild("zoo"); });
    Frame();
    ASSERT_TRUE(thing.FindChild("zoo"));
    // The zoo is made ahead of time so that it only needs to be switched on.
    EXPECT_FALSE(thing.FindChild("zoo")->IsActive());
}

TEST_F(GalleryMotion, CopiesFallOutOfStepWithoutFiringTheEventsBetween) {
    int events = 0;
    std::set<float> fractions;
    for (int i = 0; i < 8; ++i) {
        Animator& animator = AddAnimator(scene.Add("volcano"), "volcano");
        animator.OnEvent.Connect([&](const ClipEvent&) { ++events; });
        animator.Play("Volcano_Errupt");
        animator.object().Add<Random_Anim>();
        // Read before any frame, so the differences come from Random_Anim and not from playing.
        fractions.insert(animator.Fraction());
    }
    Frame();
    // Eight random starts may coincide now and then, so more than four different ones are enough.
    EXPECT_GT(fractions.size(), 4u);
    // Jumping into the middle of the clip passes over its earlier events, which must not be made
    // up for in the next frame.
    EXPECT_EQ(events, 0);
}

TEST_F(GalleryMotion, AVolcanoEruptsAtATapButNotAtADragAndFallsAsleepAgain) {
    Animator& animator = AddAnimator(thing, "volcano");
    auto& volcano = thing.Add<Volcano_Anim>();
    // The drag comes first, while the volcano still sleeps; after the tap one couldn't tell
    // whether the drag had been ignored.
    for (bool isDragging : {true, false}) {
        PointerEvent event{.isDragging = isDragging};
        volcano.OnPointerClick(event);
        EXPECT_EQ(animator.IsIn("Volcano_Errupt"), !isDragging);
    }
    Pass(3);
    EXPECT_EQ(animator.State()->name, "Volcano_Dormant");
}
