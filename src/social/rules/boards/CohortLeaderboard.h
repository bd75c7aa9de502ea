#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

// Gives the player company in an event: it lets the player follow up to 14 others who began the event last, tags them,
// and stops following them at the next event. The game only ever deletes a cohort, when a tester purges an event. Its
// requests keep it alive, so that a deletion is completed even if its maker has gone.
class CohortLeaderboard : public std::enable_shared_from_this<CohortLeaderboard> {
public:
    enum class COHORT_LEADERBOARD_STATE { INITIALIZING, LOADING, INACTIVE, REFUSED, ACTIVE, ERROR };
    static constexpr const char* COHORT_EVENT_KEY = "activeEventForCohort";   // a key of the player's data
    static constexpr const char* TAG = "eventCohort";
    static constexpr size_t COHORT_SIZE_LIMIT = 14;

    COHORT_LEADERBOARD_STATE cohortLeaderboardState = COHORT_LEADERBOARD_STATE::INITIALIZING;
    engine::Event<> LeaderboardStateChanged;

    void ConfirmCohortForPlayer();
    void CohortLeaderboardFullReset();
    void CohortLeaderboardDelete(std::function<void()> onComplete = {});

    // --- For tests and tools

    const std::vector<std::string>& GetActiveCohortIds() const { return activeCohortIds; }   // with the player last
    void LoadCohort();
    void OnPlayerEngagedWithEvent();   // the first call reads what the backend has, the next one recruits
    void OptOutCohortForPlayer();

private:
    // Makes an answer that goes on with `next`, or after a failure to the error state.
    template <class Result>
    Answer<Result> Then(std::function<void(const Result&)> next);

    void LoadPlayerData();
    void DetermineCohortState();
    void TakeMembers(const std::vector<FriendInfo>& friends);
    void CohortLeaderboardCreate();
    static engine::Routine AddPlayersToCohortAsync(std::shared_ptr<CohortLeaderboard> cohort,
                                                   std::vector<PlayerLeaderboardEntry> candidates);
    void RemoveMembers(const std::vector<FriendInfo>& friends, std::function<void()> onComplete);
    void ResetData();
    void SetState(COHORT_LEADERBOARD_STATE state);
    void SetErrorState(std::string_view text);

    bool cohortCreateIsRunning = false;
    bool loadedData = false, loadedDataError = false;
    std::string activePlayerCohortEventId;
    bool activePlayerEngagedWithEvent = false;
    std::vector<std::string> activeCohortIds;
};

}   // namespace game
