#pragma once

#include <string>
#include <vector>

#include "core/Cry.h"
#include "engine/base/Color.h"
#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The state of a progress bar at this moment, for the bar's node and its row.
struct BarView {
    static constexpr double TOO_FAST_TO_FILL = 0.29;   // a cycle of fewer seconds is too fast to fill the bar

    enum class State { NotOwned, Idle, Running, Automatic };
    State state = State::NotOwned;
    double cycle = 0;   // in seconds, with cards and boost
    double fill = 0;
    bool spins = false;   // the bar runs too fast for the eye
    engine::Color color, fullSpeedColor;

    static BarView Of(const ItemInfo& bar);

    bool IsRunning() const { return state >= State::Running; }
    double SecondsLeft() const { return cycle * (1 - fill); }
};

// The things that the player can do with a progress bar, whether by its node, its row or a robot.
namespace Bars {

const std::vector<ItemInfo*>& All();   // the bars of the running simulation, in the order of the registry

bool IsStartedByHand(const ItemInfo& item);   // a bar of the player's that stops after each cycle
bool Start(ItemInfo& bar);                    // false if the player doesn't own the bar, or it runs already
inline engine::Event<ItemInfo&> OnStarted;

// Whether a supercharge waits for a tap on the bar; and how many times over the bar pays while a supercharge runs, else
// 1.
bool IsCharged(const ItemInfo& bar);
int SuperSpeed(const ItemInfo& bar);
Cry IncomeOfSupercharges();   // in a second

// -- Levels. Those of the dinosaurs pay mutagen; in the Beyond each is a rank.

bool HasAward(const ItemInfo& bar);
bool HasRankUp(const ItemInfo& bar);
bool IsNextRankNew(const ItemInfo& bar);   // no universe has reached this rank before, and it gets a show of its own

// Takes at most so many of the ranks that wait and were reached before. False if there was no such rank.
bool TakeMinorRankUps(ItemInfo& bar, int most);
inline engine::Event<ItemInfo&> OnMinorRankUp;

// Sets the highest rank to the present one if it is lower: older saves have only the present rank.
void RaiseHighestRank(ItemInfo& bar);

std::string OwnedText(const ItemInfo& bar);   // "12"; in the Beyond "12/25"; behind missions "40%"
float ShareOfLevel(const ItemInfo& bar);      // how far the bar is to the next level
// How many the next level takes; 0 after the last level, and for a bar that isn't owned.
int NextLevelAt(const ItemInfo& bar);

bool HasCardToRaise(const ItemInfo& bar);

}   // namespace Bars

}   // namespace game
