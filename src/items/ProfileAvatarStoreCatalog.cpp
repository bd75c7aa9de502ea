/*
 * Reads the avatar table once and turns its rows into store items. The first call of LoadedCatalog
 * parses the table, and later calls return that same catalog. AppendMissingItemInfos works on its
 * own copy of the caller's list and returns it with the missing avatars at the end.
 */
#include "items/ProfileAvatarStoreCatalog.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

using namespace engine;

const ProfileAvatarStoreCatalog& ProfileAvatarStoreCatalog::LoadedCatalog() {
    static const ProfileAvatarStoreCatalog catalog = [] {
        ProfileAvatarStoreCatalog read;
        for (const DataNode& line : DataFile::Load(ContentFolder() / "tables/avatar_store.txt")) {
            read.entries.push_back({line.Key(), line.Int(1, 25),
                                    ItemSpriteReference::Content(line.Word(2), line.Word(3)), line.Word(4),
                                    line.Word(5)});
        }
        return read;
    }();
    return catalog;
}

std::vector<ItemDefinition> ProfileAvatarStoreCatalog::AppendMissingItemInfos(std::vector<ItemDefinition> items) const {
    for (const Entry& entry : entries) {
        std::string_view id = Trim(entry.itemId);
        // The trimmed id decides here, before any fault is logged: a blank id, or one that the
        // list holds already, is passed over silently. Added items go into the same list, so of
        // two good rows with one id the first wins.
        if (id.empty() || std::ranges::count(items, id, &ItemDefinition::type)) continue;
        // Only the first fault of an entry is logged. A price of 0 passes.
        if (id != entry.itemId) {
            LogError("[Profile Avatar Store] Item id '{}' has leading or trailing whitespace and was not registered.",
                     entry.itemId);
        } else if (entry.logitPrice < 0) {
            LogError("[Profile Avatar Store] Item '{}' has a negative Logit price and was not registered.", id);
        } else if (!entry.storeIcon.IsValid()) {
            LogError("[Profile Avatar Store] Item '{}' has no complete store icon reference and was not registered.",
                     id);
        } else {
            items.push_back({.type = entry.itemId,
                             .title = entry.fallbackDisplayName,
                             .description = entry.fallbackDescription,
                             .category = CategoryType::STORE,
                             .tags = {MetaTag::STORE_PROFILE_ICON},
                             .spriteReference = entry.storeIcon,
                             .baseCost = Cry::MakeA(entry.logitPrice)});
        }
    }
    return items;
}

}   // namespace game
