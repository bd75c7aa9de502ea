#pragma once

#include "core/GameViewID.h"
#include "ui/hud/HudState.h"

namespace game {

// Where the player was before the terminus chamber. The way back leads through the reality engine, whose HUD the
// chamber shares. Without a view before it, the way ends there.
struct RestoreStateData {
    std::optional<GameViewID> priorView;
    std::optional<HudState> priorHud;

    void ApplyPriorView() const;
    void ApplySidepanelState() const;   // a HUD that was away comes back small
    void ApplyAll() const { ApplyPriorView(), ApplySidepanelState(); }

    bool operator==(const RestoreStateData&) const = default;
};

// The ways into the terminus chamber and out of it. What is remembered on the way in is forgotten when the player
// leaves, by whichever way.
class ChamberEntry {
public:
    // The player asks for the chamber. An item's glass node is selected, or with "k_real_singularity" the semblance.
    // False, and nothing changes, in photo mode and while the chamber isn't open yet.
    static bool GoToTerminusChamber(std::string_view infoToFocusOn = "");
    static void TryRestoreState();   // the player goes back to where they were

    // -- For sequences, which check for themselves
    static RestoreStateData CaptureStateNow();   // inside the chamber: what was remembered on the way in
    static void ShowTerminusChamberWithRestoreStateData(const RestoreStateData& restore);
    static void ShowTerminusChamberWithoutState() { ShowTerminusChamberWithRestoreStateData({}); }
    static void ShowTerminusChamberDirectly(bool requireAscensionFirst);

    static void ResetStaticState();

    // --- For tests and tools

    static bool HasRestoreState();   // the way back goes on beyond the engine
};

}   // namespace game
