#include "rewards/rules/LootboxOffers.h"

#include "core/BySimulation.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/AdPrices.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/PrizeQueue.h"
#include "save/SavedMark.h"
#include "save/TimerManager.h"

namespace game {

using engine::Duration;
using Way = LootboxOffers::Way;

namespace {

struct Marks {
    const char* timer;
    bool beginWithGift;
    SavedMark first, second;
};
Marks ofDinosaurs{"FreeLootbox", true, SavedMark("claimedFreeLootbox"), SavedMark("claimedSecondLootbox")};
Marks ofBeyond{"BeyondFreeLootbox", false, SavedMark("claimedFreeLootboxBeyond"),
               SavedMark("claimedSecondLootboxBeyond")};

Marks& OwnMarks() {
    constexpr BySimulation<Marks*> MARKS{.main = &ofDinosaurs, .beyond = &ofBeyond};
    return **MARKS;
}

// The item that counts the boxes of this kind that were won; null for a kind that can only be bought.
ItemInfo* PrizeStock(const LootboxInfo& box) { return ItemInfo::FindItemOrNull("stat_event_leaderboard_" + box.id); }

Cry Price(const LootboxInfo& box) { return Cry::MakeC(box.IsFree() ? DoublePrice() : box.purchaseCost); }

bool IsThere(const LootboxInfo& box, Way way) {
    if (way.payment == Way::Prize) return LootboxOffers::GetLeaderboardPrizeCount(box) > 0;
    if (!box.IsFree()) return way.payment == Way::Varadodiz;
    return way.turn != LootboxOffers::Turn::None && way.turn == LootboxOffers::NextFreeBox();
}

void ClaimOpening(Way way) {
    bool isSecond = way.turn == LootboxOffers::Turn::Second;
    (isSecond ? OwnMarks().second : OwnMarks().first).Set(1);
    LootboxOffers::Save();
    // A player who pays for the second geode doesn't wait longer for the next free one.
    bool keepsTimer = isSecond && way.payment == Way::Varadodiz && OwnMarks().beginWithGift;
    if (!keepsTimer) TimerManager::StartTimer(OwnMarks().timer, LootboxOffers::FreeLootboxDuration);
}

}   // namespace

LootboxOffers::Turn LootboxOffers::NextFreeBox() {
    return OwnMarks().first.Get() != 1 ? Turn::First : OwnMarks().second.Get() != 1 ? Turn::Second : Turn::None;
}

bool LootboxOffers::IsNextAGift() { return OwnMarks().beginWithGift && NextFreeBox() == Turn::First; }

Duration LootboxOffers::TimeLeft() { return std::max(TimerManager::GetRemainingTime(OwnMarks().timer), Duration()); }

void LootboxOffers::Save() { PlayerPrefsUtil::Save(); }

void LootboxOffers::SyncClaimsWithCooldowns() {
    bool isFirstTaken = TimeLeft() > Duration();
    OwnMarks().first.Set(isFirstTaken);
    if (!isFirstTaken) OwnMarks().second.Set(0);
}

bool LootboxOffers::IsOffered(const LootboxInfo& box) { return ItemInfo::GetCurrentRank() >= box.requiredRank; }

int LootboxOffers::GetLeaderboardPrizeCount(const LootboxInfo& box) {
    const ItemInfo* stock = PrizeStock(box);
    return stock ? std::max(stock->OwnedInt(), 0) : 0;
}

int LootboxOffers::CountWaiting(const LootboxInfo& box) {
    if (!IsOffered(box)) return 0;
    if (int prizes = GetLeaderboardPrizeCount(box)) return prizes;
    return box.IsFree() && NextFreeBox() != Turn::None ? 1 : 0;
}

LootboxOffers::Refusal LootboxOffers::Check(const LootboxInfo& box, Way way) {
    if (!IsThere(box, way)) return Refusal::Taken;
    if (PrizeQueue::IsWaiting()) return Refusal::Busy;
    if (way.payment == Way::Varadodiz && !Calculator::CanPlayerAffordPrice(Price(box))) return Refusal::TooDear;
    return Refusal::None;
}

LootboxOffers::Refusal LootboxOffers::Take(const LootboxInfo& box, Way way) {
    Refusal refusal = Check(box, way);
    if (refusal != Refusal::None && !(refusal == Refusal::Busy && way.payment == Way::Ad)) return refusal;

    if (way.payment == Way::Varadodiz) {
        Calculator::BuyPrice(Price(box));
        Analytics::LogSpendVirtualCurrency(CurrencyType::PREMIUM, Price(box).c, Calculator::bank().c, box.id);
    }
    if (way.payment == Way::Prize) PrizeStock(box)->ModifyOwned(-1);
    else if (box.IsFree()) ClaimOpening(way);
    PrizeQueue::GrantBox(box.id);
    return Refusal::None;
}

}   // namespace game
