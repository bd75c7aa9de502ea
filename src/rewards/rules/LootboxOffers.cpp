#include "rewards/rules/LootboxOffers.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/system/Preferences.h"
#include "game/rules/TimerManager.h"
#include "items/ItemInfo.h"
#include "online/rules/telemetry/Analytics.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/PrizeShows.h"

namespace game {

using engine::Duration;
using engine::preferences;
using Way = LootboxOffers::Way;

namespace {

struct Keys {
    const char *timer, *first, *second;
};

const Keys& OwnKeys() {
    static constexpr Keys DINOSAURS{"FreeLootbox", "claimedFreeLootbox", "claimedSecondLootbox"};
    static constexpr Keys BEYOND{"BeyondFreeLootbox", "claimedFreeLootboxBeyond", "claimedSecondLootboxBeyond"};
    return GameScene::IsBeyond() ? BEYOND : DINOSAURS;
}

engine::Lasting<bool> claimedFirst = false, claimedSecond = false;

// Only some boxes can be won.
ItemInfo* PrizeStock(const LootboxInfo& box) { return ItemInfo::FindItemOrNull("stat_event_leaderboard_" + box.id); }

Cry Price(const LootboxInfo& box) {
    return Cry::MakeC(box.IsFree() ? LootboxOffers::PRICE_OF_A_FREE_BOX : box.purchaseCost);
}

bool IsThere(const LootboxInfo& box, Way way) {
    if (way.payment == Way::Prize) return LootboxOffers::GetLeaderboardPrizeCount(box) > 0;
    if (!box.IsFree()) return way.payment == Way::Varadodiz;
    return way.turn != LootboxOffers::Turn::None && way.turn == LootboxOffers::NextFreeBox();
}

void ClaimOpening(Way way) {
    bool isSecond = way.turn == LootboxOffers::Turn::Second;
    (isSecond ? claimedSecond : claimedFirst) = true;
    LootboxOffers::Save();
    // Who pays for the second geode doesn't wait any longer for the next.
    bool keepsTimer = isSecond && way.payment == Way::Varadodiz && !GameScene::IsBeyond();
    if (!keepsTimer) TimerManager::StartTimer(OwnKeys().timer, LootboxOffers::FreeLootboxDuration);
}

}   // namespace

LootboxOffers::Turn LootboxOffers::NextFreeBox() {
    return !claimedFirst ? Turn::First : !claimedSecond ? Turn::Second : Turn::None;
}

Duration LootboxOffers::TimeLeft() { return std::max(TimerManager::GetRemainingTime(OwnKeys().timer), Duration()); }

void LootboxOffers::Load() {
    claimedFirst = preferences().GetInt(OwnKeys().first) == 1;
    claimedSecond = preferences().GetInt(OwnKeys().second) == 1;
    SyncClaimsWithCooldowns();
}

void LootboxOffers::Save() {
    preferences().SetInt(OwnKeys().first, *claimedFirst);
    preferences().SetInt(OwnKeys().second, *claimedSecond);
    preferences().Flush();
}

void LootboxOffers::SyncClaimsWithCooldowns() {
    claimedFirst = TimeLeft() > Duration();
    if (!claimedFirst) claimedSecond = false;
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
    if (PrizeShows::IsWaiting()) return Refusal::Busy;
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
    PrizeShows::GrantBox(box.id);
    return Refusal::None;
}

}   // namespace game
