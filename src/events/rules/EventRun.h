#pragma once

#include "core/Currencies.h"
#include "engine/base/Event.h"
#include "events/rules/EventFolders.h"

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;
class Simulation;
struct SaveFile;

// The event that the player is in. All events share one block of the save, which belongs to one run: an event's id with
// the number of its round.
namespace EventRun {

inline const LTEData* Playing() { return LTEData::playing; }   // null outside an event
const Lte_PrefabData* Content();
bool CanBePlayed(const LTEData* event);   // the game has the event, and its tree can be read

// -- For its room

void AddItems(const std::string& event);   // adds the items of the event's tree
void Load(SaveFile& save);                 // wipes what another run has left in the save
void Start(Simulation& simulation);
void Step();
void End();

bool IsFresh();   // this visit began the run
bool IsOver();    // the schedule has gone on to another run
inline engine::Event<> OnOver;

// An item of the tree is the player's for the first time in this run. It is marked as revealed by then.
inline engine::Event<ItemInfo&> OnFirstBought;

// -- Currencies

inline std::span<const Currency> Currencies() { return CurrenciesOf(SimulationOrigin::Event); }
int GetEventCurrencyCount();   // 2 outside an event
// Draws a currency of which the player has some. None if the dice keep missing it.
std::optional<CurrencyType> DrawCurrency();
std::optional<CurrencyType> TapCurrency();   // what taps by key or by the game itself pay: the first, or a drawn one
const engine::Sprite* CurrencyIcon(size_t currency);        // currencies count from 0
const engine::Sprite* SignOfIncome(const ItemInfo& item);   // of what the item earns; null if it earns nothing
bool UseGridLayout();
inline engine::Event<> OnCurrencyIconChanged;

// -- Missions and challenge levels

int GetTotalMission();   // the number of groups; 10 where there are none
int ChallengeLevel();
int HighestChallengeLevelForScore(int score);
constexpr int SCIENCE_REWARD_PER_ENHANCE_LVL = 500;
// The score for finishing this level; -1 stands for the present one.
int GetRewardAmountEnhanceSim(int lvlOverRide = -1);

// -- Beginning anew. Both save; the scene is to be loaded again.

void EnhanceSimulation();   // begins anew at the next challenge level, and counts the score for this one
void PurgeEventData(bool resetBadges);
inline engine::Event<> OnPurged;   // listeners end the player's race

// The highest badge of the event about the telescope that the player has, from 1; 0 if there is none.
int eventProgress();

}   // namespace EventRun

}   // namespace game
