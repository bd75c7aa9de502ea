#pragma once

namespace game {

// How often in a row a coin has shown the same side. The streak isn't saved.
class CoinStreak {
public:
    // Counts a flip and returns the length of the streak; 0 for the very first flip, which doesn't count. The fourth
    // head earns its achievement.
    int Count(bool isHeads);

private:
    int comboCount = 0;
    bool lastWasHeads = false, isFirstFlip = true;
};

}   // namespace game
