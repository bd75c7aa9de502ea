#pragma once

#include "items/ItemInfo.h"

namespace game {

// An item that can be had, with what is special about it.
inline ItemInfo& Goods(ItemDefinition item) {
    if (item.type.empty()) item.type = "thing";
    if (item.category == CategoryType::NONE) item.category = CategoryType::UPGRADE;
    return ItemInfo::RegisterMe(std::move(item));
}

inline ItemInfo& Statistic(std::string id, double owned = 0) {
    return ItemInfo::RegisterMe({.type = std::move(id), .category = CategoryType::STAT, .startOwned = owned});
}

}   // namespace game
