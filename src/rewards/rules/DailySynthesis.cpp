/*
 * Counts collections in a statistic and lets a timer of 24 hours run between them; Collect pays by
 * the count, then moves both on.
 */
#include "rewards/rules/DailySynthesis.h"

#include "items/ItemLiterals.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"

using namespace engine;

namespace game {

namespace {

constexpr const char* TIMER = "DailyRiduvi";
constexpr Duration LONGEST_WAIT = Duration::Seconds(86400);

ItemInfo& Collections() { return *"stat_daily_riduvi_day"_item; }

}   // namespace

void DailyRiduviManager::Init() {
    if (!TimerManager::TimerExists(TIMER)) {
        Collections().SetOwned(0);
        TimerManager::StartTimer(TIMER, {});
    } else if (TimeLeft() > LONGEST_WAIT) {
        // Before the first collection there is nothing to wait for, so an overlong wait ends at
        // once; otherwise it is cut to 24 hours.
        TimerManager::StartTimer(TIMER, Collections().OwnsAnyAmountOf() ? LONGEST_WAIT : Duration());
    }
}

Duration DailyRiduviManager::TimeLeft() { return TimerManager::GetRemainingTime(TIMER); }
bool DailyRiduviManager::isDailyRewardAvail() { return TimeLeft() <= Duration(); }
int DailyRiduviManager::DayOfTheWeek() { return std::max(Collections().OwnedInt(), 0) % WEEK; }

int DailyRiduviManager::Collect(bool doubled) {
    Init();
    if (!isDailyRewardAvail()) return 0;
    // The award is worked out before the count goes up: after six collections the day is 6, which
    // pays 5, or 10 when doubled.
    int award = AwardOf(DayOfTheWeek()) * (doubled ? 2 : 1);
    Collections().ModifyOwned(1);
    TimerManager::StartTimer(TIMER, LONGEST_WAIT);
    Grants::GiveUnseen(Reward::Kind::Varadodiz, award);
    SaveSystem::SaveGame();
    return award;
}

}   // namespace game
