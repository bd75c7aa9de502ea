#pragma once

namespace game {

struct ItemDefinition;

// Which items of the three trees an artifact opens, whichever simulation runs.
class StoreUpgradeCatalog {
public:
    static const std::vector<const ItemDefinition*>& GetUnlocks(std::string_view storeId);
};

}   // namespace game
