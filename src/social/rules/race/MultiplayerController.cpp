#include "social/rules/race/MultiplayerController.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Simulation.h"
#include "events/rules/EventRace.h"
#include "events/rules/EventReports.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/ProfileFacts.h"

namespace game {

using namespace engine;

namespace {

constexpr double SECONDS_BETWEEN_READS = 30;
constexpr int SCORE_TO_SEE_OTHERS = 10;

struct Race {
    bool isOn = false;
    std::vector<Runner> runners;
    std::string board;
    int curEventBoardVersion = -1;
    double nextRead = 0;   // in real time
};
Lasting<Race> race;

ItemInfo* ItemAt(int index) {
    if (index < 0 || size_t(index) >= ItemInfo::items().Size()) return nullptr;
    return std::next(ItemInfo::items().begin(), index)->second;
}

// What each statistic tells of a runner.
using Taker = void (*)(Runner& runner, int value);
const std::unordered_map<std::string_view, Taker> TAKERS = {
    {PlayerStatistics::STAT_EVT_POS,
     [](Runner& runner, int value) {
         runner.hasNoEventPosition = false;
         if (ItemInfo* item = ItemAt(value)) runner.desireItem = item;
     }},
    {PlayerStatistics::STAT_PROD_CUR_A,
     [](Runner& runner, int value) { runner.evt_prod_cur_a = PlayerStatistics::decode(value); }},
    {PlayerStatistics::STAT_MISSION_FINAL, [](Runner& runner, int value) { runner.mission_final = value; }},
    {OwnProfile::STAT_COLOR_ALT, [](Runner& runner, int value) { runner.colorAlt = ProfileColor(value); }},
    {OwnProfile::STAT_COLOR_MAIN, [](Runner& runner, int value) { runner.colorMain = Color::Hex(uint32_t(value)); }},
    {PlayerStatistics::STAT_MISSION_COMPLETE, [](Runner& runner, int value) { runner.mission_collect = value; }},
    {PlayerStatistics::STAT_MISSION_TOTAL, [](Runner& runner, int value) { runner.mission_total = value; }},
    {PlayerStatistics::STAT_EVT_PROG, [](Runner& runner, int value) { runner.evt_prog = value; }},
};

bool IsOfNewestVersion(const StatisticValue& statistic) {
    int newest = PlayerStatistics::LatestVersion(statistic.StatisticName);
    if (statistic.Version > newest)
        PlayerStatistics::OnFindLatestVersionComplete(statistic.StatisticName, statistic.Version);
    return statistic.Version >= newest;
}

void TakeStatistics(Runner& runner) {
    runner.hasNoEventPosition = true;
    runner.isOnBoard = HighScore::isPlayer(runner.friendInfo.FriendId);
    for (const StatisticValue& statistic : runner.friendInfo.Profile.Statistics) {
        if (statistic.StatisticName == race->board) {
            race->curEventBoardVersion = std::max(race->curEventBoardVersion, statistic.Version);
            runner.isOnBoard |= statistic.Version == race->curEventBoardVersion;
        } else if (statistic.StatisticName == PlayerStatistics::STAT_LASTACTIVE_TIMESTAMP) {
            runner.lastactive_timestamp = statistic.Value;
        } else if (auto taker = TAKERS.find(statistic.StatisticName);
                   taker != TAKERS.end() && IsOfNewestVersion(statistic)) {
            taker->second(runner, statistic.Value);
        }
    }
    if (!runner.isOnBoard || SegmentedLeaderboardManager::instance()->GetScore() < SCORE_TO_SEE_OTHERS)
        runner.hasNoEventPosition = true;
    // What the player has reported is as old as their last purchase, and that can be hours ago.
    if (HighScore::isPlayer(runner.friendInfo.FriendId)) runner.lastactive_timestamp = Activity::StampOfNow();
    runner.active_state = Activity::StateOf(runner.lastactive_timestamp);
}

void RankRunners() {
    std::vector<Runner*> ranked;
    for (Runner& runner : race->runners) {
        runner.rank = -1;
        if (runner.isOnBoard) ranked.push_back(&runner);
    }
    std::ranges::stable_sort(ranked, std::greater(), [](const Runner* runner) {
        return runner->HasFinished() ? std::pair(2, runner->mission_final)
                                     : std::pair(int(!runner->hasNoEventPosition), runner->evt_prog);
    });
    if (ranked.size() < 2) return;   // nobody to race
    int rank = 0;
    for (Runner* runner : ranked) runner->rank = ++rank;
}

// A finish that the event has noted counts before the backend tells of it.
void TellEvent(const Runner& player) {
    std::optional<EventRace::Racer>& racer = EventRace::assistant;
    if (!racer) racer.emplace();
    racer->rank = player.rank;
    racer->evt_prod_cur_a = player.evt_prod_cur_a;
    if (player.HasFinished()) racer->mission_final = player.mission_final;
}

// A game that is never closed still knows the player's time of the last event.
void ForgetLastRace() {
    EventRace::assistant->reset();
    std::erase_if(HighScore::playerInfo().Profile.Statistics, [](const StatisticValue& statistic) {
        return statistic.StatisticName == PlayerStatistics::STAT_MISSION_FINAL;
    });
}

void TakeFriends() {
    std::vector<Runner> runners;
    for (const FriendInfo& info : *Friends::friends) {
        const Runner* known = MultiplayerController::GetPlayerAssistant(info.FriendId);
        runners.push_back(known ? *known : Runner());
        runners.back().friendInfo = info;
    }
    race->runners = std::move(runners);
    MultiplayerController::UpdateStatsAndLogic();
}

}   // namespace

void MultiplayerController::Start(Simulation& simulation) {
    race = Race{.isOn = true,
                .board = SegmentedLeaderboardManager::GetCurrentBoardName(),
                .nextRead = clocks().RealTime() + SECONDS_BETWEEN_READS};
    if (EventRun::IsFresh()) ForgetLastRace();
    Friends::OnRead.Connect(&simulation, TakeFriends);
    EventRace::OnFriendsRead.Connect(&simulation, Friends::Keep);
    EventReports::OnMirrored.Connect(&simulation, UpdateStatsAndLogic);
    TakeFriends();
}

void MultiplayerController::EverySecond() {
    if (!race->isOn || race->runners.empty()) return;
    if (clocks().RealTime() >= race->nextRead) {
        race->nextRead = clocks().RealTime() + SECONDS_BETWEEN_READS;
        Friends::GetFriends();
    }
    UpdateStatsAndLogic();
}

void MultiplayerController::End() { race = Race(); }

void MultiplayerController::UpdateStatsAndLogic() {
    for (Runner& runner : race->runners) {
        if (HighScore::isPlayer(runner.friendInfo.FriendId)) runner.friendInfo = HighScore::playerInfo();
        TakeStatistics(runner);
    }
    RankRunners();
    if (const Runner* player = GetPlayerAssistant(BackendLogin::playerId())) TellEvent(*player);
    OnUpdated.Raise();
}

const std::vector<Runner>& MultiplayerController::assistants() { return race->runners; }

const Runner* MultiplayerController::GetPlayerAssistant(std::string_view playerId) {
    auto found = std::ranges::find_if(race->runners,
                                      [&](const Runner& runner) { return runner.friendInfo.FriendId == playerId; });
    return found == race->runners.end() ? nullptr : &*found;
}

int MultiplayerController::GetNewestStatVersion(std::string_view statName) {
    int newest = 0;
    for (const Runner& runner : race->runners) {
        for (const StatisticValue& statistic : runner.friendInfo.Profile.Statistics) {
            if (statistic.StatisticName == statName) newest = std::max(newest, statistic.Version);
        }
    }
    return newest;
}

MultiplayerController::Standing MultiplayerController::StandingOf(const Runner& runner) {
    if (HighScore::isPlayer(runner.friendInfo.FriendId))
        return {SegmentedLeaderboardManager::instance()->GetScore(), EventRun::ChallengeLevel()};
    Standing standing;
    std::string board = race->board + "_global";
    for (const StatisticValue& statistic : runner.friendInfo.Profile.Statistics) {
        if (statistic.StatisticName == board && statistic.Version >= GetNewestStatVersion(board))
            standing.score = statistic.Value;
    }
    // The challenge level that a runner has posted may be that of an earlier event.
    standing.challengeLevel =
        std::clamp(StatisticOf(runner.friendInfo.Profile, EventReports::statNameEnhanceLevel).value_or(1), 1,
                   EventRun::HighestChallengeLevelForScore(standing.score));
    return standing;
}

bool MultiplayerController::bShowAvatars() { return PlayerPrefsUtil::GetInt("ShowAvatars") == 1; }
void MultiplayerController::ToggleAvatarState() { PlayerPrefsUtil::SetInt("ShowAvatars", !bShowAvatars()); }

}   // namespace game
