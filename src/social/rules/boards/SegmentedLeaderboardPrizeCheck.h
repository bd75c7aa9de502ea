#pragma once

#include "core/Singleton.h"
#include "save/SavedValue.h"

namespace game {

struct LTEData;
struct SegLeaderboardRankGroup;

// Once the schedule has gone on to another event, whoever stood on the board of the last one is owed its prize. This
// finds their final place, locks it, and pays when they claim. It checks in every simulation but an event: when the
// simulation starts, after a login, and when the event changes. There is one for as long as the program runs.
class SegmentedLeaderboardPrizeCheck final : public Singleton<SegmentedLeaderboardPrizeCheck> {
public:
    static constexpr const char* KEY_PRIZE_EVENT_KEY = "lastEventPlayedForPrize";
    static constexpr const char* KEY_LAST_REDEEMED_PRIZE_START_TIME = "lastRedeemedPrizeStartTime";

    // The board of the last event that isn't settled yet, or of the current one.
    inline static SavedValue<std::string> lastEventPlayedForPrize{KEY_PRIZE_EVENT_KEY};
    // When the run began that this board is of.
    inline static SavedValue<std::string> lastRedeemedPrizeStartTime{KEY_LAST_REDEEMED_PRIZE_START_TIME};
    // Whether the player has been in an event since then. If not, the points in the save are of an earlier run.
    static bool HasPlayed();
    // The last run that was paid, and the points in it. The player can only go on in it if a clock was wrong.
    inline static SavedValue<std::string> paidScore{"paidEventScore"};

    bool canCollectPrize = false;     // a prize may be owed
    bool prizeCollectReady = false;   // a prize is owed, and the player's place is locked
    const LTEData* oldEventData() const;
    inline static engine::Event<> OnChanged;

    void AskAgain();   // Checks anew as soon as possible. Until then no prize is owed.
    void CheckEvent();

    // Pays and saves. Answers none, and does nothing, unless a prize is ready.
    struct Claimed {
        const SegLeaderboardRankGroup& prize;
        int rank;
    };
    std::optional<Claimed> GivePrize();

    // For testers: the next check finds a prize for this place.
    bool debugForcePrize = false;
    int debugForceRank = 13;
    std::string debugForcePreviousEvent = "evt_seg_board_art";

    static std::string DateTimeToString(engine::TimePoint time);        // "12-31-2026 18:00:00"
    static engine::TimePoint StringToDateTime(std::string_view text);   // the current event's start if unreadable

    void OnFrame() override;

private:
    bool IsRepeatedForTesters() const;
    void TryToGetPrize();
    engine::Routine WaitForPrizeCheck();
    void LockRank();
    void MoveOnToCurrentEvent();
    void SetFlags(bool isOwed, bool isReady);

    std::optional<engine::TimePoint> checkedEvent;   // the start of the event that was current at the last check
    engine::RoutineHandle waiting;
    int lockedLiveRank = -1;
};

}   // namespace game
