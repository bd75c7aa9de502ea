#pragma once

namespace game {

// What an event is called, and what its currencies are.
struct LTEData {
    std::string LTE_Name;
    std::string currencyOneKey, currencyTwoKey;   // terms
    bool missionsUnlockGenerators = false;        // generators are not bought, but won
};

// The limited-time events that the server announces.
class LteServer {
public:
    // The event that is being played; null outside of events.
    static const LTEData* loadedData() { return nullptr; }
};

}   // namespace game
