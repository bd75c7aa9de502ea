/*
 * Prepares the running simulation for play and picks its main currency and the node to begin at.
 * Start handles the bars first, then the start gift, then the stored amount.
 */
#include "simulations/rules/SideSimulation.h"

#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Bars.h"

namespace game::SideSimulation {

const Currency& MainCurrency() { return CurrenciesOf(GameScene::Simulation()).front(); }

// Gives the player a start gift, since a player who has spent everything must not be stuck.
static void GiveStartGift() {
    Cry::FieldSelector slot = MainCurrency().slot;
    // The gift is paid in full, not topped up: with a gift of 10, a bank of 4 is paid 10, not 6.
    if (!(Calculator::bank().GetField(slot) < RunningTraits().startGift)) return;
    Cry gift;
    gift.SetField(slot, RunningTraits().startGift);
    Calculator::GivePayment(gift);
}

static void PayOutStored() {
    const ItemInCode* held = RunningTraits().stored;
    ItemInfo* stored = held ? held->OrNull() : nullptr;
    if (!stored || !stored->OwnsAnyAmountOf()) return;
    engine::LogInfo("PAYING OUT {} stored {}", stored->owned(), GameScene::IsBeyond() ? "dark" : "muta");
    Calculator::GivePayment(Cry::MakeE(stored->owned()));
    // Emptied after the payment, so that the next start doesn't pay the same amount again.
    stored->SetOwned(0);
    SaveSystem::QueueSaveAtEndOfFrame();
}

void Start() {
    for (ItemInfo* bar : Bars::All()) {
        if (bar->progress != 0) bar->running = true;
        if (RunningTraits().bars.haveRanks) Bars::RaiseHighestRank(*bar);
    }
    GiveStartGift();
    PayOutStored();
}

ItemInfo* StartNode() {
    ItemInfo* best = ItemInfo::FindItemOrNull(RunningTraits().startNode);
    BigNumber most = 0;
    for (ItemInfo* bar : Bars::All()) {
        BigNumber cost = bar->baseCost.GetField(MainCurrency().slot);
        // Only a higher cost replaces the choice: of equally dear bars the first stays, and a bar
        // that costs 0 never displaces the start node.
        if (bar->OwnsAnyAmountOf() && cost > most) best = bar, most = cost;
    }
    return best;
}

}   // namespace game::SideSimulation
