#pragma once

#include "items/ItemInfo.h"

namespace game {

// Finds an assistant the next thing to buy.
class AssistantSearch {
public:
    struct ItemData {
        Cry valueUnit;         // what a purchase adds, divided by its price
        Cry secondsToSaveUp;   // its price, divided by the income
        BigNumber goodPurchaseIndex;
    };

    void ShopAvailability();   // lists the candidates anew
    const std::vector<ItemInfo*>& Shop() const { return shop; }

    // Null when there is nothing. `held` is what other assistants are after.
    ItemInfo* FindRandom(std::span<const ItemInfo* const> held);
    ItemData& GetData(const ItemInfo& item);

private:
    struct TapPower {
        BigNumber entropy, ideas;
    };
    ItemInfo* FindByChance(std::span<const ItemInfo* const> held) const;
    ItemInfo* FindByScore();
    void Score(const ItemInfo& item, const TapPower& taps);
    std::string Listing();

    std::vector<ItemInfo*> shop;
    std::unordered_map<const ItemInfo*, ItemData> myItemData;
    int64_t fromCleaning = -1;
};

}   // namespace game
