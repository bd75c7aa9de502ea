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

    TimerManager::AddTime("CardStore", 1000_s);
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), 100_s) << "the new duration counts from the old start";
    TimerManager::CompleteTimers();
    EXPECT_EQ(TimerManager::GetRemainingTime("CardStore"), 1000_s);
}

TEST(TimerManager, GoesOnAfterTheClockWasSetBack) {
    engine::FakeClocks clock;
    TimerManager::ResetTimers();
    TimerManager::StartTimer("FreeLootbox", 600_s);
    clock.PassUtc(-86400_s * 365);
    EXPECT_EQ(TimerManager::GetRemainingTime("FreeLootbox"), 600_s);
    clock.PassUtc(100_s);
    EXPECT_EQ(TimerManager::GetRemainingTime("FreeLootbox"), 500_s);
}

}   // namespace game
