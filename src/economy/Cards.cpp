#include "core/BySimulation.h"
#include "economy/Calculator.h"
#include "items/ItemCards.h"
#include "save/SaveSystem.h"

namespace game {

Cry Calculator::CardUpgradePrice(const ItemInfo& card) {
    constexpr BySimulation<const std::array<int, 21>*> PRICES{.main = &science, .beyond = &darkMatter};
    const auto& prices = **PRICES;
    return Cry::MakeE(prices[size_t(std::clamp(card.OwnedInt(), 0, int(prices.size()) - 1))]);
}

bool Calculator::UpgradeCard(ItemInfo& card) {
    if (!IsReadyToRankUp(card)) return false;
    Purchase purchase{.item = &card, .isCardLevel = true, .price = CardUpgradePrice(card), .ownedBefore = card.owned()};
    if (!BuyPrice(purchase.price)) {
        OnRefusal.Raise(purchase);
        return false;
    }
    card.progress -= cardsNeeded[size_t(card.OwnedInt())];
    card.ModifyOwned(1);
    SetRateCache();
    OnItemBought.Raise(card);
    SaveSystem::QueueSave();
    OnPurchase.Raise(purchase);
    return true;
}

}   // namespace game
