#pragma once

#include "stores/rules/StoreList.h"

namespace game {

// Generators stand by their base price, or by what a purchase is worth.
enum class GenSortType : int { Default, Value };

// The order that the player chose, for both lists.
class GeneratorSortPref {
public:
    static constexpr std::string_view Key = "VSort_Generators";
    // Each list used to have an order of its own.
    static constexpr std::string_view LegacyLifeKey = "VSort_LifeStore", LegacyCivKey = "VSort_CivStore";

    static GenSortType Load();
    static void Save(GenSortType sortType);
    static void MigrateLegacyKeys();   // both lists take the order by value if one of them had it

    static int ToInt(GenSortType sortType) { return sortType == GenSortType::Value ? 1 : 0; }
    static GenSortType FromInt(int value) { return value == 1 ? GenSortType::Value : GenSortType::Default; }
    static GenSortType Next(GenSortType current) {
        return current == GenSortType::Value ? GenSortType::Default : GenSortType::Value;
    }
};

// The generators of the main simulation that earn entropy, or those that earn ideas.
class GeneratorList final : public StoreList {
public:
    static GeneratorList& Life();
    static GeneratorList& Civ();

    // The player has the upgrade that brings the order by value.
    static bool IsValueSortUnlocked();
    // Both lists take the other order, and it is remembered.
    static void NextSortType();

    GenSortType SortType();
    void SetSortType(GenSortType sortType);

    // Sorts anew, by what can be paid at this moment.
    void SortValue();
    // All entries in their last order, the best first, locked ones too: nanobots buy in this order.
    const Items& currentSortedItems() { return Entries(); }

private:
    explicit GeneratorList(bool earnsIdeas) : earnsIdeas(earnsIdeas) {}

    bool Sells(const ItemInfo& item) const override;
    void OnListed() override;

    bool earnsIdeas;
    GenSortType sortType = GenSortType::Default;
    Items registered;   // equal entries stay in this order
};

}   // namespace game
