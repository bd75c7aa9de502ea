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

}   // namespace game
