#pragma once

#include "engine/base/Event.h"

namespace game {

class ItemInfo;

// The synthesizer, which makes a Varadodiz now and then until it is full, also while the game is closed. A timer runs
// until it is full; the item "idle_riduvi" holds the Varadodiz that wait. All simulations share both.
class FreeRiduviInit {
public:
    static constexpr int riduviPerTick = 1;
    inline static engine::Event<> OnRiduviStatsUpdated;
    // The synthesizer was emptied or improved. The number is the seconds until it is full again.
    inline static engine::Event<int> OnFullIn;

    static bool IsUnlocked();
    static int riduviMaxTicks();   // the synthesizer's capacity, in charges
    static int timePerCharge();    // in seconds

    static int Waiting();
    static bool IsReady() { return IsUnlocked() && Waiting() > 0; }
    static bool IsFull() { return IsUnlocked() && Waiting() >= riduviMaxTicks() * riduviPerTick; }
    static int GetRiduviEarned();   // the Varadodiz that the timer has brought
    static int TimeTillMax();       // seconds; 0 when the synthesizer is full
    static double TimeTillNextCharge();

    // Pays what waits, twice over for an ad, and saves. Answers how much was paid.
    static int Claim(bool isDoubled = false);

    static void Init();   // called for each new registry of items
    static void UpdateTimer();
    static void CheckForUpgradeBought(const ItemInfo& item);

    // For the debug menu.
    static void ResetTimer();   // empties the synthesizer
    static void DebugSkipTime(int hours, bool full);

private:
    static void UpdateRiduviStats();
    static void RedeemCubes(int numCubes);
};

}   // namespace game
