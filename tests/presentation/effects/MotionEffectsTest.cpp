#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/physics/Collider.h"
#include "gallery/effects/SpareBillboards.h"
#include "gallery/effects/SpareMovers.h"
#include "gallery/effects/SpareRotators.h"
#include "items/Achievement.h"
#include "presentation/effects/motion/AnimationTrigger.h"
#include "presentation/effects/motion/Billboards.h"
#include "presentation/effects/motion/Rotators.h"
#include "presentation/effects/motion/Shaker.h"
#include "support/Stage.h"
#include "support/WholeGame.h"
#include "tree/gardens/pieces/TapGags.h"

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
