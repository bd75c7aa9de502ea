#pragma once

#include "core/Cry.h"

namespace game {

// One round of automated play, or one further purchase in it. It outlives the items, so it names them.
struct SimRound {
    struct Bought {
        std::string target;
        int count = 1;
    };

    double Prestige = 0;   // how many reboots came before the round
    int RoundNum = 0;
    double Time = 0;    // seconds that the round took
    Cry IncomePerSec;   // the income at the start of the round
    Cry Earnings;
    BigNumber Taps;
    Cry Bank;            // the bank at the end of the round
    Cry TotalEarnings;   // what all rounds so far have earned
    double TotalTime = 0;
    bool Online = true;
    float Boost = 0;
    std::optional<Bought> Purchase;   // the purchase of the round, also one that failed
    bool NewPurchase = false;         // the player had none of this upgrade of the reality engine before

    static std::vector<std::string> Headers();
    std::vector<std::string> ToArray() const;
    std::string ToString() const;
};

}   // namespace game
