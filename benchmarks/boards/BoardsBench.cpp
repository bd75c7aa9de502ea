/*
 * Times the boards from the smallest step to the largest: a point gained, the making of a field,
 * the avatars of a hundred friends, and a page of ranks. Point and Field call the rules directly,
 * without drawing. Avatars needs a running event and its scene, so it waits for the server's data
 * first, while Page builds its rows itself and hands them to a list.
 */
#include <benchmark/benchmark.h>

#include "../support/Game.h"
#include "events/rules/EventSchedule.h"
#include "social/boards/RankList.h"
#include "social/race/AssistantPlayer.h"
#include "social/rules/boards/FriendLeaderboard.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"
#include "social/rules/profile/Friends.h"
#include "ui/UIManager.h"

namespace game {

namespace {

void Point(benchmark::State& state) {
    Game game;
    SegmentedLeaderboardManager& board = *SegmentedLeaderboardManager::instance();
    board.LoadEventCurrency(false);
    for (auto _ : state) board.IncreaseEventScore(1);
}
BENCHMARK(Point)->Name("boards/a point gained")->Unit(benchmark::kNanosecond);

void Field(benchmark::State& state) {
    std::vector<SegLeaderboardPlayerInfo> entries;
    // The entries are sorted from the best down: rank 0 has 600 points, rank 498 has 102. The ids
    // are padded to 16 hexadecimal digits, so that entry 255 ends in "00ff".
    for (int i = 0; i < state.range(); ++i)
        entries.push_back({.id = fmt::format("{:016x}", i), .raw_rank = i, .score = 600 - i});
    for (auto _ : state) benchmark::DoNotOptimize(MakeField(entries, 600));
}
BENCHMARK(Field)->Name("boards/the field, real players")->Arg(1)->Arg(499)->Unit(benchmark::kMicrosecond);

// A frame of 100 avatars. Once a second the game also looks at the statistics of all of them.
void Avatars(benchmark::State& state) {
    // Set before the game is made, so that it starts within the event. The flag is static, which
    // is why it is taken back at the end.
    LteServer::openedfromDebug = true;
    LteServer::ForceEvent("tea");
    Game game;
    while (!LteServer::loadedData() || Friends::friends->empty()) engine::loop().RunFrame(FRAME);
    engine::world().Load("EventGame");
    while (!engine::FindLoaded<RaceAvatars>()) engine::loop().RunFrame(FRAME);
    for (int i = 0; i < 300; ++i) engine::loop().RunFrame(FRAME);
    SegmentedLeaderboardManager::instance()->IncreaseEventScore(10);
    std::vector<FriendInfo> friends;
    for (int i = 0; i < 100; ++i) {
        // Two statistics that belong to the event and 45 fillers make 47 for each friend, or 4,700
        // for the look at all of them.
        std::vector<StatisticValue> statistics = {{SegmentedLeaderboardManager::GetCurrentBoardName(), 1, 99},
                                                  {"evt_pos", 0, 99}};
        for (int other = 0; other < 45; ++other) statistics.push_back({fmt::format("statistic_{}", other)});
        friends.push_back(
            {.FriendId = fmt::format("{:016x}", i), .Profile = {.DisplayName = "Ada", .Statistics = statistics}});
    }
    // Handed over after the wait for the game's own friends, since a list that arrived later could
    // replace this one.
    Friends::Keep(friends);
    RaceAvatars& avatars = *engine::FindLoaded<RaceAvatars>();
    int frame = 0;
    for (auto _ : state) {
        // First due in the 60th iteration, so the average time contains a sixtieth of its cost.
        if (++frame % 60 == 0) MultiplayerController::UpdateStatsAndLogic();
        avatars.OnFrame();
    }
    // Tells a fast frame from one in which no avatars were there.
    state.counters["shown"] = double(avatars.object().GetAllInChildren<AssistantPlayer>().size());
    LteServer::openedfromDebug = false;
}
BENCHMARK(Avatars)->Name("boards/a frame of 100 friends' avatars")->Unit(benchmark::kMicrosecond);

void Page(benchmark::State& state) {
    Game game;
    RankList& list = RankList::AddTo(ui().GetPanelContainer());
    for (auto _ : state) {
        // Made anew in each iteration, because the list takes the rows over. The random names
        // change the texts, so the list can't profit from having shown the same ones before.
        std::vector<RankRowData> rows;
        for (int i = 1; i <= 101; ++i)
            rows.push_back(RankRowData::SetUpSimScore({"id", fmt::format("player {}", engine::random().Range(0, 1000)),
                                                       "frog", BigNumber(1, i), i, i, true}));
        list.SetRows(std::move(rows));
        // Called by hand, as no loop runs here to do it.
        list.OnAfterFrame();
        ui().Canvas().Paint();
    }
}
BENCHMARK(Page)->Name("boards/a page of 101 rows")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
