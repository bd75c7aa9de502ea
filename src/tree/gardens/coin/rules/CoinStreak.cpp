/*
 * Counts equal flips in a row and marks an achievement at four counted heads: heads, heads, heads,
 * tails, tails return 0, 1, 2, 1, 2.
 */
#include "tree/gardens/coin/rules/CoinStreak.h"

#include "items/Achievement.h"

namespace game {

int CoinStreak::Count(bool isHeads) {
    constexpr int HEADS_FOR_THE_ACHIEVEMENT = 4;
    if (std::exchange(isFirstFlip, false)) return 0;
    comboCount = std::exchange(lastWasHeads, isHeads) == isHeads ? comboCount + 1 : 1;
    if (isHeads && comboCount >= HEADS_FOR_THE_ACHIEVEMENT) Achievement::Mark("ach_coinflip");
    return comboCount;
}

}   // namespace game
