#include "economy/Calculator.h"
#include "game/GameScene.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"

namespace game {

Cry Calculator::CardUpgradePrice(const ItemInfo& card) {
    const auto& prices = GameScene::IsBeyond() ? darkMatter : science;
    return Cry::MakeE(prices[size_t(std::clamp(card.OwnedInt(), 0, int(prices.size()) - 1))]);
}

bool Calculator::UpgradeCard(ItemInfo& card) {
    int level = card.OwnedInt();
    if (level < 0 || level >= int(science.size()) || card.progress < cardsNeeded[size_t(level)]) return false;

    Purchase purchase{.item = &card, .isCardLevel = true, .ownedBefore = double(level)};
    if (!BuyPrice(CardUpgradePrice(card))) {
        OnCantAfford.Raise(int(Cry::FieldSelector::E) + 1);
        OnRefusal.Raise(purchase);
        return false;
    }
    card.progress -= cardsNeeded[size_t(level)];
    card.ModifyOwned(1);
    SetRateCache();
    OnItemBought.Raise(card);
    SaveSystem::QueueSave();
    OnPurchase.Raise(purchase);
    return true;
}

}   // namespace game
