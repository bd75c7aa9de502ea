#pragma once

namespace game {

// What an event is called, what its currencies are and which badges it gives.
struct LTEData {
    std::string LTE_Name;
    std::string currencyOneKey, currencyTwoKey;   // terms
    bool missionsUnlockGenerators = false;        // generators are not bought, but won
    std::string bgm;                              // its music

    enum class BadgeTier { BRONZE, SILVER, GOLD, NONE };
    struct Badge {
        std::string itemId;
        BadgeTier tier = BadgeTier::BRONZE;
        std::string badgeSimulationName{};   // a term: the event that it makes easier
    };
    std::vector<Badge> badges;   // that its first rank can win
    int currencyCount = 2;       // up to 4

    std::string subjectTxt{};   // a term: what it is about
    std::string spriteURL{};    // its sign, on buttons and panels
};

}   // namespace game
