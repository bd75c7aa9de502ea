#pragma once

#include "items/ItemDefinition.h"

namespace game {

// Avatars that the store sells for logits without an entry in content/items: each of these becomes a meta item.
struct ProfileAvatarStoreCatalog {
    struct Entry {
        std::string itemId;
        int logitPrice = 25;
        ItemSpriteReference storeIcon = {};
        std::string fallbackDisplayName = {}, fallbackDescription = {};
    };
    std::vector<Entry> entries;

    static const ProfileAvatarStoreCatalog& LoadedCatalog();   // content/tables/avatar_store.txt

    // An id that `items` holds already is left as it is; a faulty entry is logged and left out.
    std::vector<ItemDefinition> AppendMissingItemInfos(std::vector<ItemDefinition> items) const;
};

}   // namespace game
