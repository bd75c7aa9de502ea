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
constexpr const char* statNameEnhanceLevel = "evt_info_enhance_level";   // the statistic of the challenge level

void Start(Simulation& simulation);
void Step(double seconds);

// Statistics of the last new thing that the player bought. They are sent with the score of the event's board.
inline engine::Lasting<std::vector<StatisticUpdate>> sendStats;
void SubmitPlayerLastMove(const ItemInfo& item, bool includePos);
inline engine::Event<> OnMirrored;   // BackendLogin::playerInfo has the statistics now
int CalNodeProgress();               // how many nodes of the tree are owned

void RecordEventCubeSpent(int amount);   // what a purchase cost in Varadodiz
void RecordEventTimeFlux();              // a time flux was used

// Lets the statistics of the last event start over. The save remembers that this is due until the backend has taken it.
void ResetEventDataForNewEventStart();

}   // namespace EventReports

}   // namespace game
