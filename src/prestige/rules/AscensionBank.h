#pragma once

#include "prestige/rules/AscensionCanisters.h"

namespace game {

// A bank that pays one bit for each rank that the lifetime total gains while it runs. The game itself pays by
// canisters, and keeps the rank only as a figure: after some reboots, ranks would pay hundreds of times as much.
class AscensionBank {
public:
    // Ranks that were gained before are never paid.
    explicit AscensionBank(AscensionCanisters::Type type)
        : type(type), prestigeAddedToBank(GetPrestigeEarnedThisRound()) {}

    static BigNumber prestiageEarnThisRound() {
        return AscensionBank(AscensionCanisters::Type::Entropy).prestigeAddedToBank;
    }
    BigNumber GetPrestigeEarnedThisRound() const;   // ranks since the last reboot
    float Progress() const;                         // the part of the way to the next rank

    BigNumber Pay();   // answers the ranks that were gained since the last call

private:
    const BigNumber& Total() const;

    AscensionCanisters::Type type;
    BigNumber prestigeAddedToBank;
};

}   // namespace game
