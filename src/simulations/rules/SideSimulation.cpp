#include "simulations/rules/SideSimulation.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/ItemLiterals.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Bars.h"

namespace game::SideSimulation {

const SideTraits& Traits() {
    using enum Cry::FieldSelector;
    static const SideTraits DINOSAURS{.scene = "lte_template",
                                      .garden = GameViewID::GARDEN_DINOS,
                                      .startNode = "d_archosaur"_id,
                                      .rank = &"stat_dino_rank"_item,
                                      .lostAtRankUp = {F},
                                      .startGift = 3.74,
                                      .stored = &"stat_stored_muta"_item};
    static const SideTraits BEYOND{.scene = "lte_beyond",
                                   .garden = GameViewID::SOLAR,
                                   .startNode = "s_sol"_id,
                                   .rank = &"stat_beyond_rank"_item,
                                   .lostAtRankUp = {A, F},
                                   .stored = &"stat_stored_dark"_item};
    static const SideTraits EVENT{.scene = "EventGame", .garden = GameViewID::GARDEN_DINOS};
    return GameScene::IsBeyond() ? BEYOND : GameScene::IsEventScene() ? EVENT : DINOSAURS;
}

const Currency& MainCurrency() { return CurrenciesOf(GameScene::Simulation()).front(); }

// A player who has spent everything must not be stuck.
static void GiveStartGift() {
    Cry::FieldSelector slot = MainCurrency().slot;
    if (!(Calculator::bank().GetField(slot) < Traits().startGift)) return;
    Cry gift;
    gift.SetField(slot, Traits().startGift);
    Calculator::GivePayment(gift);
}

static void PayOutStored() {
    ItemInfo* stored = Traits().stored ? Traits().stored->OrNull() : nullptr;
    if (!stored || !stored->OwnsAnyAmountOf()) return;
    engine::LogInfo("PAYING OUT {} of {}", stored->owned(), stored->type);
    Calculator::GivePayment(Cry::MakeE(stored->owned()));
    stored->SetOwned(0);
    SaveSystem::QueueSaveAtEndOfFrame();
}

void Start() {
    for (ItemInfo* bar : Bars::All()) {
        if (bar->progress != 0) bar->running = true;
        if (GameScene::IsBeyond()) Bars::RaiseHighestRank(*bar);
    }
    GiveStartGift();
    PayOutStored();
}

ItemInfo* StartNode() {
    ItemInfo* best = ItemInfo::FindItemOrNull(Traits().startNode);
    BigNumber most = 0;
    for (ItemInfo* bar : Bars::All()) {
        BigNumber cost = bar->baseCost.GetField(MainCurrency().slot);
        if (bar->OwnsAnyAmountOf() && cost > most) best = bar, most = cost;
    }
    return best;
}

}   // namespace game::SideSimulation
