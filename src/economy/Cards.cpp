#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "items/ItemCards.h"
#include "online/rules/telemetry/Analytics.h"
#include "save/SaveSystem.h"

namespace game {

Cry Calculator::CardUpgradePrice(const ItemInfo& card) {
    const auto& prices = GameScene::IsBeyond() ? darkMatter : science;
    return Cry::MakeE(prices[size_t(std::clamp(card.OwnedInt(), 0, int(prices.size()) - 1))]);
}

bool Calculator::UpgradeCard(ItemInfo& card) {
    if (!IsReadyToRankUp(card)) return false;
    Purchase purchase{.item = &card, .isCardLevel = true, .ownedBefore = card.owned()};
    if (!BuyPrice(CardUpgradePrice(card))) {
        OnCantAfford.Raise(int(Cry::FieldSelector::E) + 1);
        OnRefusal.Raise(purchase);
        return false;
    }
    if (GameScene::IsBeyond())
        Analytics::LogSpendVirtualCurrency(CurrencyType::SCI, CardUpgradePrice(card).e, bank().e, card.type);
    card.progress -= cardsNeeded[size_t(card.OwnedInt())];
    card.ModifyOwned(1);
    SetRateCache();
    OnItemBought.Raise(card);
    SaveSystem::QueueSave();
    OnPurchase.Raise(purchase);
    return true;
}

}   // namespace game
