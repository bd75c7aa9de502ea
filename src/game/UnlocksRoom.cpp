// Items that come by themselves with the player's progress.

#include "core/Room.h"
#include "economy/Calculator.h"
#include "game/rules/Simulation.h"
#include "game/rules/StoryUnlocks.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

void Start(Simulation& simulation) {
    constexpr int ALL_CONTENT = 7;
    "primary_lock_level"_item->SetOwned(ALL_CONTENT);
    CheckReptileUnlock();
    UpdateGlitchNodes();
    Calculator::OnItemBought.Connect(&simulation, [](ItemInfo& item) {
        if (ItemDefs::LinkedModulesToGlitch().Find(item.type)) UpdateGlitchNodes();
    });
}

const RegisterRoom room("unlocks", {.simulations = {SimulationOrigin::MainSimulation}, .start = Start});

}   // namespace

}   // namespace game
