#pragma once

#include "items/ItemInfo.h"

namespace game {

// A list that is worked out from the registry, and again once items came or went.
template <class T>
class RegistryList {
public:
    using Select = std::function<void(std::vector<T>& matches)>;
    explicit RegistryList(Select select) : select(std::move(select)) {}

    const std::vector<T>& Matches() const {
        if (IsStale()) {
            matches.clear();
            select(matches);
            fromRegistry = ItemInfo::RegistryVersion();   // last: a filter that throws leaves the list stale
        }
        return matches;
    }
    size_t Count() const { return Matches().size(); }
    auto begin() const { return Matches().begin(); }
    auto end() const { return Matches().end(); }

    // Whether the next call will work the list out again.
    bool IsStale() const { return fromRegistry != ItemInfo::RegistryVersion(); }

private:
    Select select;
    mutable std::vector<T> matches;
    mutable int64_t fromRegistry = -1;
};

// The registered items that pass a filter, in registry order:
//
//     ItemInfoMatcher managers(ItemInfoMatcher::MatchNodeType(NodeType::MANAGER));
//     for (ItemInfo* manager : managers) ...
//
// The filter sees what an item is; what the player owns changes too often to be kept here.
class ItemInfoMatcher : public RegistryList<ItemInfo*> {
public:
    using ItemInfoMatchFunc = std::function<bool(const ItemInfo&)>;
    explicit ItemInfoMatcher(ItemInfoMatchFunc filter);

    static ItemInfoMatchFunc MatchCategory(CategoryType category);

    // --- For tests and tools

    static bool MatchAllItems(const ItemInfo&) { return true; }
    static ItemInfoMatchFunc MatchNodeType(NodeType nodeType);

    // --- Called by nobody today

    static ItemInfoMatchFunc MatchSimulationOrigin(SimulationOrigin origin);
    static ItemInfoMatchFunc MatchNodeTypeAndSimulation(NodeType nodeType, SimulationOrigin origin);
};

// An effect together with the item that has it.
struct ItemEffect {
    ItemInfo* item;
    const Effect* effect;
};

// The effects of registered items that pass a filter, in registry order.
class ItemEffectMatcher : public RegistryList<ItemEffect> {
public:
    using ItemEffectMatchFunc = std::function<bool(const ItemInfo&, const Effect&)>;
    explicit ItemEffectMatcher(ItemEffectMatchFunc filter);

    // --- For tests and tools

    std::vector<ItemInfo*> GetUniqueItems() const;   // each item once
};

// Lists of items and effects by kind. The whole program shares them, so that asking for one costs nothing. They rely on
// items not changing their effects once they are registered.
class ItemInfoCacher {
public:
    static const std::vector<ItemInfo*>& SelectItemsOfNodeType(NodeType nodeType);
    static const std::vector<ItemInfo*>& GetSimOriginProgressBars(SimulationOrigin simulation);
    static const std::vector<ItemEffect>& GetEffects(EffectMetaType effectType);
    static const std::vector<ItemEffect>& GetEffectsOn(std::string_view id);   // that target this item or quantity
};

}   // namespace game
