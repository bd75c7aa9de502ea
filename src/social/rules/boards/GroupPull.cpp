/*
 * Collects the members of one group from a board that holds all groups. Higher groups stand first
 * and each group forms one block, so the work is to hit the block and then walk to both its ends.
 * ViaIndex aims by position and UsingAroundPlayer starts at a player, while Nearby settles for a
 * single page. Each page passes through To, which decodes it and hands it to the next step, and
 * each path ends in Finish, which calls `done` once.
 */
#include "social/rules/boards/GroupPull.h"

#include "core/CrashReporter.h"
#include "social/rules/boards/PatientRead.h"

namespace game {

using namespace engine;
using namespace SegLeaderboardValues;

namespace {

// The limit holds for the jumps of the search and again for the pages of the walks, which both
// directions share.
constexpr int MOST_CALLS = maxNumCallsPerLeaderboardRefresh;

template <class... Arguments>
void Report(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    CrashReporter::LogException("[prize check] SegmentedLeaderboardManager." +
                                fmt::format(text, std::forward<Arguments>(arguments)...));
}

}   // namespace

// A board value holds the group above the score. If the step were 1000, 12345 would be group 12
// with score 345. Scores must stay below the step, or they would spill into the next group.
SegLeaderboardPlayerInfo GroupPull::Decode(const PlayerLeaderboardEntry& entry) {
    constexpr int STEP = EventScoreRequest::GROUP_STEP;
    return {.id = entry.PlayerId,
            .raw_rank = entry.Position,
            .group_id = entry.StatValue / STEP,
            .score = entry.StatValue % STEP};
}

// -- Reads

void GroupPull::GetLeaderboard(GetLeaderboardRequest request, Answer<GetLeaderboardResult> answer) {
    // The lambda keeps its own copy of the request, since failures are reported after this call
    // has returned. Each failed attempt is reported, and the last one a second time as final.
    PatientRead::Send(request, std::move(answer), [request](int attempt, const BackendError& error) {
        Report("GetLeaderboardAfter: GetLeaderboard failed on attempt {} for board '{}', StartPos: {}. Error: {}",
               attempt, request.StatisticName, request.StartPosition, error.GenerateErrorReport());
        if (attempt > PatientRead::MAX_ATTEMPTS)
            Report("GetLeaderboardAfter: GetLeaderboard failed after max attempts ({}) for board '{}', StartPos: {}.",
                   PatientRead::MAX_ATTEMPTS, request.StatisticName, request.StartPosition);
    });
}

void GroupPull::GetLeaderboardAroundPlayer(GetLeaderboardAroundPlayerRequest request,
                                           Answer<GetLeaderboardResult> answer) {
    PatientRead::Send(request, std::move(answer), [board = request.StatisticName](int attempt, const BackendError&) {
        if (attempt > PatientRead::MAX_ATTEMPTS)
            Report(
                "GetLeaderboardAroundPlayerAfter: GetLeaderboardAroundPlayer failed after max attempts ({}) for board "
                "'{}'.",
                PatientRead::MAX_ATTEMPTS, board);
    });
}

void GroupPull::RequestScorePage(int startPosition, int count, Handler handler) {
    GetLeaderboard({board, startPosition, count}, To(handler));
}

void GroupPull::RequestScorePageUsingLocal(const std::string& playerId, Handler handler) {
    GetLeaderboardAroundPlayer({board, pagination_size, playerId}, To(handler));
}

// Joins a request to the step that takes its page. An upward and a downward request can be under
// way together, so a page that comes after the end is dropped. A failed read ends the whole pull
// without a result, even if some members were already gathered.
Answer<GetLeaderboardResult> GroupPull::To(Handler handler) {
    auto read = [this, handler](const GetLeaderboardResult& result) {
        Entries page;
        std::ranges::transform(result.Leaderboard, std::back_inserter(page), Decode);
        if (done) (this->*handler)(page);
    };
    return {this, read, [this](const BackendError&) { Finish({}); }};
}

// -- Finding the group

void GroupPull::ViaIndex(int from) {
    if (from < 0) return RequestScorePage(0, 1, &GroupPull::GotCurrentCohortResult);
    RequestScorePage(from, pagination_size, &GroupPull::GotCohortSearchResults);
}

// Walks from player to player instead of by rank, which needs no estimate of the groups' sizes. It
// is also the way out when the search by position fails.
void GroupPull::UsingAroundPlayer() {
    walksByPlayers = true;
    RequestScorePageUsingLocal("", &GroupPull::GotFirstPage);
}

void GroupPull::Nearby() { RequestScorePageUsingLocal("", &GroupPull::GotNearbyPage); }

void GroupPull::GotCurrentCohortResult(const Entries& top) {
    if (top.empty()) {
        Report(
            "GotCurrentCohortResult: GetLeaderboard for rank 0 returned empty for board '{}'. Cannot determine current "
            "cohort. Aborting search sequence.",
            board);
        return Finish({});
    }
    // The groups of the opening rush fill up side by side, so their sizes are unknown.
    constexpr int LAST_OF_RUSH = normalGroupStartID + openingRushGroups - 1;
    // With a first normal group of 10 and five rush groups, this covers groups 10 to 14. It
    // applies only while the top group is itself no later than the last of them.
    if (top.front().group_id <= LAST_OF_RUSH && group >= normalGroupStartID && group <= LAST_OF_RUSH)
        return UsingAroundPlayer();

    int distance = top.front().group_id - group;
    // The estimate per group grows with the distance. At 1000 places, a padding of 0.5 and a
    // distance of 20 it becomes 1010, and later jumps use it too.
    placesPerGroup += int(float(distance) * cohortSearchPaddingPerCohortDistance);
    // Starting half a page early puts the estimated place in the middle of the page: 20200 becomes
    // 20150 with pages of 100.
    RequestScorePage(std::max(0, distance * placesPerGroup - pagination_size / 2), pagination_size,
                     &GroupPull::GotCohortSearchResults);
}

void GroupPull::GotCohortSearchResults(const Entries& page) {
    // The jump went past the end of the board.
    if (page.empty()) {
        CrashReporter::Breadcrumb("leaderboard", "cohort_search_empty_page", "board=" + board);
        return UsingAroundPlayer();
    }
    bool isBelow = group<page.back().group_id, isAbove = group> page.front().group_id;
    // The page reaches the group or spans the place where it would be. If it has no members there,
    // both ends count as found and the result is an empty group.
    if (!isBelow && !isAbove) return GotFirstPage(page);
    if (++jumps > MOST_CALLS) {
        Report(
            "GotCohortSearchResults: Exceeded max calls ({}) trying to find group {} (skipping {}). Board: '{}'. "
            "Switching to Around Player.",
            MOST_CALLS, group, isBelow ? "high" : "low", board);
        return UsingAroundPlayer();
    }
    // Jumps from the page's nearer edge. If rank 5000 is in group 14 and group 12 is wanted, 1000
    // places per group lead to rank 7000. For a higher group the difference is negative and leads
    // up the board.
    const SegLeaderboardPlayerInfo& nearest = isBelow ? page.back() : page.front();
    RequestScorePage(std::max(0, nearest.raw_rank + (nearest.group_id - group) * placesPerGroup), pagination_size,
                     &GroupPull::GotCohortSearchResults);
}

// -- Walking to the group's ends

void GroupPull::GotFirstPage(const Entries& page) {
    // An empty list is a result: the group has no members. It differs from the missing result
    // after a failure.
    if (page.empty()) return Finish(Entries());
    Gather(page);
    NoteStart(page.front());
    lowest = page.back();
    // Both ends are judged before either walk starts, as one page may hold the whole group.
    foundGroupEnd = lowest.group_id != group;
    if (!foundGroupStart) WalkUp();
    if (!foundGroupEnd) WalkDown();
    CheckIfSearchIsDone();
}

void GroupPull::WalkUp() {
    if (walksByPlayers) return RequestScorePageUsingLocal(highest.id, &GroupPull::GotPageGoingUp);
    // Ends just before the highest entry known. From rank 30 with pages of 100 it asks for the 30
    // entries from rank 0, so pages by rank don't overlap.
    int start = std::max(0, highest.raw_rank - pagination_size);
    RequestScorePage(start, highest.raw_rank - start, &GroupPull::GotPageGoingUp);
}

void GroupPull::WalkDown() {
    if (walksByPlayers) return RequestScorePageUsingLocal(lowest.id, &GroupPull::GotPageGoingDown);
    RequestScorePage(lowest.raw_rank + 1, pagination_size, &GroupPull::GotPageGoingDown);
}

void GroupPull::GotPageGoingUp(const Entries& page) {
    ++pages;
    int added = Gather(page);
    // A page around a player who is already known may bring nobody new. Going on from there would
    // repeat the same request.
    if (page.empty() || (walksByPlayers && added == 0)) foundGroupStart = true;
    else NoteStart(page.front());

    if (!foundGroupStart && pages > MOST_CALLS) {
        Report(
            "GotLeaderboardPageGoingUp{}: Exceeded max calls ({}) searching UP{} for board '{}'. Forcing "
            "FoundStart=true.",
            walksByPlayers ? "AroundPlayer" : "", MOST_CALLS, walksByPlayers ? " (AroundPlayer)" : "", board);
        // The search then ends with the members gathered so far.
        foundGroupStart = true;
    }
    foundGroupStart ? CheckIfSearchIsDone() : WalkUp();
}

void GroupPull::GotPageGoingDown(const Entries& page) {
    ++pages;
    int added = Gather(page);
    // A page around a player may begin in the group above: only its last entry tells where the group ends.
    foundGroupEnd = page.empty() || page.back().group_id != group || (walksByPlayers && added == 0);
    if (!foundGroupEnd && pages > MOST_CALLS) {
        if (!walksByPlayers)
            Report(
                "GotLeaderboardPageGoingDown: Exceeded max calls ({}) searching DOWN for board '{}'. Forcing "
                "FoundEnd=true.",
                MOST_CALLS, board);
        foundGroupEnd = true;
    }
    if (foundGroupEnd) return CheckIfSearchIsDone();
    // Moved on only now, as the next request starts from it.
    lowest = page.back();
    WalkDown();
}

void GroupPull::GotNearbyPage(const Entries& page) {
    Gather(page);
    Finish(std::move(entries));
}

// Keeps only members of the wanted group, and each of them once, since pages around players
// overlap. The number of new ones tells the walks whether they still make progress.
int GroupPull::Gather(const Entries& page) {
    size_t before = entries.size();
    for (const SegLeaderboardPlayerInfo& entry : page) {
        if (entry.group_id == group && seen.insert(entry.id).second) entries.push_back(entry);
    }
    return int(entries.size() - before);
}

void GroupPull::NoteStart(const SegLeaderboardPlayerInfo& first) {
    highest = first;
    // Rank 0 is the top of the board, so nothing can stand above it even if the group matches.
    foundGroupStart = first.group_id != group || first.raw_rank == 0;
}

void GroupPull::CheckIfSearchIsDone() {
    // Each walk calls this at its end, and the first one to finish waits here for the other.
    if (!foundGroupStart || !foundGroupEnd) return;
    LogInfo("[SEG] DONE WITH SEARCH. Found {} players in group", entries.size());
    // The pages were appended as they came, with upper ones often after lower ones.
    std::ranges::sort(entries, {}, &SegLeaderboardPlayerInfo::raw_rank);
    Finish(std::move(entries));
}

void GroupPull::Finish(std::optional<Entries> result) {
    // `done` is emptied before it is called, so it can't run twice, and To recognises late pages
    // by it.
    if (done) std::exchange(done, nullptr)(std::move(result));
}

}   // namespace game
