#pragma once

#include "core/Cry.h"

namespace game {

// What a run of the main simulation is worth to the next ones. All that it earns fills two canisters, one with entropy
// and one with ideas, each fill harder than the last. A reboot pays for the fills: with metabits, and with knowledge.
class AscensionCanisters {
public:
    enum class Type : int { Entropy, Idea };

    // The first works from the second run on, the other once its compiler was bought.
    static bool IsOpen(Type type);
    static double FillCount(Type type);            // in this run
    static BigNumber FillRequirement(Type type);   // for the next fill
    static double GetFillTarget(Type type);        // how much of it is reached, from 0 to 1

    // Completes all fills that were earned.
    static void Fill();
    // Works out anew what the reboot will pay: upgrades count for fills that are already there.
    static void UpdateBankTotals();
    // What a reboot now would pay. The first run has no canisters yet; its few metabits are a start.
    static BigNumber BitsOnReboot(Type type);
    // The fills pay as much as all reboots before, or a good part of that once the player has earned a lot.
    static bool AreWorthAReboot(Type type);
    static bool AreWorthAReboot() { return AreWorthAReboot(Type::Entropy) || AreWorthAReboot(Type::Idea); }
    // Pays for the fills of a run that is over, and answers how much. Once; while a run goes on there is nothing to
    // pay.
    static Cry PayForLastRun();

    // A reboot takes so many fills of both canisters together. The more there were, the more it takes, up to a point.
    static int GetFillsToReboot();
    static bool HaveEnoughToReboot();
    // The run is over: its canisters are empty, and what they held waits to be paid.
    static void Empty();
};

}   // namespace game
