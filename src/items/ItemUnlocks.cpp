/*
 * Gives the player items that levels, ranks, missions, badges and progress bars bring. TryUnlock
 * picks the gate. The rank gates and glitches share PassGate, which marks the item as owned, tells
 * of a purchase, queues a save and then raises the unlock event. Other items behind the level gate
 * are opened or bought, and saved at once. MissionPrice gathers a price, tests it and takes it.
 */
#include "items/ItemUnlocks.h"

#include "core/BigDoubleUtil.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameScene.h"
#include "core/NewLife.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "items/EventData.h"
#include "items/ItemDefs.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

// Raises the number but doesn't lower it: whoever owns 3 still has 3 when 1 is brought.
void OwnAtLeast(ItemInfo& item, double amount) {
    if (item.owned() < amount) item.SetOwned(amount);
}

// The item must have its new state before this is called, because listeners get it by reference
// and the save is queued right after them.
void TellOfPurchase(ItemInfo& item) {
    Calculator::OnItemBought.Raise(item);
    Calculator::CallOnUpdate();
    SaveSystem::QueueSave();
}

bool PassGate(ItemInfo& item, bool isOpen, engine::Event<>& onUnlock, engine::Event<>& onFail) {
    if (!isOpen) {
        onFail.Raise();
        return false;
    }
    OwnAtLeast(item, 1);
    TellOfPurchase(item);
    onUnlock.Raise();
    return true;
}

}   // namespace

// --- Gates

bool WaitsForChapter(const ItemInfo& item) { return Rooms::Ask(&Room::holdsBack, item); }

bool TrySimScoreUnlock(ItemInfo& item) {
    bool isGlitch = item.category == CategoryType::GLITCH;
    // A glitch counts as opened once it is owned. Other items have a separate mark, which may be
    // missing although some are owned.
    bool isOpened = isGlitch ? item.owned() >= 1 : item.IsOpenedBySimLevel();
    // Leaves without the fail event, which is kept for a requirement that isn't met.
    if (isOpened || newLifeInProgress) return false;
    if (!item.MetSimScoreRequirement()) {
        OnSimScoreUnlockFail.Raise();
        return false;
    }
    // For a glitch that waits, the answer is true without a call to PassGate, so nothing is owned,
    // raised or queued.
    if (isGlitch) return WaitsForChapter(item) || PassGate(item, true, OnSimScoreUnlock, OnSimScoreUnlockFail);
    if (item.locked()) return false;
    // The first one is a gift of the level. What is owned from an earlier time, or stands in a store, is only opened.
    if (item.OwnsAnyAmountOf() || item.category == CategoryType::STORE) {
        item.OpenBySimLevel();
        TellOfPurchase(item);
    } else if (!Calculator::BuyItem(item)) {
        // A failed purchase raises neither event of this gate.
        return false;
    }
    // The save comes before the events, so their listeners run when the new state has already been
    // handed over for saving.
    SaveSystem::SaveGame();
    OnSimScoreUnlock.Raise();
    OnOpenedBySimLevel.Raise(item);
    return true;
}

bool TryDinoRankUnlock(ItemInfo& item) {
    bool isOpen = item.MetDinoRankRequirement();
    // Only an open gate asks for the chapter. A closed one goes on to PassGate, which raises the
    // fail event.
    return (isOpen && WaitsForChapter(item)) || PassGate(item, isOpen, OnDinoRankUnlock, OnDinoRankUnlockFail);
}

bool TryBeyondRankUnlock(ItemInfo& item) {
    return PassGate(item, item.MetBeyondRankRequirement(), OnBeyondRankUnlock, OnBeyondRankUnlockFail);
}

// The order counts for an item with several requirements: while its sim score locks it, the ranks
// aren't looked at.
bool TryUnlock(ItemInfo& item) {
    if (item.IsSimScoreLocked()) return TrySimScoreUnlock(item);
    if (item.HasDinoRankRequirement()) return TryDinoRankUnlock(item);
    return item.HasBeyondRankRequirement() && TryBeyondRankUnlock(item);
}

bool PreventFutureGateUnlock(const ItemInfo& item) {
    // What was owned or bought before isn't held back, whatever the chapter.
    return !item.OwnsAnyAmountOf() && item.TimesBought() <= 0 && ItemDefs::SpecialBorderItemIDs().contains(item.type) &&
           WaitsForChapter(item);
}

// --- Missions

void MissionPrice::Add(const std::string& id, double amount) {
    // An id that is a currency of the Beyond goes to the currencies, another one to the items.
    // Amounts for the same id add up: 5 and then 3 make 8.
    const Currency* currency = FindCurrency(SimulationOrigin::Beyond, id);
    if (currency) currencies.SetField(currency->slot, currencies.GetField(currency->slot) + amount);
    else items[id] += amount;
}

bool MissionPrice::CanBePaid() const {
    // One test for each id is enough, because Add has already summed its amounts.
    auto isThere = [](const auto& item) { return ItemInfo::FindItem(item.first).BigOwned() >= item.second; };
    return Calculator::CanPlayerAffordPrice(currencies) && std::ranges::all_of(items, isThere);
}

void MissionPrice::Pay() const {
    // Nothing is tested here, so CanBePaid has to be asked first.
    Calculator::SetBank(Calculator::bank() - currencies);
    for (const auto& [id, amount] : items) ItemInfo::ModifyOwned(id, -amount);
}

void BringByMission(ItemInfo& item) {
    OwnAtLeast(item, 1);
    TellOfPurchase(item);
}

BigNumber GetUnlockCostAmt(const ItemInfo& item) {
    // A currency of the Beyond is counted in the bank, not by the number owned of its item.
    const Currency* currency = FindCurrency(SimulationOrigin::Beyond, item.type);
    return currency ? Calculator::bank().GetField(currency->slot) : item.BigOwned();
}

float GetUnlockCostProgress(const ItemInfo& item, const Req& req) {
    // The test for 0 prevents a division by zero, and such a requirement shows no progress. With 3
    // owned of 4 needed the answer is 0.75, and with 6 it is held at 1.
    return req.need == 0 ? 0 : float(BigDoubleUtil::Clamp01(GetUnlockCostAmt(item) / req.need));
}

float GetUnlockRankProgress(const ItemInfo& item, const Req& req) {
    return req.need == 0 ? 0 : float(BigDoubleUtil::Clamp01(item.GetCurrentLevel() / req.need));
}

bool NeedsMissionUnlock(const ItemInfo& item) {
    if (item.category != CategoryType::UPGRADE) return false;
    // The Beyond tells a body that was never won (-1) from one that a new rank has taken back (0).
    if (GameScene::IsBeyond()) return item.owned() < 0;
    const LTEData* event = LTEData::playing;
    // Here owning 0 already asks for a mission, unlike in the Beyond. Outside an event the answer
    // is false.
    return event && event->missionsUnlockGenerators && item.owned() < 1;
}

void UnlockBadge(ItemInfo& badge) {
    // The first unlock lifts 0 to 2, since the larger of 1 and 2 is taken. After that each one
    // adds 1, so 2 becomes 3.
    badge.SetOwned(std::max(badge.owned() + 1, 2.0));
    // Set before the purchase is told, so that its listeners already see the mark.
    badge.didShowCutscene = true;
    TellOfPurchase(badge);
    OnBadgeUnlocked.Raise(badge);
}

// --- Progress bars

Cry GiveScincePayout(ItemInfo& bar) {
    double amount = bar.TakeScience();
    Cry payment = bar.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE) ? Cry::MakeF(amount) : Cry::MakeE(amount);
    Calculator::GivePayment(payment);
    // An amount of 0 still passes through GivePayment, but listeners aren't told of it.
    if (amount > 0) OnSciencePaid.Raise(bar, payment);
    return payment;
}

bool TakeRankUp(ItemInfo& bar) {
    // Needs both a rank that hasn't been played and room below the highest level reached. A call
    // brings one rank, so three of them take three calls.
    if (bar.UnplayedRankUps() <= 0 || bar.currentLevelReached >= bar.maxLevelReached) return false;
    ++bar.currentLevelReached;
    bar.AddRankUps(-1);
    return true;
}

}   // namespace game
