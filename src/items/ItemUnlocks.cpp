#include "items/ItemUnlocks.h"

#include "core/BigDoubleUtil.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "events/rules/LteServer.h"
#include "game/rules/NewLife.h"
#include "items/ItemDefs.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/PrimaryMissionController.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

void OwnAtLeast(ItemInfo& item, double amount) {
    if (item.owned() < amount) item.SetOwned(amount);
}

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

bool AreItemsWonByMissions() {
    const LTEData* event = GameScene::IsEventScene() ? LteServer::loadedData() : nullptr;
    return event && event->missionsUnlockGenerators;
}

}   // namespace

// --- Gates

bool WaitsForChapter(const ItemInfo& glitch) {
    const PrimaryMissionController* missions = primaryMissions();
    std::string chapter = missions ? missions->GetChapterOfGlitch(glitch.type) : "";
    return !chapter.empty() && !missions->IsChapterActiveOrPast(chapter);
}

bool TrySimScoreUnlock(ItemInfo& item) {
    bool isGlitch = item.category == CategoryType::GLITCH;
    bool isOpened = isGlitch ? item.owned() >= 1 : item.IsOpenedBySimLevel();
    if (isOpened || newLifeInProgress) return false;
    if (!item.MetSimScoreRequirement()) {
        OnSimScoreUnlockFail.Raise();
        return false;
    }
    if (isGlitch) return WaitsForChapter(item) || PassGate(item, true, OnSimScoreUnlock, OnSimScoreUnlockFail);
    if (item.locked()) return false;
    // The first one is a gift of the level. What is owned from an earlier time, or stands in a store, is only opened.
    if (item.OwnsAnyAmountOf() || item.category == CategoryType::STORE) {
        item.OpenBySimLevel();
        TellOfPurchase(item);
    } else if (!Calculator::BuyItem(item)) {
        return false;
    }
    SaveSystem::SaveGame();
    OnSimScoreUnlock.Raise();
    OnOpenedBySimLevel.Raise(item);
    return true;
}

bool TryDinoRankUnlock(ItemInfo& item) {
    bool isOpen = item.MetDinoRankRequirement();
    return (isOpen && WaitsForChapter(item)) || PassGate(item, isOpen, OnDinoRankUnlock, OnDinoRankUnlockFail);
}

bool TryBeyondRankUnlock(ItemInfo& item) {
    return PassGate(item, item.MetBeyondRankRequirement(), OnBeyondRankUnlock, OnBeyondRankUnlockFail);
}

bool TryUnlock(ItemInfo& item) {
    if (item.IsSimScoreLocked()) return TrySimScoreUnlock(item);
    if (item.HasDinoRankRequirement()) return TryDinoRankUnlock(item);
    return item.HasBeyondRankRequirement() && TryBeyondRankUnlock(item);
}

bool PreventFutureGateUnlock(const ItemInfo& item) {
    if (item.OwnsAnyAmountOf() || item.TimesBought() > 0) return false;
    const PrimaryMissionController* missions = primaryMissions();
    return missions && ItemDefs::SpecialBorderItemIDs().contains(item.type) &&
           !missions->IsFutureGateChapterRequirementMet(item.type);
}

// --- Missions

void MissionPrice::Add(const std::string& id, double amount) {
    if (auto currency = BeyondCurrencyOf(id)) currencies.SetField(*currency, currencies.GetField(*currency) + amount);
    else items[id] += amount;
}

bool MissionPrice::CanBePaid() const {
    auto isThere = [](const auto& item) { return ItemInfo::FindItem(item.first).BigOwned() >= item.second; };
    return Calculator::CanPlayerAffordPrice(currencies) && std::ranges::all_of(items, isThere);
}

void MissionPrice::Pay() const {
    Calculator::SetBank(Calculator::bank() - currencies);
    for (const auto& [id, amount] : items) ItemInfo::ModifyOwned(id, -amount);
}

void BringByMission(ItemInfo& item) {
    OwnAtLeast(item, 1);
    TellOfPurchase(item);
}

BigNumber GetUnlockCostAmt(const ItemInfo& item) {
    std::optional<Cry::FieldSelector> currency = BeyondCurrencyOf(item.type);
    return currency ? Calculator::bank().GetField(*currency) : item.BigOwned();
}

float GetUnlockCostProgress(const ItemInfo& item, const Req& req) {
    return req.need == 0 ? 0 : float(BigDoubleUtil::Clamp01(GetUnlockCostAmt(item) / req.need));
}

float GetUnlockRankProgress(const ItemInfo& item, const Req& req) {
    return req.need == 0 ? 0 : float(BigDoubleUtil::Clamp01(item.GetCurrentLevel() / req.need));
}

bool NeedsMissionUnlock(const ItemInfo& item) {
    return AreItemsWonByMissions() && item.category == CategoryType::UPGRADE && item.owned() < 1;
}

bool IsReadyForMissionUnlock(const ItemInfo& item) {
    if (item.OwnsAnyAmountOf() || !(GameScene::IsBeyond() || AreItemsWonByMissions())) return false;
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    return group && group->IsComplete();
}

double GetTotalMissionUnlockProgress(const ItemInfo& item) {
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    if (!group) return 0;
    if (group->missions.empty()) return 1;
    double sum = 0;
    for (const Mission* mission : group->missions) sum += std::clamp(mission->GetProgress(), 0.0f, 1.0f);
    return sum / double(group->missions.size());
}

bool ProgBarUnlock(ItemInfo& item) {
    const MissionGroup* group = MissionController::GetUnlockMissionGroupForItem(item);
    if (!group) {
        engine::LogWarning("No unlock mission group for {}, aborting", item.type);
        return false;
    }
    MissionPrice price;
    for (const Mission* mission : group->missions)
        if (mission->type == Mission::MissionType::Cost) price.Add(mission->reqItemId.Id(), mission->reqAmount);
    if (Constants::SkipMissions || item.OwnsAnyAmountOf() || !price.CanBePaid()) return false;
    price.Pay();
    BringByMission(item);
    Analytics::LogFirstUpgrade(item.type, true);
    return true;
}

void UnlockBadge(ItemInfo& badge) {
    badge.SetOwned(std::max(badge.owned() + 1, 2.0));
    bool isFirst = !std::exchange(badge.didShowCutscene, true);
    TellOfPurchase(badge);
    Analytics::LogFirstUpgrade(badge.type, true);
    OnBadgeUnlocked.Raise(badge, isFirst);
}

// --- Progress bars

Cry GiveScincePayout(ItemInfo& bar) {
    double amount = std::exchange(bar.dVar4, 0);
    Cry payment = bar.ContainsMetaTag(MetaTag::BEYOND_SENTIENCE) ? Cry::MakeF(amount) : Cry::MakeE(amount);
    Calculator::GivePayment(payment);
    if (amount > 0) OnSciencePaid.Raise(bar, payment);
    return payment;
}

bool TakeRankUp(ItemInfo& bar) {
    if (bar.UnplayedRankUps() <= 0 || bar.currentLevelReached >= bar.maxLevelReached) return false;
    ++bar.currentLevelReached;
    --bar.dVar4;
    return true;
}

}   // namespace game
