#include "core/GameScene.h"
#include "core/TuningSwitches.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "economy/UpgradeStatsManager.h"
#include "engine/base/Lasting.h"
#include "items/ItemDefs.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "save/SaveSystem.h"

namespace game {

using CategoryType::UPGRADE, CategoryType::RESEARCH, CategoryType::ASCENSION, CategoryType::GOAL, CategoryType::STORE;

namespace {

engine::Lasting<PurchaseOrder> chosenOrder = PurchaseOrder::One;

bool IsPaidWithLogits(const Cry& price) { return Calculator::IsBetweenWorlds() && price.a > 0; }

// The amounts that can pay this price. The check and the payment use the same purse.
Cry PurseFor(const Cry& price) {
    Cry purse = Calculator::bank();
    if (IsPaidWithLogits(price)) purse.a = "stat_durire"_item->BigOwned();
    return purse;
}

// An amount that is infinite or no number neither pays nor can be paid.
bool Covers(const Cry& purse, const Cry& price) {
    for (Cry::FieldSelector field : Cry::FIELDS) {
        BigNumber asked = price.GetField(field);
        if (asked != 0 && !(asked.IsFinite() && purse.GetField(field).IsFinite())) return false;
    }
    return price <= purse;
}

void Pay(Cry price) {
    if (IsPaidWithLogits(price)) "stat_durire"_item->ModifyOwned(-std::exchange(price.a, 0));
    Calculator::SetBank(Calculator::bank() - price);
}

// What is locked, or waits for a mission, a rank or a chapter, isn't sold yet, however much the player has.
bool IsSold(const ItemInfo& item) {
    bool waitsForRank = !item.OwnsAnyAmountOf() && !(item.MetDinoRankRequirement() && item.MetBeyondRankRequirement());
    return !waitsForRank && !item.locked() && !NeedsMissionUnlock(item) && !PreventFutureGateUnlock(item);
}

// The player's level opens some items of the main simulation.
bool IsOpenedByLevel(const ItemInfo& item) { return !item.OwnsAnyAmountOf() && item.HasSimLevelReq(); }
// The first unit of an item that a level opens is a gift, unless a store sells the item.
bool IsFirstFree(const ItemInfo& item) {
    return IsOpenedByLevel(item) && !item.IsOpenedBySimLevel() && item.category != STORE && item.baseCost.c <= 0;
}

Cry ExactPrice(const ItemInfo& item, int count) {
    if (!IsFirstFree(item)) return item.costOrder(count);
    return count == 1 ? Cry() : item.costOrder(count) - item.costOrder(1);
}

// Which currency to point at: the first that the item costs, and none if more of it wouldn't help.
int SlotToReport(const ItemInfo& item) { return IsSold(item) ? int(Cry::SelectSingle(item.cost()).field) + 1 : 0; }

// Counts what was bought in this run, in all runs, and the most that was ever owned.
void Count(Purchase& purchase) {
    ItemInfo& item = *purchase.item;
    item.ModifyOwned(purchase.count);
    if (!item.IsSoldInTree()) return;
    ItemInfo* most = Calculator::GetFactoryStat(item.type);
    // Neither statistics nor the count can tell for life: a reboot marks some of it as seen. The counters of
    // discoveries read this mark, so it is set here and not by the reveal.
    if (item.category != RESEARCH) purchase.isFirstEver = !std::exchange(item.didShowCutscene, true);
    else if (GameScene::IsMainSim()) purchase.isFirstEver = item.TimesBought() == 0;
    else purchase.isFirstEver = most && !most->OwnsAnyAmountOf();
    if (GameScene::IsMainSim()) item.CountBought(purchase.count);
    if (most && item.BigOwned() > most->BigOwned()) most->SetOwned(item.BigOwned());
}

// Some events end with an item that empties the bank. Bought in the background, it spares the currencies of the reality
// engine.
void EmptyBankIfAsked(const Purchase& purchase) {
    if (!purchase.item->ContainsEffect(EffectMetaType::ZERO_BANK)) return;
    const Cry& bank = Calculator::bank();
    Cry rest = Cry::MakeC(bank.c);
    if (purchase.inBackground) rest.g = bank.g, rest.h = bank.h;
    Calculator::SetBank(rest);
}

// The tuner's loop buys more of what is there hundreds of times a second. Nobody needs to hear of each.
bool IsRoutineOfTuner(const Purchase& purchase) {
    return TuningSwitches::buysAll && purchase.inBackground && purchase.ownedBefore > 0 && purchase.item->IsGenerator();
}

}   // namespace

PurchaseOrder Calculator::purchaseOrder() { return chosenOrder; }

void Calculator::SetPurchaseOrder(PurchaseOrder order) {
    using enum PurchaseOrder;
    constexpr std::array ORDERS = {One, Ten, Hundred, Most, Next};
    if (!std::ranges::count(ORDERS, order)) return;
    chosenOrder = order;
    OnUpdate.Raise();
}

Cry Calculator::PriceOf(const ItemInfo& item, int count) {
    return Cry::FloorABCDE(ExactPrice(item, count), item.category == ASCENSION);
}

bool Calculator::CanPlayerAffordItem(const ItemInfo& item, int buy) {
    if (buy < 1 || !IsSold(item)) return false;
    int cap = item.GetPurchaseCap();
    if (cap >= 1 && item.owned() + buy > cap) return false;
    if (IsOpenedByLevel(item) && !(GameScene::IsMainSim() && item.MetSimScoreRequirement())) return false;
    return CanPlayerAffordPrice(PriceOf(item, buy));
}

bool Calculator::CanPlayerAffordPrice(const Cry& cost) { return Covers(PurseFor(cost), cost); }

bool Calculator::BuyPrice(const Cry& cost) {
    if (!CanPlayerAffordPrice(cost)) return false;
    Pay(cost);
    return true;
}

bool Calculator::BuyItem(Purchase purchase) {
    ItemInfo& item = *purchase.item;
    if (!CanPlayerAffordItem(item, purchase.count)) {
        if (purchase.inBackground) return false;
        OnCantAfford.Raise(SlotToReport(item));
        OnRefusal.Raise(purchase);
        return false;
    }
    bool isGift = IsFirstFree(item);
    purchase.price = PriceOf(item, purchase.count);
    if (purchase.inBackground) {
        Cry exact = ExactPrice(item, purchase.count);
        // A bank that only covers the price as it is shown goes into no debt for the fraction.
        Pay(CanPlayerAffordPrice(exact) ? exact : purchase.price);
    } else {
        // A purchase by hand leaves round numbers in the bank.
        Pay(purchase.price);
        SetBank(Cry::FloorABCDE(bank(), false));
    }
    purchase.ownedBefore = item.owned();
    if (purchase.increment) Count(purchase);
    if (isGift) item.OpenBySimLevel();
    if (item.category == ASCENSION) upgradeStats().MarkStale();
    SetRateCache();
    if (!IsRoutineOfTuner(purchase)) OnItemBought.Raise(item);
    EmptyBankIfAsked(purchase);
    SaveSystem::QueueSave();
    OnPurchase.Raise(purchase);
    return true;
}

bool Calculator::IsItemForSale(const ItemInfo& item) {
    return item.category == UPGRADE || ((item.category == RESEARCH || item.category == GOAL) && item.owned() < 1);
}

bool Calculator::CanPlayerAffordPriceAfterReboot(const Cry& cost) {
    Cry then = bank();
    then.d += "stat_total_entropy_bits_on_reboot"_item->owned();
    then.g += "stat_total_idea_bits_on_reboot"_item->owned();
    return Covers(then, cost);
}

bool Calculator::CanPlayerAffordOnlyAfterReboot(const Cry& cost) {
    return !Covers(bank(), cost) && CanPlayerAffordPriceAfterReboot(cost);
}

ItemInfo* Calculator::GetFactoryStat(std::string_view id) {
    const std::string* statistic = ItemDefs::FactoryStatIDs().Find(id);
    return statistic ? ItemInfo::FindItemOrNull(*statistic) : nullptr;
}

ItemInfo& Calculator::GetItemFromFactoryStatID(std::string_view factoryStatID) {
    for (const auto& [id, statistic] : ItemDefs::FactoryStatIDs())
        if (statistic == factoryStatID) return ItemInfo::FindItem(id);
    return ItemInfo::FindItem("item_error"_id);
}

}   // namespace game
