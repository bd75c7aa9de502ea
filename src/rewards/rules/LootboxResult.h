#pragma once

#include "core/Cry.h"
#include "engine/base/Ref.h"

namespace game {

class ItemInfo;

// Copies of one card, or fragments of constellations: won, or on offer.
struct CardAward {
    engine::Ref<ItemInfo> info;
    int quantity = 0;
    int mutagenCost = 0;    // the price of an offer; 0 for the free one
    bool isBonus = false;   // luck added fragments
    int copiesBefore = 0;   // the copies that the player had before

    bool IsFragments() const;
    bool IsNewDiscovery() const;   // these were the first copies of the card
};

// Gives the player the copies or fragments. The answer is what a show needs to tell of it.
CardAward Credited(CardAward award);

// What was in one or more boxes. It is credited before anybody sees it.
struct LootboxResult {
    std::vector<Cry> currencies{};   // each entry has one slot
    std::vector<CardAward> cards{};
    std::vector<CardAward> fragments{};

    // Afterwards each currency and each card stands once, with its sum.
    void Add(const LootboxResult& other);
};

}   // namespace game
