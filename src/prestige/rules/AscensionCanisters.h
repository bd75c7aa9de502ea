#pragma once

#include "core/Cry.h"

namespace game {

// What a run of the main simulation is worth to the next ones. All that it earns fills two canisters, one with entropy
// and one with ideas, each fill harder than the last. A reboot pays for the fills: with metabits, and with knowledge.
class AscensionCanisters {
public:
    enum class Type : int { Entropy, Idea };

    // The canister of entropy works from the second run on, that of ideas once its compiler was bought.
    static bool IsOpen(Type type);
    static bool IsUnlocked(Type type);   // the canister's compiler is owned
    static bool IsIdeaBitsUnlocked() { return IsUnlocked(Type::Idea); }

    static double FillCount(Type type);   // the fills of this run
    static double GetCombinedFillCount() { return FillCount(Type::Entropy) + FillCount(Type::Idea); }
    static BigNumber FillAmount(Type type);        // what the run has gathered for the next fill
    static BigNumber FillRequirement(Type type);   // what the next fill asks for
    static double GetFillTarget(Type type);        // the part of the next fill that is gathered, from 0 to 1
    static BigNumber BitsOfNextFill(Type type);

    // Completes all fills that were earned.
    static void Fill();
    // Works out anew what the reboot will pay. Upgrades count for fills that are already there, but what these have
    // earned stays when upgrades go.
    static void UpdateBankTotals();
    // What a reboot now would pay. The first run has no canisters yet; its few metabits are a start.
    static BigNumber BitsOnReboot(Type type);
    static BigNumber LifetimeBits(Type type);   // the pay of all reboots so far and the next one
    // The player can pay for a suggested upgrade after a reboot, and not before. In an old run, many upgrades within
    // reach do as well.
    static bool AlertPlayerToReboot();

    // Gives a new world the currencies that upgrades let it begin with, if it has none yet.
    static void RepairStartBonus();
    // Pays for the fills of a run that is over, and answers how much. Each run is paid once; while a run goes on there
    // is nothing to pay.
    static Cry PayForLastRun();

    // How many fills a reboot takes, both canisters together. Each reboot takes more than the last, up to a limit.
    static int GetFillsToReboot();
    static bool HaveEnoughToReboot();
    // Ends the run: its canisters are empty, and what they held waits to be paid.
    static void Empty();

    // --- For tests and tools

    static BigNumber BitsInBank(Type type);
    // The part of the next fill that is gathered, and all that the run has earned. Nothing for an unknown canister.
    static std::pair<double, BigNumber> GetFillTargetValues(Type type);
    static double BaseBits(double fills);   // what the first fills of a run pay together, without upgrades
    // What all reboots have paid. For a beginner it counts as a hundred metabits, or 25 knowledge.
    static BigNumber AdjustedLifetime(Type type);
    // Whether a reboot would pay as much as all before it.
    static bool AlertPlayerToEntrobitReboot() { return BitsOnReboot(Type::Entropy) >= AdjustedLifetime(Type::Entropy); }

    // --- Called by nobody today

    static bool AlertPlayerToIdeaReboot() { return BitsOnReboot(Type::Idea) >= AdjustedLifetime(Type::Idea); }
};

}   // namespace game
