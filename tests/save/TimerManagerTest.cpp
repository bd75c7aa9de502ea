/*
 * Moves a faked wall clock by hand, backwards too, and checks what is left of timers that were
 * started by name. The timers are static, so each test clears them first, once its fake clock is
 * in place.
 */
#include "save/TimerManager.h"

#include <gtest/gtest.h>

namespace game {

using namespace engine::literals;

TEST(TimerManager, CountsDownOnTheWallClock) {
    engine::FakeClocks clock;
    TimerManager::ResetTimers();
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), 0_s);
    EXPECT_THROW(TimerManager::GetGameTimer("CardStore"), std::out_of_range);

    TimerManager::StartTimer("CardStore", 600_s);
    clock.PassUtc(900_s);
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), -300_s);
    EXPECT_TRUE(TimerManager::TimerExists("CardStore")) << "one that is over stays";

    // AddTime sets the duration rather than adding to it: 1000 - 900 leaves 100, where a sum of
    // 1600 would leave 700.
    TimerManager::AddTime("CardStore", 1000_s);
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), 100_s) << "the new duration counts from the old start";
    TimerManager::CompleteTimers();
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), 1000_s);
}

TEST(TimerManager, LetsTheClockReachAStartThatWasAhead) {
    constexpr engine::Duration HOUR = 3600_s;
    engine::FakeClocks clock;
    TimerManager::ResetTimers();
    TimerManager::FollowClock();
    clock.PassUtc(HOUR * 5);
    TimerManager::StartTimer("FreeLootbox", HOUR * 4);
    TimerManager::StartTimer("RiduviDrip", HOUR * 8);
    // Both starts now lie five hours ahead, and a plain difference would give 4 + 5 = 9 hours for
    // the first timer.
    clock.PassUtc(HOUR * -5);
    auto pass = [&](int hours) {
        for (int minute = 0; minute < hours * 60; ++minute) {
            TimerManager::FollowClock();
            clock.PassUtc(60_s);
        }
    };
    pass(4);
    EXPECT_EQ(TimerManager::GetRemainingTime("FreeLootbox"), 0_s);
    pass(2);
    EXPECT_EQ(TimerManager::GetRemainingTime("FreeLootbox"), HOUR * -2) << "what is over stays so";
    EXPECT_EQ(TimerManager::GetRemainingTime("RiduviDrip"), HOUR * 2);
}

}   // namespace game
