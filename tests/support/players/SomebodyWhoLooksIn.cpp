#include "support/players/SomebodyWhoLooksIn.h"

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseAdvice.h"
#include "economy/TapIncome.h"
#include "items/ItemCards.h"
#include "items/ItemMatchers.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/MissionController.h"
#include "rewards/rules/LootboxInfo.h"
#include "rewards/rules/LootboxOffers.h"
#include "rewards/rules/Lootboxes.h"
#include "simulations/rules/Bars.h"
#include "simulations/rules/SideSimulation.h"
#include "support/players/WithoutFrames.h"
#include "tree/photo/rules/PhotoCredit.h"

namespace game {

namespace {

constexpr double TAPS_A_SECOND = 2;
constexpr int MOST_PURCHASES = 12;   // of generators, in a step

Cry::FieldSelector Money() { return SideSimulation::MainCurrency().slot; }

bool IsForSale(const ItemInfo& item) { return !item.locked() && !NeedsMissionUnlock(item); }

// What one more of these earns, a second.
BigNumber GainOf(const ItemInfo& bar) {
    bar.CalAndReadIncomeMultiplier();
    // A bar that doesn't run by itself is started only when the player looks at it.
    BigNumber cycle =
        bar.readIncomeMultiplier() > 0 ? bar.GetClock() : Max(bar.GetClock(), BigNumber(SomebodyWhoLooksIn::STEP / 2));
    return bar.ProgressBarCompletePaymentForAmount(1).GetField(Money()) / cycle;
}

void BuySilently(ItemInfo& item, int count) { Calculator::BuyItem({.item = &item, .count = count, .sound = false}); }

}   // namespace

bool SomebodyWhoLooksIn::Play(double seconds, const std::function<bool()>& isSo) {
    for (; seconds > 0; seconds -= STEP) {
        if (isSo && isSo()) return true;
        Step(STEP);
    }
    return isSo && isSo();
}

bool SomebodyWhoLooksIn::LiveUntil(const std::function<bool()>& isSo, double mostDays) {
    for (double end = Days() + mostDays; Days() < end;) {
        if (Play(leftOfVisit, isSo)) return true;
        StayAway(86400 / VISITS_A_DAY - VISIT);
    }
    return false;
}

void SomebodyWhoLooksIn::StayAway(double seconds) {
    engine::clocks().PassUtc(engine::Duration::Seconds(seconds));
    secondsPassed += seconds;
    leftOfVisit = VISIT;
    ComeBack();
}

void SomebodyWhoLooksIn::Step(double seconds) {
    PassWithoutFrames(seconds);
    secondsPassed += seconds;
    leftOfVisit -= seconds;
    TapIncome::Pay(SideSimulation::MainCurrency().type, TAPS_A_SECOND * seconds);
    EconomyLoop::instance().Advance(seconds);

    ClaimPrizes();
    RaiseCards();
    FollowMissions();
    Invest();
    if (GameScene::IsEventScene()) InvestInGenerators();
    TendBars();
    if (alsoDoes) alsoDoes();
}

void SomebodyWhoLooksIn::TendBars() {
    for (ItemInfo* bar : Bars::All()) {
        Calculator::CalScience(*bar);
        if (Bars::HasAward(*bar)) GiveScincePayout(*bar);
        Bars::TakeMinorRankUps(*bar, bar->maxLevelReached);
        Bars::Start(*bar);
    }
}

void SomebodyWhoLooksIn::ClaimPrizes() {
    MissionController& missions = *MissionController::GetMissionController();
    if (GameScene::IsDinosaurSim()) missions.CollectGeodes();
    else if (missions.curMissionGroup && missions.curMissionGroup->IsComplete())
        missions.curMissionGroup->ClaimPrize(true);

    if (GameScene::IsEventScene() || LootboxOffers::NextFreeBox() != LootboxOffers::Turn::First) return;
    const LootboxInfo* box = Lootboxes::GetInfo(GameScene::IsBeyond() ? "red_dwarf" : "stone");
    if (box && LootboxOffers::IsOffered(*box))
        LootboxOffers::Take(*box, {LootboxOffers::Way::Nothing, LootboxOffers::Turn::First});
}

// Raises the cards, the cheapest first.
void SomebodyWhoLooksIn::RaiseCards() {
    while (true) {
        ItemInfo* next = nullptr;
        for (ItemInfo* card : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER))
            if (IsReadyToRankUp(*card) && (!next || card->owned() <= next->owned())) next = card;
        if (!next || !Calculator::CanPlayerAffordPrice(Calculator::CardUpgradePrice(*next))) return;
        Calculator::UpgradeCard(*next);
    }
}

void SomebodyWhoLooksIn::FollowMissions() {
    for (const Mission& mission : MissionController::GetMissionController()->missions()) {
        ItemInfo& item = mission.reqItem();
        if (!mission.complete && mission.type == Mission::MissionType::Photo && item.OwnsAnyAmountOf())
            CreditPhoto({.selected = &item});
        if (mission.complete || !item.IsSoldInTree() || item.nodeType == NodeType::MANAGER || !IsForSale(item))
            continue;
        int missing = mission.type == Mission::MissionType::Collect ? int(mission.reqAmount) - item.OwnedInt() : 1;
        if (missing > 0 && Calculator::CanPlayerAffordItem(item, missing)) BuySilently(item, missing);
    }
}

// Buys everything new, then brings older kinds to their next level if that costs next to nothing, then buys what earns
// most for its price.
void SomebodyWhoLooksIn::Invest() {
    constexpr double TRIFLE = 0.05;
    for (auto& [id, item] : ItemInfo::items()) {
        bool isNew = item->IsSoldInTree() && item->nodeType != NodeType::MANAGER && !item->OwnsAnyAmountOf();
        if (isNew && IsForSale(*item) && Calculator::CanPlayerAffordItem(*item)) BuySilently(*item, 1);
    }
    for (ItemInfo* bar : Bars::All()) {
        size_t level = size_t(bar->GetScienceStartIndex());
        if (!bar->OwnsAnyAmountOf() || level >= bar->levels.size()) continue;
        int missing = bar->levels[level] - bar->OwnedInt();
        if (missing > 0 && Calculator::CanPlayerAffordPrice(bar->costOrder(missing) / TRIFLE))
            BuySilently(*bar, missing);
    }
    for (int i = 0; i < MOST_PURCHASES; ++i) {
        ItemInfo* best = nullptr;
        BigNumber bestWorth = 0;
        for (ItemInfo* bar : Bars::All()) {
            BigNumber price = IsForSale(*bar) ? bar->cost().GetField(Money()) : 0;
            if (price > 0 && GainOf(*bar) / price > bestWorth) best = bar, bestWorth = GainOf(*bar) / price;
        }
        if (!best || !Calculator::CanPlayerAffordItem(*best)) return;
        BuySilently(*best, std::max(best->MaxPlayerCanBuy() / 4, 1));
    }
}

// Buys the generators that pay off before the next new thing can be paid.
void SomebodyWhoLooksIn::InvestInGenerators() {
    for (int i = 0; i < MOST_PURCHASES; ++i) {
        Cry income = Calculator::CalculateAddedIncome(1, true);
        ItemInfo* best = nullptr;
        double soonestPayback = INFINITY, soonestNews = INFINITY;
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->origin != SimulationOrigin::Event || !item->IsSoldInTree() || !IsForSale(*item)) continue;
            double wait = SecondsToEarn(item->cost(), income);
            if (!item->OwnsAnyAmountOf()) soonestNews = std::min(soonestNews, wait);
            if (!item->OwnsAnyAmountOf() || !item->IsGenerator()) continue;
            double payback = wait / SecondsToEarn(item->incomeIncreaseFromPurchase(1), income);
            if (payback < soonestPayback) best = item, soonestPayback = payback;
        }
        if (!best || soonestPayback > soonestNews || !Calculator::CanPlayerAffordItem(*best)) return;
        BuySilently(*best, 1);
    }
}

}   // namespace game
