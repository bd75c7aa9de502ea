#pragma once

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "items/ItemMatchers.h"
#include "support/WholeGame.h"
#include "support/worlds/Cards.h"

namespace game {

// The rules of a simulation with cards, at a rank of the test's choice.
class Collecting : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
    static const std::vector<ItemInfo*>& Cards() { return ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER); }

    void Dinosaurs(int rank) {
        OpenWithoutScene(SimulationOrigin::Dinosaurs);
        Item("stat_dino_rank").SetOwned(rank);
    }
    // Starts the Beyond at this rank, with one of each body.
    void Beyond(int rank) {
        OpenWithoutScene(SimulationOrigin::Beyond);
        Item("stat_beyond_rank").SetOwned(rank);
        for (ItemInfo* body : ItemInfoCacher::SelectItemsOfNodeType(NodeType::PROGRESS_BAR)) body->SetOwned(1);
    }
    static void SetAllLevels(int level) {
        for (ItemInfo* card : Cards()) card->SetOwned(level);
    }
};

}   // namespace game
