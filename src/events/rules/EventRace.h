#pragma once

#include "engine/base/Event.h"
#include "engine/base/Lasting.h"
#include "events/rules/EventReports.h"

namespace game {

// Friends race each other to the end of an event's missions.
namespace EventRace {

struct Racer {
    int rank = -1;
    int mission_final = EventReports::NO_VALUE;   // the seconds that the racer took, negated: more is better
    double evt_prod_cur_a = 0;
};
// The player as a racer, kept up to date by whoever ranks the friends. None while there is no race.
inline engine::Lasting<std::optional<Racer>> assistant;

// Records the finish, once. Only the debug menu ends a race.
void ShowRaceEnding();
void LogRaceFinishTime(int time);
// The standings have changed: here are the friends, and the player last.
inline engine::Event<const std::vector<FriendInfo>&> OnFriendsRead;
inline engine::Event<int> OnPlaced;   // some seconds after the finish, with the player's place

int PrizeOfPlace(int place);   // in logits
int GiveRacePrize();           // pays the prize that waits, and saves; answers the amount

}   // namespace EventRace

}   // namespace game
