#pragma once

#include "core/GameViewID.h"
#include "ui/hud/HudState.h"

namespace game {

// Where the player was before the terminus chamber. The way back leads through the reality engine, whose HUD the
// chamber shares. If the player came from no view, the way ends in the engine.
struct RestoreStateData {
    std::optional<GameViewID> priorView;
    std::optional<HudState> priorHud;

    void ApplyPriorView() const;
    void ApplySidepanelState() const;   // a HUD that was away comes back small
    void ApplyAll() const { ApplyPriorView(), ApplySidepanelState(); }

    bool operator==(const RestoreStateData&) const = default;
};

// The ways into the terminus chamber and out of it. Whichever way the player leaves, the place that was remembered on
// the way in is forgotten.
class ChamberEntry {
public:
    // Takes the player to the chamber, and selects an item's glass node or, with "k_real_singularity", the semblance.
    // In photo mode and while the chamber isn't open yet, nothing changes, and the answer is false.
    static bool GoToTerminusChamber(std::string_view infoToFocusOn = "");
    static void TryRestoreState();   // takes the player back to where they were

    // -- For sequences, which check for themselves whether the way is free
    static RestoreStateData CaptureStateNow();   // inside the chamber: what was remembered on the way in
    static void ShowTerminusChamberWithRestoreStateData(const RestoreStateData& restore);
    static void ShowTerminusChamberWithoutState() { ShowTerminusChamberWithRestoreStateData({}); }
    static void ShowTerminusChamberDirectly(bool requireAscensionFirst);

    static void ResetStaticState();

    // --- For tests and tools

    static bool HasRestoreState();   // whether the way back goes on beyond the engine
};

}   // namespace game
