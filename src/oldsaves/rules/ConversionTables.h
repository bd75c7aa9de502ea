#pragma once

// What the conversions of old saves know of the old game: content/economy/old_saves.txt. Many of its ids are in no tree
// any more.
namespace game {

struct ConversionTables {
    static const ConversionTables& Loaded();

    struct Target {
        std::string type;   // an item that the player must own; "" for anybody
        double entrobits = 0, ideabits = 0;
    };
    // For players before and after their first reboot. The last target that fits counts.
    std::vector<Target> preSingTargets, postSingTargets;

    struct ConversionBuy {
        std::string oldId, newId;
        double entrobits = 0, ideabits = 0;
    };
    std::vector<ConversionBuy> conversionBuys, storeConversions;

    std::vector<std::string> resetPurchasesFor, resetPurchasesIfNotAfford, futureTechnologies;
};

}   // namespace game
