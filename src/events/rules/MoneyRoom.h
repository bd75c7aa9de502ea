#pragma once

#include "core/Cry.h"

namespace game {
struct LTEData;
}

// The rules of the garden of the event about money, whose coins only show them. Each currency has a machine, numbered
// from 0, which stores taps. The machine's lever sends the taps to the prize or, once the prize has enough of them, to
// the bank. All of this is kept in the items "lte_KEY_garden_0" to "_3", and so it is wiped with the event.
namespace game::MoneyRoom {

constexpr size_t MACHINES = 4;
constexpr int MAX_CLICKS = 200, NEW_LIFE_CLICKS = MAX_CLICKS / 5;
constexpr int REQUIRED_CLICKS = 200;   // the taps that each machine gives for the prize
constexpr int PRIZES = 1, CUBES_OF_A_PRIZE = 5;
constexpr double BONUS_SECONDS = 30;

// -- A machine

bool IsOpen(size_t machine);   // the player has a generator of its currency
int Clicks(size_t machine);
bool StoreClick(size_t machine);   // false when the machine is full
void GiveNewLifeBonus(size_t machine);

struct Deposit {
    int clicks = 0;
    std::optional<Cry> bonus{};   // what the bank got; none if the clicks went to the prize
};
Deposit MakeDeposit(size_t machine);   // empties the machine, credits and saves

// -- The prize

double Deposited(size_t machine);   // may be more than REQUIRED_CLICKS
int GetRemainingPrizes();
bool IsPrizeDue();
bool ClaimPrize();   // pays and saves, if a prize is due
// For an event that is over: takes a prize that was due out of the save. False if there was none.
bool TakeUnclaimedPrize(const LTEData& ended);

}   // namespace game::MoneyRoom
