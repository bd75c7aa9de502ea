#include "beyond/rules/AstronomyClaim.h"

#include "beyond/rules/DispatchManager.h"
#include "economy/TimeManager.h"
#include "save/TimerManager.h"
#include "simulations/rules/Worlds.h"
#include "support/FreshItems.h"
#include "support/Stage.h"

namespace game {

using namespace engine::literals;

class AstronomyClaim : public Stage {};

TEST_F(AstronomyClaim, WaitsForTheFirstMissionAtTheSpeedOfTheBoost) {
    FreshItems items(SimulationOrigin::Beyond);
    for (const char* id : {"mission_far", "mission_near"}) {
        ItemInfo::RegisterMe({.type = id, .category = CategoryType::DISPATCH, .levels = {1, 0, 0}});
    }
    ItemInfo::FindItem("mission_far").progress = 1e6;
    ItemInfo& near = ItemInfo::FindItem("mission_near");
    TimeManager::instance().ResetIdleTimer();
    struct Case {
        const char* what;
        double work, boost, wait;
    };
    for (auto [what, work, boost, wait] :
         {Case{"no boost", 7200, 0, 7200}, Case{"ten hours of boost", 7200, 36000, 3600},
          Case{"a boost that ends midway", 7200, 1800, 1800 + 3600}, Case{"twenty hours of boost", 7200, 72000, 1800},
          Case{"nearly done", 10, 0, 140}}) {
        SCOPED_TRACE(what);
        near.progress = work;
        TimerManager::timers().Set(DispatchBoost::TIMER, {engine::clocks().Utc(), engine::Duration::Seconds(boost)});
        SaveAstronomyClaimTime();
        EXPECT_EQ(TimerManager::GetRemainingTime(AstronomyClaimTimer).Seconds(), wait);
    }
    near.levels[0] = -1;
    SaveAstronomyClaimTime();
    EXPECT_EQ(TimerManager::GetRemainingTime(AstronomyClaimTimer), 0_s) << "one can be collected now";
    near.levels[0] = ItemInfo::FindItem("mission_far").levels[0] = 0;
    SaveAstronomyClaimTime();
    EXPECT_FALSE(TimerManager::TimerExists(AstronomyClaimTimer));
}

}   // namespace game
