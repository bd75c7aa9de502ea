/*
 * Holds the two generator lists and the one sort preference they share. After a registry is
 * listed, OnListed keeps its order, picks the sort type and sorts; NextSortType later switches
 * both lists together and saves the choice. SortValue ranks the kept entries afresh and hands the
 * result to the base class. The order by value depends on the bank and on what is owned, so it
 * stays as it was until SortValue runs again.
 */
#include "stores/rules/GeneratorList.h"

#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/PurchaseOrder.h"
#include "items/ItemLiterals.h"
#include "items/ItemSorting.h"

namespace game {

// -- The preference

GenSortType GeneratorSortPref::Load() {
    // The migration saves the new key in either case, so it isn't repeated, even for a player who
    // had no old keys.
    if (!PlayerPrefsUtil::HasKey(Key)) MigrateLegacyKeys();
    return FromInt(PlayerPrefsUtil::GetInt(Key));
}

void GeneratorSortPref::Save(GenSortType sortType) { PlayerPrefsUtil::SetInt(Key, ToInt(sortType)); }

void GeneratorSortPref::MigrateLegacyKeys() {
    bool byValue = false;
    for (std::string_view oldKey : {LegacyLifeKey, LegacyCivKey}) {
        // Both old keys are read and deleted, with no early exit. With 0 for one list and 1 for
        // the other, the result is the order by value.
        byValue |= PlayerPrefsUtil::GetInt(oldKey) == 1;
        PlayerPrefsUtil::DeleteKey(oldKey);
    }
    Save(byValue ? GenSortType::Value : GenSortType::Default);
}

// -- The lists

GeneratorList& GeneratorList::Life() {
    static GeneratorList list(false);
    return list;
}

GeneratorList& GeneratorList::Civ() {
    static GeneratorList list(true);
    return list;
}

bool GeneratorList::IsValueSortUnlocked() {
    // A registry without this item counts as locked.
    const ItemInfo* upgrade = "a_value"_item.OrNull();
    return upgrade && upgrade->OwnsAnyAmountOf();
}

void GeneratorList::NextSortType() {
    GenSortType next = GeneratorSortPref::Next(Life().SortType());
    Life().SetSortType(next);
    Civ().SetSortType(next);
    GeneratorSortPref::Save(next);
}

bool GeneratorList::Sells(const ItemInfo& item) const {
    bool isOfTree = item.origin == SimulationOrigin::MainSimulation && item.IsGenerator();
    // A generator with both rates above zero stands in both lists.
    return isOfTree && (earnsIdeas ? item.baseIncomeRate.b : item.baseIncomeRate.a) > 0;
}

void GeneratorList::OnListed() {
    registered = Entries();
    SetSortType(IsValueSortUnlocked() ? GeneratorSortPref::Load() : GenSortType::Default);
}

GenSortType GeneratorList::SortType() {
    // Listing may run OnListed, which sets sortType, so the list has to be current before the
    // field is read.
    Entries();
    return sortType;
}

void GeneratorList::SetSortType(GenSortType newType) {
    // If listing came later, OnListed would replace the new type with the saved one.
    Entries();
    sortType = newType;
    SortValue();
}

void GeneratorList::SortValue() {
    struct Rank {
        bool isAffordable = false, isNew = false;
        BigNumber worth;
    };
    auto rankOf = [this](const ItemInfo& item) -> Rank {
        // Both flags stay false in the default order, so worth alone decides.
        if (sortType == GenSortType::Default)
            return {.worth = earnsIdeas ? GetCivGeneratorSort(item) : GetDefaultGeneratorSort(item)};
        return {Calculator::CanPlayerAffordItem(item, CountToBuy(item)), !item.OwnsAnyAmountOf(),
                earnsIdeas ? GetValueSortIdeas(item) : GetValueSort(item)};
    };
    Entries();
    std::vector<std::pair<Rank, ItemInfo*>> ranked;
    // Starting from the current entries instead would let ties depend on earlier sorts.
    for (const auto& item : registered) ranked.emplace_back(rankOf(*item), item.Get());
    std::ranges::stable_sort(ranked, [](const auto& first, const auto& second) {
        const Rank &a = first.first, &b = second.first;
        // What can be paid goes before what can't, whatever the worth: an affordable generator
        // worth 5 precedes one worth 900 that is too dear. Among equals, those not owned yet go
        // first.
        if (a.isAffordable != b.isAffordable) return a.isAffordable;
        return a.isNew != b.isNew ? a.isNew : a.worth > b.worth;
    });
    Items sorted;
    for (auto& [rank, item] : ranked) sorted.push_back(item);
    SetOrder(std::move(sorted));
}

}   // namespace game
