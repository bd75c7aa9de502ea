#include "engine/system/Application.h"

#include <thread>

#include "support/Stage.h"

using namespace engine;

namespace {

// The running program, in front of a display that can hold up each picture.
class Program : public Stage {
protected:
    // Shows so many pictures, and holds each of them up for so many seconds in turn.
    void Show(int pictures, const std::vector<double>& holdups) {
        Application program;
        int shown = 0;
        ScopedConnection draw = loop().OnDraw.Connect([&] {
            if (++shown > pictures) return program.Quit();
            clock.HoldUp(holdups[size_t(shown) % holdups.size()]);
        });
        program.Run();
    }
};

}   // namespace

TEST_F(Program, GoesOnForAsLongAsADisplayHoldsItUp) {
    constexpr int PICTURES = 20;
    for (const std::vector<double>& holdups : std::vector<std::vector<double>>{
             {1.0 / 60}, {0.25}, {0.3}, {0.5}, {1}, {5}, {30}, {149}, {0.01, 1, 0.3, 12}}) {
        SCOPED_TRACE(holdups.front());
        double longest = 0, before = clocks().RealTime(), held = 0;
        for (int i = 1; i <= PICTURES; ++i) held += holdups[size_t(i) % holdups.size()];
        ScopedConnection frames =
            loop().OnLayout.Connect([&] { longest = std::max(longest, clocks().RealDeltaTime()); });
        Show(PICTURES, holdups);
        EXPECT_NEAR(clocks().RealTime() - before, held, 0.1 + held * 0.01);
        EXPECT_LE(longest, 0.25);
    }
}

// Otherwise a boost that ended meanwhile would be over for all of these frames, and the player would seem to have been
// away.
TEST_F(Program, MakesUpForALongFrameAtTheTimesThatItMissed) {
    clocks() = Clocks();   // the machine's own
    const Clocks wall;
    std::vector<double> late;
    ScopedConnection frames = loop().OnLayout.Connect([&] {
        TimePoint now = wall.Utc();
        late.push_back((now - clocks().Utc()).Seconds());
    });
    Application program;
    int pictures = 0;
    ScopedConnection display = loop().OnDraw.Connect([&] {
        if (++pictures == 1) std::this_thread::sleep_for(std::chrono::milliseconds(600));
        if (pictures == 100) program.Quit();
    });
    program.Run();
    EXPECT_GE(late[1], 0.35 - 1e-3);
    EXPECT_LE(late.back(), 0);
}

TEST_F(Program, GoesOnWhereItWasAfterALongPause) {
    double before = clocks().RealTime();
    Show(2, {3600});
    EXPECT_LT(clocks().RealTime() - before, 1);
}

// What is shown then would pass unseen, and a panel that has just come up would take the next click.
TEST_F(Program, GoesOnWhereItWasAfterAHitch) {
    constexpr int PICTURES = 200;
    std::vector<double> holdups(PICTURES, 0.01);
    holdups.back() = 3;
    double before = clocks().RealTime();
    Show(PICTURES, holdups);
    EXPECT_NEAR(clocks().RealTime() - before, 2, 0.4);
}

TEST_F(Program, BeginsASceneAtItsBeginningHoweverLongItTakes) {
    SceneStandIn slow("slow", [this](Scene&) { clock.HoldUp(20); });
    world().Load("slow");
    double before = clocks().RealTime();
    Show(5, {0.01, 0.01, 20, 0.01, 0.01, 0.01});   // the second picture is its first
    EXPECT_LT(clocks().RealTime() - before, 1);
}

TEST_F(Program, ShowsAPictureNowAndThenWhereFramesTakeLongerThanTheyLast) {
    int frames = 0;
    ScopedConnection slow = loop().OnLayout.Connect([&] {
        ++frames;
        clock.HoldUp(0.3);
    });
    Show(100, {1});
    EXPECT_LE(frames, 2 * 101);
}
