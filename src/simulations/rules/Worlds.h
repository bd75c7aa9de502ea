#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Event.h"
#include "items/ItemLiterals.h"

namespace game {

// What stands between the main simulation and one of the others: something on the tree that many taps break.
struct WorldGate {
    SimulationOrigin world;
    const ItemInCode &rock, &taps;   // the rock is owned once it has cracked
    int clickGoal;
    const ItemInCode& achievement;

    static const WorldGate& Of(SimulationOrigin world);
    static const WorldGate* OfRock(std::string_view item);   // null for any other item

    bool IsOpen() const;      // the player may go there
    bool IsCracked() const;   // the player may go there, or will as soon as the achievement is announced
    bool IsStanding() const { return !IsCracked() && IsReached(); }
    int RequiredLevel() const;   // of the player, before there is something to tap
    bool IsBehindLevel() const;
    int TapsLeft() const;
    std::string WhatIsLeft() const;   // for the player, while it stands; "" otherwise
    double Progress() const { return 1 - double(TapsLeft()) / clickGoal; }

    // Counts a tap. The last one cracks the rock; true for that one alone.
    bool Tap() const;
    // The rock is owned, the world open and the game saved. False if that has happened before.
    bool Crack() const;
    inline static engine::Event<SimulationOrigin> OnCracked;   // before that save

private:
    bool IsReached() const;
};

bool IsWorldOpen(SimulationOrigin world);   // the main one always is
int RankIn(SimulationOrigin world);         // of the dinosaurs or the Beyond

// Marks the rock before an open world as broken: players of older versions went there without breaking one.
void HideTheRockStoryItemAfterUnlock(SimulationOrigin world);

// Counts a tap on the black hole. Now and then one is worth a Varadodiz, at most a hundred times on a device: true if
// this one was.
bool TryBlackHoleGift();

// When the player can next collect a mission in the Beyond, as a named timer: the other simulations show a dot once it
// is over.
inline constexpr const char* AstronomyClaimTimer = "BeyondAstronomyClaim";
bool IsAstronomyClaimDue();

const std::vector<ItemInfo*>& Badges();   // of all events
int UniqueBadgeCount();                   // each kind counts once

}   // namespace game
