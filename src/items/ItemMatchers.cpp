#include "items/ItemMatchers.h"

namespace game {

namespace {

template <class Call>
void ForEachEffect(Call call) {
    for (auto& [id, item] : ItemInfo::items()) {
        for (const Effect& effect : item->effects) call(ItemEffect{item, &effect});
    }
}

// All items and effects, sorted into the lists of ItemInfoCacher.
struct SharedLists {
    int64_t fromRegistry = -1;
    std::map<NodeType, std::vector<ItemInfo*>> byNodeType;
    std::map<SimulationOrigin, std::vector<ItemInfo*>> progressBars;
    std::map<EffectMetaType, std::vector<ItemEffect>> byEffectType;
    std::unordered_map<std::string_view, std::vector<ItemEffect>> byTarget;

    static SharedLists& Current() {
        static SharedLists lists;
        if (lists.fromRegistry != ItemInfo::RegistryVersion()) lists.Fill();
        return lists;
    }

private:
    void Fill() {
        fromRegistry = ItemInfo::RegistryVersion();
        byNodeType.clear();
        progressBars.clear();
        byEffectType.clear();
        byTarget.clear();
        for (auto& [id, item] : ItemInfo::items()) byNodeType[item->nodeType].push_back(item);
        for (ItemInfo* bar : byNodeType[NodeType::PROGRESS_BAR]) progressBars[bar->origin].push_back(bar);
        ForEachEffect([&](ItemEffect found) {
            byEffectType[found.effect->type].push_back(found);
            byTarget[found.effect->id].push_back(found);
        });
    }
};

template <class Lists>
auto& ListOf(Lists& lists, const auto& key) {
    static const typename Lists::mapped_type NONE;
    auto found = lists.find(key);
    return found == lists.end() ? NONE : found->second;
}

}   // namespace

ItemInfoMatcher::ItemInfoMatcher(ItemInfoMatchFunc filter)
    : RegistryList([filter = std::move(filter)](auto& matches) {
          for (auto& [id, item] : ItemInfo::items()) {
              if (filter(*item)) matches.push_back(item);
          }
      }) {}

ItemInfoMatcher::ItemInfoMatchFunc ItemInfoMatcher::MatchNodeType(NodeType nodeType) {
    return [=](const ItemInfo& item) { return item.nodeType == nodeType; };
}
ItemInfoMatcher::ItemInfoMatchFunc ItemInfoMatcher::MatchCategory(CategoryType category) {
    return [=](const ItemInfo& item) { return item.category == category; };
}
ItemInfoMatcher::ItemInfoMatchFunc ItemInfoMatcher::MatchSimulationOrigin(SimulationOrigin origin) {
    return [=](const ItemInfo& item) { return item.origin == origin; };
}
ItemInfoMatcher::ItemInfoMatchFunc ItemInfoMatcher::MatchNodeTypeAndSimulation(NodeType nodeType,
                                                                               SimulationOrigin origin) {
    return [=](const ItemInfo& item) { return item.nodeType == nodeType && item.origin == origin; };
}

ItemEffectMatcher::ItemEffectMatcher(ItemEffectMatchFunc filter)
    : RegistryList([filter = std::move(filter)](auto& matches) {
          ForEachEffect([&](ItemEffect found) {
              if (filter(*found.item, *found.effect)) matches.push_back(found);
          });
      }) {}

std::vector<ItemInfo*> ItemEffectMatcher::GetUniqueItems() const {
    std::vector<ItemInfo*> items;
    // The effects of one item lie side by side.
    for (const ItemEffect& match : *this) {
        if (items.empty() || items.back() != match.item) items.push_back(match.item);
    }
    return items;
}

const std::vector<ItemInfo*>& ItemInfoCacher::SelectItemsOfNodeType(NodeType nodeType) {
    return ListOf(SharedLists::Current().byNodeType, nodeType);
}
const std::vector<ItemInfo*>& ItemInfoCacher::GetSimOriginProgressBars(SimulationOrigin simulation) {
    return ListOf(SharedLists::Current().progressBars, simulation);
}
const std::vector<ItemEffect>& ItemInfoCacher::GetEffects(EffectMetaType effectType) {
    return ListOf(SharedLists::Current().byEffectType, effectType);
}
const std::vector<ItemEffect>& ItemInfoCacher::GetEffectsOn(std::string_view id) {
    return ListOf(SharedLists::Current().byTarget, id);
}

}   // namespace game
