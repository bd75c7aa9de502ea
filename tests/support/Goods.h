#pragma once

#include "items/ItemInfo.h"

namespace game {

// Registers an item that can be bought. Only what is special about it needs to be given.
inline ItemInfo& Goods(ItemDefinition item) {
    if (item.type.empty()) item.type = "thing";
    if (item.category == CategoryType::NONE) item.category = CategoryType::UPGRADE;
    return ItemInfo::RegisterMe(std::move(item));
}

// Gives the player what the item waits for, so that it is for sale.
inline void MeetNeeds(const ItemInfo& item) {
    for (const RequiredInfoParam& req : item.reqInfos())
        if (req.reqConnectionType != ConnectionType::SPECIAL && !req.OpensLock())
            req.reqInfo->SetOwned(req.reqNeed + 1);
}

// Gives the player one of whatever they lack.
inline void OwnOneOfEach() {
    for (const auto& [id, item] : ItemInfo::items())
        if (!item->OwnsAnyAmountOf() && !item->IsErrorItem()) item->SetOwned(1);
}

inline ItemInfo& Statistic(std::string id, double owned = 0) {
    return ItemInfo::RegisterMe({.type = std::move(id), .category = CategoryType::STAT, .startOwned = owned});
}

}   // namespace game
