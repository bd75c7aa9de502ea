#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "online/rules/backend/BackendTypes.h"

namespace game {

class ItemInfo;
class Simulation;

// Tells the backend how the player is getting on in an event, so that their friends can see it.
namespace EventReports {

constexpr int NO_VALUE = -2'000'000'000;

void Start(Simulation& simulation);
void Step(double seconds);

// Of the last new thing that the player bought. They go out with the score of the event's board.
inline engine::Lasting<std::vector<StatisticUpdate>> sendStats;
void SubmitPlayerLastMove(const ItemInfo& item, bool includePos);
inline engine::Event<> OnMirrored;   // BackendLogin::playerInfo has them now
int CalNodeProgress();               // how many nodes of the tree are owned

// The statistics of the last event start over. That stays due, in the save, until the backend has taken it.
void ResetEventDataForNewEventStart();

}   // namespace EventReports

// Friends race each other to the end of an event's missions.
namespace EventRace {

struct Racer {
    int rank = -1;
    int mission_final = EventReports::NO_VALUE;   // the seconds that they took, negated: more is better
    double evt_prod_cur_a = 0;
};
// The player, as whoever ranks the friends keeps them. None while there is no race.
inline engine::Lasting<std::optional<Racer>> assistant;

// Records the finish, once. Only the debug menu ends a race.
void ShowRaceEnding();
void LogRaceFinishTime(int time);
// The standings have changed: here are the friends, and the player last.
inline engine::Event<const std::vector<FriendInfo>&> OnFriendsRead;
inline engine::Event<int> OnPlaced;   // some seconds after the finish, with the player's place

int PrizeOfPlace(int place);   // in logits
int GiveRacePrize();           // pays it for the player's place, clears it and saves; answers how much it was

}   // namespace EventRace

}   // namespace game
