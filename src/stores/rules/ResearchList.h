#pragma once

#include "stores/rules/StoreList.h"

namespace game {

// What the main simulation sells once, for entropy or for ideas: research, trophies and what the story brings.
class ResearchList final : public StoreList {
public:
    static ResearchList& Entropy();
    static ResearchList& Ideas();

    // First what a level has opened, then gates that wait for their chapter, then what is free, then by price.
    void SortListMainGame();

    PurchaseOrder GetStorePurchaseOrder() const override { return PurchaseOrder::One; }
    bool HidesOwned() const override { return true; }

private:
    explicit ResearchList(bool costsIdeas) : costsIdeas(costsIdeas) {}

    bool Sells(const ItemInfo& item) const override;
    void OnListed() override { SortListMainGame(); }
    bool IsCounted(const ItemInfo& item) const override;

    bool costsIdeas;
};

}   // namespace game
