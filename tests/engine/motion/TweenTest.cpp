#include "engine/motion/Tween.h"

#include <gmock/gmock.h>

#include "support/Stage.h"

using namespace engine;

namespace {

class Tweens : public Stage {
protected:
    SceneObject& object = scene.Add("object");
};

}   // namespace

TEST_F(Tweens, MoveFromWhereTheObjectIsWhenTheDelayHasPassed) {
    int done = 0;
    Tween tween = MoveTo(object, {10, 0, 0}, 1_s).Delay(0.5_s).Then([&] { ++done; });
    Pass(0.3);
    object.SetPosition({2, 0, 0});
    Pass(0.7);
    EXPECT_NEAR(object.Position().x, 6, 1e-4);
    EXPECT_TRUE(IsTweening(object));
    Pass(0.5);
    EXPECT_EQ(object.Position().x, 10);
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(Tweens, EndByAssignmentByCancellingAndWithTheirObject) {
    int done = 0;
    auto start = [&] { return MoveTo(object, {10, 0, 0}, 1_s).Then([&] { ++done; }); };
    Tween held = start();
    Tween first = held;
    held = start();
    EXPECT_FALSE(first.IsRunning());
    EXPECT_TRUE(held.IsRunning());

    CancelTweens(object);
    EXPECT_FALSE(held.IsRunning());
    EXPECT_EQ(done, 0);

    held = start();
    FinishTweens(object);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(object.Position().x, 10);

    held = start();
    object.Destroy();
    Frame();
    held.Finish();
    EXPECT_FALSE(held.IsRunning());
    Pass(2);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(tweens().Count(), 0u);
}

TEST_F(Tweens, MayBeFinishedByTheirOwnSteps) {
    std::string told;
    Tween tween = Drive(object, 1_s, [&](float t) {
                      told += t < 1 ? "half " : "whole ";
                      FinishTweens(object);
                  }).Then([&] { told += "done"; });
    Pass(0.1);
    EXPECT_EQ(told, "half whole done");
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(Tweens, LoopAndComeBack) {
    float value = -1;
    DriveValue(object, 0, 4, 1_s, [&](float at) { value = at; }).PingPong(4);
    Pass(1.5);
    EXPECT_NEAR(value, 2, 1e-4);
    Pass(0.3);
    EXPECT_NEAR(value, 0.8, 1e-4);
    Pass(3);
    EXPECT_EQ(value, 0);
}

TEST_F(Tweens, DelayedCallsKeepToTheirClock) {
    std::string told;
    Lock::Hold stillness = clocks().StandStill();
    CallLater(object, 0.2_s, [&] { told += "game "; });
    CallLater(object, 0.2_s, [&] { told += "real "; }).InRealTime();
    Pass(0.5);
    stillness.reset();
    Pass(0.5);
    EXPECT_EQ(told, "real game ");
}

TEST(Curves, BeginAtNothingAndEndWhole) {
    for (auto* curve :
         {Linear, InQuad, OutQuart, InOutExpo, OutCirc, InOutSine, OutBack, InBack, OutBounce, InOutBounce}) {
        EXPECT_NEAR(curve(0), 0, 1e-6);
        EXPECT_NEAR(curve(1), 1, 1e-6);
    }
    Curve drawn{{0, 0, 0, 2}, {1, 1, 0, 0}};
    EXPECT_FLOAT_EQ(drawn.At(0.5f), 0.75f);
    EXPECT_EQ(drawn.At(-1), 0);
    EXPECT_EQ(drawn.At(5), 1);
}
