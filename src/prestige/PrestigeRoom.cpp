// The reboot: canisters fill during a run, and pay when the next one starts.

#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/ChronosTicks.h"
#include "game/GameControllerBase.h"
#include "game/rules/Simulation.h"
#include "prestige/reboot/RebootHud.h"
#include "prestige/reboot/RecoveryShow.h"
#include "prestige/reboot/StartUniverse.h"
#include "prestige/rules/AscensionCanisters.h"
#include "ui/hud/Hud.h"

namespace game {

namespace {

engine::Lasting<Cry> paidAtStart;

void Start(Simulation& simulation) {
    TickController::onTick.Connect(&simulation, AscensionCanisters::UpdateBankTotals);
    paidAtStart = AscensionCanisters::PayForLastRun();
}

void AddToHud(Hud& hud) {
    hud.views->Add<StartUniverse>();
    AddRebootHud(*hud.left);
}

void ShowRecovery() {
    if (Calculator::isAscending) GameController::instance()->StartRoutine(StartRecoveryCR(paidAtStart));
}

const RegisterRoom room("prestige", {.simulations = {SimulationOrigin::MainSimulation},
                                     .start = Start,
                                     .step = [](double) { AscensionCanisters::Fill(); },
                                     .addToHud = AddToHud,
                                     .firstFrame = ShowRecovery});

}   // namespace

}   // namespace game
