/*
 * Checks how promises hold the modal and camera locks, and how a background tap travels through
 * its listeners in the order they registered. A lock holds until its own promise completes, and a
 * registration ends with Cancel or with its handle.
 */
#include "support/Stage.h"
#include "ui/navigation/GamepadNavExperiment.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;
using Driver = GamepadNavExperiment;
using ControllerLocks = Stage;

TEST_F(ControllerLocks, HoldUntilEachPromiseIsCompletedOnce) {
    Promise first = Driver::CreateModalLock(), second = Driver::CreateModalLock();
    first->Complete();
    // Completing the first promise again must not release the lock that the second still holds.
    first->Complete();
    EXPECT_TRUE(Driver::IsModalLocked());
    EXPECT_FALSE(Driver::IsCameraLocked());
    PromiseUtil::SafeCompletePromise(second);
    EXPECT_FALSE(Driver::IsModalLocked());
}

TEST_F(ControllerLocks, APromiseOfAnEarlierSceneReleasesNoNewerLock) {
    Promise old = Driver::AddCameraLock();
    world().SetActive(world().Create("next"));
    EXPECT_FALSE(Driver::IsCameraLocked());
    Promise newer = Driver::AddCameraLock();
    old->Complete();
    EXPECT_TRUE(Driver::IsCameraLocked());
}

TEST_F(ControllerLocks, TapsGoAsFarAsTheFirstListenerThatConsumesThem) {
    std::string heard;
    auto listen = [&](char name, bool consumes) {
        return Driver::RegisterCustomBackgroundTap([&heard, name](auto&) { heard += name; }, consumes);
    };
    auto a = listen('a', false), b = listen('b', true), c = listen('c', true);
    Driver::SendBackgroundTap({});
    b->Cancel();
    a.reset();
    // The first tap stopped at b. Now a is gone and b cancelled, so c hears this one.
    Driver::SendBackgroundTap({});
    EXPECT_EQ(heard, "abc");
    c.reset();
    EXPECT_FALSE(Driver::SendBackgroundTap({}));
}
