#pragma once

#include "online/rules/backend/BackendTypes.h"
#include "social/rules/boards/EventField.h"
#include "social/rules/boards/SegLeaderboardValues.h"

namespace game {

// Reads the entries of one group from an event's board, on which all groups stand one below the other, the newest on
// top. It jumps to where the group should be, and walks from there to both of its ends at once. Where jumping fails, it
// begins at the player's own entry. Answers that come after it has gone are dropped.
class GroupPull : public engine::Mortal {
public:
    using Entries = std::vector<SegLeaderboardPlayerInfo>;
    using Done = std::function<void(std::optional<Entries>)>;   // called once; with none after a failure

    GroupPull(std::string board, int group, Done done) : board(std::move(board)), group(group), done(std::move(done)) {}

    void ViaIndex(int from = -1);   // `from` lay in the group the last time; -1 for no such position
    void UsingAroundPlayer();
    void Nearby();   // reads only the page around the player

    static SegLeaderboardPlayerInfo Decode(const PlayerLeaderboardEntry& entry);
    // Single reads of a board. Their failures are repeated and reported.
    static void GetLeaderboard(GetLeaderboardRequest request, Answer<GetLeaderboardResult> answer);
    static void GetLeaderboardAroundPlayer(GetLeaderboardAroundPlayerRequest request,
                                           Answer<GetLeaderboardResult> answer);

private:
    using Handler = void (GroupPull::*)(const Entries& page);
    void RequestScorePage(int startPosition, int count, Handler handler);
    void RequestScorePageUsingLocal(const std::string& playerId, Handler handler);
    Answer<GetLeaderboardResult> To(Handler handler);

    void GotCurrentCohortResult(const Entries& top);
    void GotCohortSearchResults(const Entries& page);
    void GotFirstPage(const Entries& page);
    void GotPageGoingUp(const Entries& page);
    void GotPageGoingDown(const Entries& page);
    void GotNearbyPage(const Entries& page);
    void WalkUp();
    void WalkDown();
    int Gather(const Entries& page);   // answers how many were new
    void NoteStart(const SegLeaderboardPlayerInfo& first);
    void CheckIfSearchIsDone();
    void Finish(std::optional<Entries> result);

    std::string board;
    int group;
    Done done;

    Entries entries;
    std::unordered_set<std::string> seen;
    SegLeaderboardPlayerInfo highest, lowest;   // the group's first and last place, as far as it is read
    bool foundGroupStart = false, foundGroupEnd = false;
    bool walksByPlayers = false;   // pages are read around players, not by positions
    int placesPerGroup = SegLeaderboardValues::humansPerGroup;
    int jumps = 0, pages = 0;
};

}   // namespace game
