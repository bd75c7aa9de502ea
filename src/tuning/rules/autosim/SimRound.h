#pragma once

#include "core/Cry.h"

namespace game {

// One round of automated play, or one further purchase in it. It outlives the items, so it names them.
struct SimRound {
    struct Bought {
        std::string target;
        int count = 1;
    };

    double Prestige = 0;   // reboots before it
    int RoundNum = 0;
    double Time = 0;    // seconds that the round took
    Cry IncomePerSec;   // at its start
    Cry Earnings;
    BigNumber Taps;
    Cry Bank;            // at its end
    Cry TotalEarnings;   // of all rounds
    double TotalTime = 0;
    bool Online = true;
    float Boost = 0;
    std::optional<Bought> Purchase;   // also one that failed
    bool NewPurchase = false;         // the first of an upgrade of the reality engine

    static std::vector<std::string> Headers();
    std::vector<std::string> ToArray() const;
    std::string ToString() const;
};

}   // namespace game
