#pragma once

namespace game {

// What an event is called, what its currencies are and which badges it gives.
struct LTEData {
    std::string LTE_Name;
    std::string currencyOneKey, currencyTwoKey;   // terms
    bool missionsUnlockGenerators = false;        // generators are not bought, but won

    enum class BadgeTier { BRONZE, SILVER, GOLD };
    struct Badge {
        std::string itemId;
        BadgeTier tier = BadgeTier::BRONZE;
    };
    std::vector<Badge> badges;                    // that its first rank can win
};

// The limited-time events that the server announces.
class LteServer {
public:
    // The event that is being played; null outside of events.
    static const LTEData* loadedData() { return nullptr; }
};

}   // namespace game
