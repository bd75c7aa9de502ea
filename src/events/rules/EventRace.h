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

// Records the finish, once, and then the player's place, if they have a friend to race.
void ShowRaceEnding();
void LogRaceFinishTime(int time);
// The standings have changed: here are the friends, and the player last.
inline engine::Event<const std::vector<FriendInfo>&> OnFriendsRead;
inline engine::Event<int> OnPlaced;   // some seconds after the finish, with the player's place

int PrizeOfPlace(int place);   // in logits
int PlaceToReward();           // the place whose prize waits, also after a restart; 0 if none does
int TakeRacePrize();           // the same prize in logits, which the caller pays
int GiveRacePrize();           // pays it, and saves; answers the amount

}   // namespace EventRace

}   // namespace game
