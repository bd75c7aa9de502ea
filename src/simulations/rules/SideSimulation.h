#pragma once

#include <vector>

#include "core/Currencies.h"
#include "core/GameViewID.h"

namespace game {

class ItemInCode;
class ItemInfo;

// The dinosaurs, the Beyond and the events are played alike: progress bars pay, missions lead from rank to rank. This
// is what differs between them as plain data.
struct SideTraits {
    const char* scene;
    GameViewID garden;
    const char* startNode = "";   // the tree opens here while nothing is owned

    const ItemInCode* rank = nullptr;
    std::vector<Cry::FieldSelector> lostAtRankUp{};
    double startGift = 0;                 // of the main currency: enough for the first bar
    const ItemInCode* stored = nullptr;   // science that was won elsewhere and waits for the player
};

namespace SideSimulation {

// Of the one that runs. Its main currency is what bars cost, and what taps and keys pay.
const SideTraits& Traits();
const Currency& MainCurrency();

// What each of them does once its save is loaded: bars that were under way run on, and what waits is paid.
void Start();

// The dearest bar that is owned, else the first of the tree. Null in an event of which nothing is owned.
ItemInfo* StartNode();

}   // namespace SideSimulation

}   // namespace game
