// Items that come by themselves with the player's progress.

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "game/rules/StoryUnlocks.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"

namespace game {

namespace {

// Catches up once, then follows purchases. The glitches are gone through again only when the
// bought item is a linked module, not on every purchase.
void Start(Simulation& simulation) {
    SetPrimarySimLockLevel();
    CheckReptileUnlock();
    UpdateGlitchNodes();
    Calculator::OnItemBought.Connect(&simulation, [](ItemInfo& item) {
        if (ItemDefs::LinkedModulesToGlitch().Find(item.type)) UpdateGlitchNodes();
    });
}

void Step(double) {
    constexpr double FIRST_IDEAS = 60;
    // The ownership check lets this run on every step without resetting a count that has grown
    // past 1.
    auto bring = [](ItemInfo& item, bool isDue) {
        if (isDue && !item.OwnsAnyAmountOf()) item.SetOwned(1);
    };
    // Strictly more: at exactly 60 nothing comes yet.
    bring(*"item_click_ideas"_item, Calculator::bank().b > FIRST_IDEAS);
    bring(*"achievement_tut_dashboard_trigger"_item, "re_first_reboot_started"_item->OwnsAnyAmountOf());
}

const RegisterRoom room("unlocks", {.simulations = {SimulationOrigin::MainSimulation}, .start = Start, .step = Step});

}   // namespace

}   // namespace game
