/*
 * Compares the board remembered in the save with the schedule's current one and, where they
 * differ, brings the remembered board to a paid prize. OnFrame starts one check per event start;
 * CheckEvent then either moves the record on to the current event or calls TryToGetPrize. That
 * replays a place locked earlier, or starts a search in the manager and a routine that waits for
 * it and locks the result. GivePrize works only after the lock, when both flags are set. Until the
 * prize is paid or found not to exist, lastEventPlayedForPrize keeps naming the old board, which
 * is what keeps the prize pending.
 */
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/GameScene.h"
#include "core/TimeStamp.h"
#include "economy/TimeManager.h"
#include "engine/base/EnumNames.h"
#include "events/rules/EventSchedule.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"
#include "social/rules/boards/PrizeSegments.h"
#include "social/rules/boards/RankRecord.h"
#include "social/rules/boards/SegmentedLeaderboardManager.h"

namespace game {

using namespace engine;
using Manager = SegmentedLeaderboardManager;

namespace {

// The name of the run that lastEventPlayedForPrize is of. An older game that goes on with this save needs it to pay.
SavedValue<std::string> runOfPrize("eventRunOfPrize");

// "evt_seg_board_art" becomes "art", the key under which the schedule finds the event.
std::string EventOf(const std::string& board) { return ReplaceAll(board, Manager::BOARD_PREFIX, ""); }

// The last run that the player was in, and their points in it.
std::string ScoreInSave() {
    // One more point changes this text, so a paidScore that equals it means that nothing was
    // earned since the payment.
    return fmt::format("{}|{}", LteServer::SAVED_EVENT_ID(), "stat_event_leaderboard_currency"_item->OwnedInt());
}

}   // namespace

const LTEData* SegmentedLeaderboardPrizeCheck::oldEventData() const {
    return LteServer::FindData(EventOf(lastEventPlayedForPrize));
}

bool SegmentedLeaderboardPrizeCheck::HasPlayed() {
    return TimeManager::instance().eventKeys.idleAway >= StringToDateTime(*lastRedeemedPrizeStartTime);
}

void SegmentedLeaderboardPrizeCheck::AskAgain() {
    // An empty checkedEvent equals no start time, so the next frame that passes the other
    // conditions checks again.
    checkedEvent.reset();
    waiting.Stop();
    // A ready prize would hold OnFrame back, so the flags must fall too. A locked place stays in
    // its snapshot and is found again by the new check.
    SetFlags(false, false);
}

void SegmentedLeaderboardPrizeCheck::OnFrame() {
    const LteServerData* current = LteServer::lte();
    // A ready prize blocks further checks, so a change of event can't replace it before the player
    // has claimed it.
    if (!current || checkedEvent == current->startDateTime || prizeCollectReady) return;
    if (GameScene::Simulation() == SimulationOrigin::Invalid || !BackendGateway::IsClientLoggedIn()) return;
    // A player who goes straight into their first event must be known to have played it.
    if (GameScene::IsEventScene() && !(*lastEventPlayedForPrize).empty()) return;
    // Set before the check and kept even if its search fails. The next attempt comes with AskAgain
    // or another event start, not in the next frame.
    checkedEvent = current->startDateTime;
    BackendGateway::UpdateLastActiveTime();
    CheckEvent();
}

void SegmentedLeaderboardPrizeCheck::CheckEvent() {
    if (!LteServer::lte()) return;
    // A routine left from an earlier check could otherwise still lock a rank or clear the flags
    // during this one.
    waiting.Stop();
    if (debugForcePrize) lastEventPlayedForPrize = debugForcePreviousEvent;
    const std::string& last = lastEventPlayedForPrize;
    // An empty text, or one of a single character, counts as no board at all.
    bool isFirstRun = last.size() <= 1;
    // Both halves are needed: the save's points must be of this very board, and they must be the
    // same as when it was paid.
    bool isPaid = Manager::SavedScoreOn(last) > 0 && *paidScore == ScoreInSave();
    if (debugForcePrize || (!isFirstRun && !isPaid && last != Manager::GetCurrentBoardName()) || IsRepeatedForTesters())
        return TryToGetPrize();
    SetFlags(false, false);
    // A place that was locked while the clock was wrong isn't the last one of this event.
    if (RankRecord::TryReadSnapshot(last)) RankRecord::DropSnapshot();
    // This run is already on record. The same board with another start time is a new run and goes
    // on to be recorded.
    if (!isFirstRun && *lastRedeemedPrizeStartTime == DateTimeToString(LteServer::lte()->startDateTime)) return;
    MoveOnToCurrentEvent();
    SaveSystem::QueueSave();
}

// The schedules of testers run one event again and again.
bool SegmentedLeaderboardPrizeCheck::IsRepeatedForTesters() const {
    const std::string& settled = lastRedeemedPrizeStartTime;
    // The length test keeps an unset text from reaching the parser, which would warn and answer
    // the current start.
    return !Constants::IsProduction() && settled.size() >= 3 &&
           LteServer::lte()->startDateTime > StringToDateTime(settled);
}

void SegmentedLeaderboardPrizeCheck::TryToGetPrize() {
    Manager& manager = *Manager::instance();
    const std::string& board = lastEventPlayedForPrize;
    LogInfo("[prize check] try to get prize LAST EVENT: {}", board);
    std::optional<RankRecord::Snapshot> locked = RankRecord::TryReadSnapshot(board);
    if (locked && locked->rank > 0) {
        LogInfo("[prize check] replaying locked prize rank {}", locked->rank);
        manager.ApplyLockedPrizeResult(board, locked->rank, locked->score, locked->groupId);
        // No live rank was read this time, so the prize telemetry gets -1 for it.
        lockedLiveRank = -1;
        return SetFlags(true, true);
    }
    if (locked) {
        LogWarning("[prize check] discarding invalid locked prize rank {} for {}", locked->rank, board);
        RankRecord::DropSnapshot();
    }
    // Owed but not ready: GivePrize refuses in this state, while listeners can already tell that a
    // prize may come.
    SetFlags(true, false);
    // The board is read again: the manager's copy is older than the event's end.
    debugForcePrize ? manager.TriggerDebugSearch(debugForceRank) : manager.TriggerSearchOnly(board);
    // The handle is kept so that AskAgain and CheckEvent can stop the wait.
    waiting = StartRoutine(WaitForPrizeCheck());
}

// Waits without an overall limit: each 15 seconds that pass only write a warning. DONE doesn't
// count while a retry is pending, because the result may still change.
Routine SegmentedLeaderboardPrizeCheck::WaitForPrizeCheck() {
    constexpr int PATIENCE = 15;   // seconds
    const Manager& manager = *Manager::instance();
    auto isDone = [&manager] { return manager.state == Manager::State::DONE && !manager.searchRetryPending; };
    while (!isDone()) {
        double limit = clocks().RealTime() + PATIENCE;
        co_await Until{[isDone, limit] { return isDone() || clocks().RealTime() >= limit; }};
        if (!isDone())
            LogWarning("[prize check] Still waiting for leaderboard - current state: {}, waited >= {} seconds.",
                       NameOf(manager.state), PATIENCE);
    }
    if (manager.myInfo) {
        LockRank();
        co_return;
    }
    // A failed search says nothing about the player's place, so the old board stays on record.
    // Only a search that succeeded without finding the player gives the prize up.
    if (manager.searchFailed) {
        LogWarning("[prize check] leaderboard search failed - keeping prize pending for a later attempt");
    } else {
        LogInfo("[prize check] there is no cohort. User did not participate in that event");
        MoveOnToCurrentEvent();
        SaveSystem::SaveGame();
    }
    SetFlags(false, false);
}

void SegmentedLeaderboardPrizeCheck::LockRank() {
    Manager& manager = *Manager::instance();
    const std::string& board = lastEventPlayedForPrize;
    SegLeaderboardPlayerInfo me = *manager.myInfo;
    // A rank below 1 must not be locked. It would also break the clamp below, whose upper bound
    // has to be at least 1.
    if (me.sorted_rank < 1) {
        std::string report = fmt::format(
            "[prize check] SegmentedLeaderboardPrizeCheck.WaitForPrizeCheck: search for board "
            "'{}' finished without a rank ({}). Keeping prize pending.",
            board, me.sorted_rank);
        LogWarning("{}", report);
        CrashReporter::LogException(report);
        return SetFlags(false, false);
    }
    lockedLiveRank = me.sorted_rank;
    // The better of the live rank and the best one seen wins. Live 15 with best seen 12 gives 12;
    // best seen 20 gives 15, and so does none at all.
    int rank = std::clamp(RankRecord::TryReadBestRankSeen(board).value_or(lockedLiveRank), 1, lockedLiveRank);
    // From here on a new check for this board replays this place instead of searching.
    RankRecord::WriteSnapshot(board, {rank, me.score, me.group_id});
    manager.ApplyLockedPrizeResult(board, rank, me.score, me.group_id);
    SetFlags(true, true);
}

std::optional<SegmentedLeaderboardPrizeCheck::Claimed> SegmentedLeaderboardPrizeCheck::GivePrize() {
    const Manager& manager = *Manager::instance();
    if (!canCollectPrize || !prizeCollectReady || !manager.myInfo || !LteServer::lte()) return {};
    // The rank is copied and the prize is held by reference, both before anything below changes
    // the record.
    Claimed claimed{manager.myRankGroup(), manager.myInfo->sorted_rank};
    Analytics::LogEventPrizeRedeemed(EventOf(lastEventPlayedForPrize), manager.myInfo->group_id, claimed.rank,
                                     claimed.prize.id, lockedLiveRank);
    debugForcePrize = false;
    // Must come before MoveOnToCurrentEvent, which replaces the board asked about here. If the
    // player has been in another event since, the save's points aren't of this board and nothing
    // is noted.
    if (Manager::SavedScoreOn(*lastEventPlayedForPrize) > 0) paidScore = ScoreInSave();
    MoveOnToCurrentEvent();
    PrizeSegments::Grant(claimed.prize);
    // Saves after the grant, so the items and the record that the prize is settled go into the
    // same save.
    SaveSystem::SaveGame();
    SetFlags(false, false);
    return claimed;
}

// Needs a current schedule. Saving is left to the callers: CheckEvent queues it, the others save
// at once.
void SegmentedLeaderboardPrizeCheck::MoveOnToCurrentEvent() {
    lastEventPlayedForPrize = Manager::GetCurrentBoardName();
    lastRedeemedPrizeStartTime = DateTimeToString(LteServer::lte()->startDateTime);
    runOfPrize = LteServer::lte()->name;
    RankRecord::ClearPrizeSnapshot();   // a place in an earlier run of this event wins nothing in the new one
}

void SegmentedLeaderboardPrizeCheck::SetFlags(bool isOwed, bool isReady) {
    // Listeners hear only of real changes, and both flags are set before they are told.
    if (canCollectPrize == isOwed && prizeCollectReady == isReady) return;
    canCollectPrize = isOwed;
    prizeCollectReady = isReady;
    OnChanged.Raise();
}

// DateTimeToString and StringToDateTime turn "2026-12-31 18:00:00" into "12-31-2026 18:00:00" and back.
std::string SegmentedLeaderboardPrizeCheck::DateTimeToString(TimePoint time) {
    std::string iso = WriteIsoTime(time);
    return fmt::format("{}-{} {}", iso.substr(5, 5), iso.substr(0, 4), iso.substr(11, 8));
}

TimePoint SegmentedLeaderboardPrizeCheck::StringToDateTime(std::string_view text) {
    std::optional<TimePoint> time;
    // The fixed positions below rely on this length; a much shorter text would make substr throw.
    // Characters 6 to 9 are the year, 0 to 4 month and day, and from 11 on the time.
    if (text.size() == 19)
        time = ReadIsoTime(fmt::format("{}-{}T{}Z", text.substr(6, 4), text.substr(0, 5), text.substr(11)));
    if (time) return *time;
    LogWarning("[prize check] BAD DATE FORMAT! Returning current event time");
    return LteServer::lte() ? LteServer::lte()->startDateTime : TimePoint();
}

}   // namespace game
