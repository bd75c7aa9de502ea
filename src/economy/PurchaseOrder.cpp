#include "economy/PurchaseOrder.h"

#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"

namespace game {

namespace {

constexpr std::string_view PREFERENCE = "purchaseOrder";

// As many as make the owned amount round, and more tens than one if the bank pays for them. The first comes alone.
int CountToTens(const ItemInfo& item) {
    int owned = std::max(item.OwnedInt(), 0), affordable = item.MaxPlayerCanBuy();
    int round = affordable - (owned % 10 + affordable % 10) % 10;
    if (round >= 1) return round;
    return owned == 0 ? 1 : 10 - owned % 10;
}

int CountToRank(const ItemInfo& bar) {
    if (bar.levels.empty() || bar.owned() >= bar.levels.back()) return 200;
    size_t rank = std::min(size_t(std::max(bar.currentLevelReached, 0)), bar.levels.size() - 1);
    return bar.levels[rank] - bar.OwnedInt();
}

}   // namespace

int CountToBuy(const ItemInfo& item) { return CountToBuy(item, Calculator::purchaseOrder()); }

int CountToBuy(const ItemInfo& item, int order) {
    int count = order;
    if (count == -1) count = item.MaxPlayerCanBuy();
    if (count == -2) count = GameScene::IsBeyond() ? CountToRank(item) : CountToTens(item);
    int left = item.CanOwnMultiple() ? item.CalcHowManyMoreCouldEverBeBought() : 1;
    return std::max(left >= 0 ? std::min(count, left) : count, 1);
}

void ChoosePurchaseOrder(int order) {
    Calculator::SetPurchaseOrder(order);
    PlayerPrefsUtil::SetInt(PREFERENCE, Calculator::purchaseOrder());
}

void ChooseNextPurchaseOrder() {
    constexpr std::array CYCLE = {1, 10, 100, -1, -2, 1};
    ChoosePurchaseOrder(*std::next(std::ranges::find(CYCLE, Calculator::purchaseOrder())));
}

void RestorePurchaseOrder() { Calculator::SetPurchaseOrder(PlayerPrefsUtil::GetInt(PREFERENCE)); }

}   // namespace game
