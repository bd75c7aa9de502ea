#include "beyond/rules/BlackHole.h"

#include "missions/rules/MissionController.h"
#include "simulations/rules/Worlds.h"

namespace game {

static const WorldGate& Gate() { return WorldGate::Of(SimulationOrigin::Beyond); }

bool BlackHole::IsAwake() { return Gate().TapsLeft() == 0; }

bool BlackHole::Tap() {
    if (!Gate().IsStanding()) return false;
    if (IsAwake()) return --*clicksToCrack < 1 && Gate().Crack();
    Gate().taps->ModifyOwned(1);
    return false;
}

void BlackHole::RepairSave() {
    if (!Gate().IsOpen()) return;
    if (!Gate().rock->OwnsAnyAmountOf()) Gate().rock->SetOwned(1);
    for (Mission& mission : MissionController::GetMissionController()->missions())
        if (mission.reqItemId == Gate().rock.GetId()) mission.collected = true;
}

}   // namespace game
