#pragma once

#include "core/Currencies.h"

namespace game {

class ItemInfo;

// The dinosaurs, the Beyond and the events are played alike: progress bars pay, missions lead from rank to rank. These
// functions are about the simulation that runs.
namespace SideSimulation {

const Currency& MainCurrency();   // the currency in which bars are paid, and which taps and keys pay

// Starts a simulation once its save is loaded: bars that were under way run on, and what waits is paid.
void Start();

// The dearest bar that the player owns, else the first of the tree. Null in an event of which nothing is owned.
ItemInfo* StartNode();

}   // namespace SideSimulation

}   // namespace game
