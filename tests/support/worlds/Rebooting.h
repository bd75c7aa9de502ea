#pragma once

#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/AscensionCanisters.h"

namespace game {

// Plays the first run until its gate is shown or, with `andOpenIt`, until it opens.
inline void ReachFirstGate(bool andOpenIt) {
    "item_flat_worm"_item->SetOwned(1);
    primaryMissions()->Unit().FindMission("item_flat_worm")->collected = true;
    primaryMissions()->Unit().FindMission("stat_entropy_2")->collected = andOpenIt;
}

inline void SetEntropyFills(double fills) {
    "stat_total_entropy_bit_fill_count"_item->SetOwned(fills);
    "stat_total_entropy_bits_on_reboot"_item->SetOwned(0);
    AscensionCanisters::UpdateBankTotals();
}

inline void SetBits(double metabits, double knowledge = 0) {
    Cry bank = Calculator::bank();
    bank.d = metabits;
    bank.g = knowledge;
    Calculator::RestoreBank(bank);
}

// Sets the number of reboots, and gives the upgrades that the first one pays for.
inline void OwnTheEngine(int reboots = 1) {
    "stat_ascend"_item->SetOwned(reboots);
    for (const char* id : {"a_ascension", "a_entrobit_compiler", "a_life_tap", "re_first_reboot_started"})
        ItemInfo::FindItem(id).SetOwned(1);
}

}   // namespace game
