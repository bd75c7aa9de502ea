#include "events/rules/EventReports.h"

#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "engine/base/Clocks.h"
#include "events/rules/BadgeBoosts.h"
#include "events/rules/EventRun.h"
#include "items/ItemLiterals.h"
#include "missions/rules/MissionController.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "save/SaveSystem.h"

namespace game {

using namespace engine;
using Stats = PlayerStatistics;

namespace EventReports {

namespace {

constexpr double MOVE_DELAY = 0.5, LOGIN_RETRY = 2, FAILURE_RETRY = 60;

struct Pending {
    Ref<ItemInfo> move;   // the last purchase: of several in a row, only the last is reported
    double untilMove = 0, untilReset = 0;
};
Lasting<Pending> pending;
SavedValue<bool> isResetDue("eventDataResetDue");

bool IsNode(const ItemInfo& item) { return item.origin == SimulationOrigin::Event && item.IsSoldInTree(); }
int MinutesOf(TimePoint time) { return int(time.UnixSeconds() / 60); }

void SubmitPlayerLastMoveDelay(ItemInfo& item) {
    if (!IsNode(item) || item.owned() != 1 || !BackendGateway::IsClientLoggedIn()) return;
    pending->move = item;
    pending->untilMove = MOVE_DELAY;
}

void Mirror(std::vector<StatisticUpdate> updates) {
    std::vector<StatisticValue>& known = BackendLogin::playerInfo->Profile.Statistics;
    for (const char* name : {Stats::STAT_EVT_POS, Stats::STAT_EVT_PROG, Stats::STAT_LASTACTIVE_TIMESTAMP}) {
        if (!std::ranges::count(known, name, &StatisticValue::StatisticName)) known.push_back({name});
    }
    updates.push_back({statNameEnhanceLevel, EventRun::ChallengeLevel()});
    for (StatisticValue& statistic : known) {
        auto update = std::ranges::find(updates, statistic.StatisticName, &StatisticUpdate::StatisticName);
        if (update == updates.end()) continue;
        statistic.Value = update->Value;
        if (std::ranges::count(Stats::OF_ONE_EVENT, statistic.StatisticName))
            statistic.Version = Stats::LatestVersion(statistic.StatisticName);
    }
    OnMirrored.Raise();
}

void PostReset(TimePoint begin) {
    UpdatePlayerStatisticsRequest request;
    request.Statistics = {{Stats::STAT_MISSION_COMPLETE, 0},
                          {Stats::STAT_PROD_CUR_A, 0},
                          {Stats::STAT_EVT_PROG, 0},
                          {Stats::STAT_MISSION_FINAL, NO_VALUE},
                          {Stats::STAT_LASTACTIVE_TIMESTAMP, NO_VALUE},
                          {Stats::STAT_EVT_LOCAL_PLAYTIME, 0},
                          {Stats::STAT_MISSION_TOTAL, EventRun::GetTotalMission()},
                          {Stats::STAT_EVT_BEGIN_TIME, MinutesOf(begin)},
                          {Stats::STAT_EVT_TIMEWARPS_USED, 0},
                          {statNameEnhanceLevel, 1},
                          {Stats::STAT_EVT_BADGE_BOOST, BadgeBoostCalculator::GetBadgeBoostForEvent(true).totalBoost}};
    auto done = [](const EmptyResponse&) {
        LogInfo(">>> Event Data reset");
        isResetDue = false;
        SaveSystem::QueueSave();
    };
    auto failed = [](const BackendError&) { LogWarning(">>> Failed to reset event data for player"); };
    BackendGateway::UpdatePlayerStatistics(request, {Simulation::Running(), done, failed}, true);
}

void TryReset() {
    pending->untilReset = BackendLogin::IsLoggedIn() ? FAILURE_RETRY : LOGIN_RETRY;
    if (!BackendLogin::IsLoggedIn()) return;
    LogInfo(">>> Resetting event data for player");
    auto post = [](const GetTimeResult& result) { PostReset(result.Time); };
    auto failed = [](const BackendError&) { LogWarning(">>> Failed to get time in reset event data for player"); };
    BackendGateway::GetTime({}, {Simulation::Running(), post, failed}, true);
}

}   // namespace

void Start(Simulation& simulation) {
    pending = Pending();
    Calculator::OnItemBought.Connect(&simulation, SubmitPlayerLastMoveDelay);
}

void Step(double seconds) {
    if (pending->move && (pending->untilMove -= seconds) <= 0)
        SubmitPlayerLastMove(*std::exchange(pending->move, nullptr), true);
    if (isResetDue && (pending->untilReset -= seconds) <= 0) TryReset();
}

int CalNodeProgress() {
    return int(std::ranges::count_if(
        ItemInfo::items(), [](const auto& entry) { return IsNode(*entry.second) && entry.second->OwnsAnyAmountOf(); }));
}

void SubmitPlayerLastMove(const ItemInfo& item, bool includePos) {
    int index = 0;
    for (auto& [id, each] : ItemInfo::items()) {
        if (each == &item) break;
        ++index;
    }
    std::vector<StatisticUpdate> stats;
    if (includePos) stats.push_back({Stats::STAT_EVT_POS, index});
    stats.push_back({Stats::STAT_PROD_CUR_A, Stats::encode(Calculator::IncomePerSecond().a.ToDouble())});
    stats.push_back({Stats::STAT_EVT_PROG, CalNodeProgress()});
    if (MissionController* missions = MissionController::GetMissionController())
        stats.push_back(
            {Stats::STAT_EVT_LOCAL_PLAYTIME, Stats::Clamped(missions->currentRank().tuningElapsed.ToDouble())});
    stats.push_back({Stats::STAT_LASTACTIVE_TIMESTAMP, MinutesOf(clocks().Utc())});
    sendStats = stats;
    Mirror(std::move(stats));
}

void RecordEventCubeSpent(int amount) { Stats::LogHighScoreStatistic(Stats::STAT_EVT_CUBES_SPENT, amount); }
void RecordEventTimeFlux() { Stats::LogHighScoreStatistic(Stats::STAT_EVT_TIMEWARPS_USED, 1); }

void ResetEventDataForNewEventStart() { isResetDue = true; }

}   // namespace EventReports

}   // namespace game
