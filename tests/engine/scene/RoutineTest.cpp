#include "engine/scene/Routine.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "support/Stage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> told;

struct Guard {
    ~Guard() { told.push_back("cleaned"); }
};

Routine Inner() {
    Guard guard;
    co_await 0.1_s;
    told.push_back("inner");
}

Routine Outer() {
    Guard guard;
    told.push_back("begun");
    co_await Inner();
    told.push_back("outer");
    co_await Until{[] { return false; }};
}

Routine Failing() {
    co_await NextFrame();
    throw std::runtime_error("torn");
}

Routine Catching() {
    try {
        co_await Failing();
    } catch (const std::runtime_error&) {
        told.push_back("caught");
    }
}

Routine Following(RoutineHandle other) {
    co_await other;
    told.push_back("followed");
}

class Routines : public Stage {
protected:
    Routines() { told.clear(); }
    struct Host : Component {};
    Host& host = scene.Add("host").Add<Host>();
};

}   // namespace

TEST_F(Routines, RunToTheirFirstWaitAndCleanUpOnEveryEnding) {
    RoutineHandle routine = host.StartRoutine(Outer());
    EXPECT_THAT(told, ElementsAre("begun"));
    Pass(0.15);
    EXPECT_THAT(told, ElementsAre("begun", "inner", "cleaned", "outer"));
    EXPECT_TRUE(routine.IsRunning());
    routine.Stop();
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_EQ(told.size(), 5u);
    EXPECT_EQ(told.back(), "cleaned");
}

TEST_F(Routines, EndWithTheirHostAndLetOthersGoOn) {
    RoutineHandle routine = host.StartRoutine(Outer());
    StartRoutine(Following(routine));
    host.object().SetActive(false);
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_THAT(told, ElementsAre("begun", "cleaned", "cleaned"));
    Pass(0.1);
    EXPECT_EQ(told.back(), "followed");
}

TEST_F(Routines, AnExceptionReachesWhoAwaitsOrTheLog) {
    LogWatch log;
    StartRoutine(Catching());
    StartRoutine(Failing());
    Pass(0.1);
    EXPECT_THAT(told, ElementsAre("caught"));
    EXPECT_EQ(log.Count("torn"), 1);
    EXPECT_EQ(routines().Count(), 0u);
}

TEST_F(Routines, EndWhenWhatTheyWaitForStopsThemOrFails) {
    static RoutineHandle routine;
    static auto stopped = []() -> Routine {
        Guard guard;
        co_await Until{[] { return routine.Stop(), true; }};
        told.push_back("gone on");
    };
    static auto failing = []() -> Routine {
        try {
            co_await Until{[]() -> bool { throw std::runtime_error("torn"); }};
        } catch (const std::runtime_error&) {
            told.push_back("caught");
        }
    };
    routine = StartRoutine(stopped());
    StartRoutine(failing());
    Pass(0.2);
    EXPECT_THAT(told, ElementsAre("cleaned", "caught"));
}

TEST_F(Routines, OfADisabledComponentEndWithItsObject) {
    host.SetEnabled(false);
    RoutineHandle routine = host.StartRoutine(Outer());
    Frame();
    EXPECT_TRUE(routine.IsRunning());
    host.object().SetActive(false);
    EXPECT_FALSE(routine.IsRunning());
}

TEST_F(Routines, WaitForWhateverTellsThatItIsOver) {
    static auto wait = [](Ref<SceneObject> object) -> Routine {
        co_await MoveTo(*object, {4, 0, 0}, 0.2_s);
        co_await world().LoadInBackground("nowhere");
        told.push_back(fmt::format("at {}", object->Position().x));
    };
    LogWatch log;
    StartRoutine(wait(host.object()));
    Pass(0.1);
    EXPECT_TRUE(told.empty());
    Pass(0.3);
    EXPECT_THAT(told, ElementsAre("at 4"));
}

TEST_F(Routines, GameTimeStandsStillAndRealTimeGoesOn) {
    static auto waitGame = []() -> Routine {
        co_await 0.1_s;
        told.push_back("game");
    };
    static auto waitReal = []() -> Routine {
        co_await RealTime{0.1_s};
        told.push_back("real");
    };
    Lock::Hold stillness = clocks().StandStill();
    StartRoutine(waitGame());
    StartRoutine(waitReal());
    Pass(0.2);
    EXPECT_THAT(told, ElementsAre("real"));
    stillness.reset();
    Pass(0.2);
    EXPECT_THAT(told, ElementsAre("real", "game"));
}
