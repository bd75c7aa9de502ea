#pragma once

#include "core/SimulationOrigin.h"
#include "engine/base/Event.h"
#include "items/ItemLiterals.h"

namespace game {

// What stands between the main simulation and one of the others: something on the tree that breaks after many taps.
struct WorldGate {
    SimulationOrigin world;
    const ItemInCode &rock, &taps;   // the player owns the rock once it has cracked
    int clickGoal;
    const ItemInCode& achievement;
    const char* tapsLeftTerm;

    static const WorldGate& Of(SimulationOrigin world);
    static const WorldGate* OfRock(std::string_view item);   // null for any other item

    bool IsOpen() const;      // whether the player may go there
    bool IsCracked() const;   // whether the player may go there, or will as soon as the achievement is announced
    bool IsStanding() const { return !IsCracked() && IsReached(); }
    int RequiredLevel() const;   // the level that the player needs before there is something to tap; 0 for any
    bool IsBehindLevel() const;
    // Whether the player has been told of the golden rock, and knows the gate by that name. This happens before the
    // rock stands on the tree.
    bool IsGoldenRock() const;
    int TapsLeft() const;
    std::string WhatIsLeft() const;   // tells the player what is left to do while the rock stands; "" otherwise
    double Progress() const { return 1 - double(TapsLeft()) / clickGoal; }

    // Counts a tap. True only for the last tap, which cracks the rock.
    bool Tap() const;
    // Makes the player own the rock, opens the world and saves. False if that has happened before.
    bool Crack() const;
    inline static engine::Event<SimulationOrigin> OnCracked;   // raised before the crack is saved

private:
    bool IsReached() const;
};

bool IsWorldOpen(SimulationOrigin world);   // the main world always is
int RankIn(SimulationOrigin world);         // the player's rank in the dinosaurs or the Beyond

// Marks the rock before an open world as broken: players of older versions went there without breaking one.
void HideTheRockStoryItemAfterUnlock(SimulationOrigin world);

// Counts a tap on the black hole. Now and then a tap is worth a Varadodiz, at most a hundred times on a device: true if
// this tap was.
bool TryBlackHoleGift();

// The named timer of the next mission that the player can collect in the Beyond. The other simulations show a dot once
// the timer is over.
inline constexpr const char* AstronomyClaimTimer = "BeyondAstronomyClaim";
bool IsAstronomyClaimDue();

const std::vector<ItemInfo*>& Badges();   // the badges of all events
int UniqueBadgeCount();                   // each kind counts once

}   // namespace game
