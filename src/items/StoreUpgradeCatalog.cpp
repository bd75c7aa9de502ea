/*
 * Turns the requirements of the trees' items around, once at the first call, into an index from
 * artifact to the items that need it.
 */
#include "items/StoreUpgradeCatalog.h"

#include "items/ItemRows.h"

namespace game {

const std::vector<const ItemDefinition*>& StoreUpgradeCatalog::GetUnlocks(std::string_view storeId) {
    using Unlocks = std::map<std::string, std::vector<const ItemDefinition*>, std::less<>>;
    static const Unlocks unlocks = [] {
        Unlocks found{{"", {}}};
        for (const char* tree : {"trees/main", "trees/dinosaurs", "trees/beyond"}) {
            for (const ItemDefinition& node : LoadedItemRows(tree)) {
                for (const Req& req : node.required) {
                    // The index keeps pointers to the loaded rows, so these must stay where they
                    // are. An item that names an artifact twice is listed once.
                    if (req.id.starts_with("store_") && std::ranges::count(found[req.id], &node) == 0)
                        found[req.id].push_back(&node);
                }
            }
        }
        return found;
    }();
    auto found = unlocks.find(storeId);
    // The result is a reference, so an unknown id needs a lasting empty list.
    return found == unlocks.end() ? unlocks.at("") : found->second;
}

}   // namespace game
