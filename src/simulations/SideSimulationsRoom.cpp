// The common parts of the dinosaurs, the Beyond and the events: progress bars, their cards, and trophies.

#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "events/rules/EventRun.h"
#include "items/ItemUnlocks.h"
#include "simulations/nodes/NodeProgressBar.h"
#include "simulations/rows/ProgBarDetailUI.h"
#include "simulations/rows/UIProgbarItem.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/SideSimulation.h"
#include "tree/cards/UIToolTip.h"

using namespace engine;

namespace game {

namespace {

// After the great dying the player earns nothing for a while, whether they or a robot have bought it.
void KeepBankEmpty(ItemInfo& bought) {
    constexpr double SECONDS = 25;
    const LTEData* event = EventRun::Playing();
    if (event && event->generatorEnd == GeneratorEnd::DiedOut && bought.ContainsEffect(EffectMetaType::ZERO_BANK))
        EconomyLoop::instance().KillBank(SECONDS);
}

void Start(Simulation& simulation) {
    SideSimulation::Start();
    Calculator::OnItemBought.Connect(&simulation, KeepBankEmpty);
}

NodeProgressBar* NodeOf(const ItemInfo& bar) { return dynamic_cast<NodeProgressBar*>(bar.lifeTile.Get()); }

// Nodes and rows show what happens to their item, wherever the player does it.
void AddToScene(SceneObject& world) {
    Calculator::OnBarComplete.Connect(&world, [](ItemInfo& bar) {
        if (NodeProgressBar* node = NodeOf(bar)) node->GivePayoutFromProgressBar();
    });
    OnSciencePaid.Connect(&world, [](ItemInfo& bar, const Cry&) {
        if (NodeProgressBar* node = NodeOf(bar)) node->Refresh();
    });
    Bars::OnMinorRankUp.Connect(&world, [](ItemInfo& bar) {
        if (NodeProgressBar* node = NodeOf(bar)) node->ShowRankUp();
        if (auto* row = dynamic_cast<UIProgbarItem*>(bar.uiView.Get())) row->ShowMinorRankUpUI();
    });
    Calculator::OnPurchase.Connect(&world, [](const Purchase& purchase) {
        if (purchase.isCardLevel && purchase.item->lifeTile) purchase.item->lifeTile->OnBuySuccess();
    });
    UIToolTip::OnShowMoreDetails.Connect(&world, [](ItemInfo& item) {
        if (item.nodeType == NodeType::PROGRESS_BAR) ProgBarDetailUI::ShowPopup(item);
    });
}

const RegisterRoom room("side simulations", {.simulations = {SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond,
                                                             SimulationOrigin::Event},
                                             .start = Start,
                                             .addToScene = AddToScene});

}   // namespace

}   // namespace game
