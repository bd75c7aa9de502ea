/*
 * Counts taps in two stages: first those of the Beyond's gate, then the countdown in
 * clicksToCrack.
 */
#include "simulations/rules/BlackHole.h"

#include "missions/rules/PrimaryMissionController.h"
#include "simulations/rules/Worlds.h"

namespace game {

static const WorldGate& Gate() { return WorldGate::Of(SimulationOrigin::Beyond); }

bool BlackHole::IsAwake() { return Gate().TapsLeft() == 0; }

bool BlackHole::Tap() {
    if (!Gate().IsStanding()) return false;
    if (!IsAwake()) {
        Gate().taps->ModifyOwned(1);
        // Refilled by each waking tap, so the countdown starts at the full 30.
        clicksToCrack = clickNeededStart;
        return false;
    }
    --*clicksToCrack;
    PrimaryMissionController::OnChanged.Raise();   // the black hole's mission counts these taps, too
    return clicksToCrack < 1 && Gate().Crack();
}

}   // namespace game
