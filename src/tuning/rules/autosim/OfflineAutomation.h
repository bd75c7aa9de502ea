#pragma once

#include "tuning/rules/autosim/AutoSim.h"

namespace game {

// Plays an absence out as if the player had been there, in the place of its plain income. The game's clocks have
// counted that time already, and stay as they are.
class OfflineAutomation final : public AutoSim {
public:
    OfflineAutomation();
    ~OfflineAutomation() override { PutCutscenesBack(); }

    void TriggerOffline(double seconds);

    std::string Summary() const;                        // a line for each generator that a round went for
    static std::string GetTimeString(double seconds);   // "1:01:01:01"

private:
    void HandleRound(const SimRound& played);
    void PutCutscenesBack();

    engine::OrderedMap<std::string, int> purchases;
    std::optional<bool> skippedCutscenes;   // whether cutscenes were skipped before the run
};

}   // namespace game
