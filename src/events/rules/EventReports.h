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

}   // namespace game
