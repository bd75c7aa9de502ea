#pragma once

namespace game {

// The boost that a player gets for watching videos: incomes run twice as fast, or four times.
class ADBoostButton {
public:
    enum class BoostType { NONE, BOOST, OVERDRIVE };
    static BoostType BoostStatus() { return BoostType::NONE; }
    static bool isBoosted() { return BoostStatus() != BoostType::NONE; }
};

}   // namespace game
