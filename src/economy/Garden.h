#pragma once

#include "items/ItemInfo.h"

namespace game {

// Where the generators of the main simulation live. The first three earn entropy, the others ideas.
enum class Garden { Primordial, Ocean, Land, Ancient, Modern, Future };
inline constexpr size_t GARDENS = 6;

inline bool EarnsIdeas(Garden garden) { return garden >= Garden::Ancient; }

inline bool StandsIn(Garden garden, const ItemDefinition& item) {
    using enum MetaTag;
    constexpr std::array TAGS = {PRIMORDIAL_SOUP, OCEAN_GARDEN, LAND_GARDEN, CIV_GARDEN, MODERN_GARDEN, FUTURE_GARDEN};
    return item.ContainsMetaTag(TAGS[size_t(garden)]);
}

// The first garden in which the item stands, where only one may count; none for what stands in no garden.
inline std::optional<Garden> GardenOf(const ItemDefinition& item) {
    for (size_t i = 0; i < GARDENS; ++i)
        if (StandsIn(Garden(i), item)) return Garden(i);
    return std::nullopt;
}

// The part of its currency that a garden earns, from 0 to 1. During a reboot, the part that it had before. None while
// there is no such income.
std::optional<double> ShareOf(Garden garden);
// The term that says which share that is.
const char* TermOfShare(Garden garden);
// The term for the factor that all upgrades of a garden make together.
const char* TermOfTotal(Garden garden);
// The single garden that an upgrade improves; none for most.
std::optional<Garden> GardenImprovedBy(const ItemInfo& upgrade);

}   // namespace game
