#include "core/Constants.h"
#include "economy/Calculator.h"
#include "game/GameScene.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"

namespace game {

namespace {

// What the next level of a card costs in mutagen, in the Beyond in dark matter, by its level.
constexpr std::array MUTAGEN = {10.,   50.,   100.,  200.,   300.,   400.,   1000.,  2000.,  4000.,  8000.,  20000.,
                                40000., 80000., 160000., 250000., 500000., 500000., 500000., 500000., 500000., 500000.};
constexpr double MOST_DARK_MATTER = 10000;

double PriceAt(int level) { return GameScene::IsBeyond() ? std::min(MUTAGEN[size_t(level)], MOST_DARK_MATTER) : MUTAGEN[size_t(level)]; }

}   // namespace

bool Calculator::UpgradeCard(ItemInfo& card) {
    constexpr int SLOT_OF_SCIENCE = 5;
    int level = card.OwnedInt();
    if (level < 0 || level >= int(MUTAGEN.size()) || card.progress < cardsNeeded[size_t(level)]) return false;
    if (!BuyPrice(Cry::MakeE(PriceAt(level)))) {
        OnCantAfford.Raise(SLOT_OF_SCIENCE);
        return false;
    }
    card.progress -= cardsNeeded[size_t(level)];
    card.ModifyOwned(1);
    SetRateCache();
    OnItemBought.Raise(card);
    SaveSystem::QueueSave();
    OnPurchase.Raise({.item = &card, .ownedBefore = double(level)});
    return true;
}

}   // namespace game
