// The terminus chamber, in which the simulation is watched, and the singularity, whose level shapes the semblance.
#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/ChamberText.h"
#include "chamber/rules/Singularity.h"
#include "chamber/view/ChamberCutscenes.h"
#include "chamber/view/ChamberEntry.h"
#include "chamber/view/ChamberHud.h"
#include "core/Room.h"
#include "economy/Counters.h"
#include "missions/rules/ChapterCutscene.h"
#include "tree/hud/Hud.h"
#include "ui/panels/UnaskedPanels.h"

namespace game {

namespace {

// Both events are tied to the HUD, which serves as the owner of the connections. A cutscene that
// falls due while unasked panels are off is not played, and nothing here keeps it for later.
void AddToHud(Hud& hud) {
    ChamberHud::AddTo(hud);
    ChamberGlitches::OnChamberWanted.Connect(&hud, [] { ChamberEntry::GoToTerminusChamber(); });
    ChapterCutscene::OnDue.Connect(&hud, [](const ChapterCutscene& cutscene) {
        if (opensUnaskedPanels) ChamberCutscenes::Play(cutscene);
    });
}

// Sets the counter instead of adding to it, so counting twice gives the same number.
void Count(Counters& counters) {
    counters.At(Counter::terminusChamberNodes) = ChamberGlitches::GetCompletedTerminusNodes();
}

// Singularity::Restore runs at the start and again after each reboot. The lambda only drops the
// Simulation, which Restore doesn't take.
const RegisterRoom chamberRoom("chamber", {.simulations = {SimulationOrigin::MainSimulation},
                                           .count = Count,
                                           .effectText = ChamberText,
                                           .start = [](Simulation&) { Singularity::Restore(); },
                                           .afterReboot = Singularity::Restore,
                                           .addToHud = AddToHud});

}   // namespace

}   // namespace game
