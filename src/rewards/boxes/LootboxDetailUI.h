#pragma once

namespace engine {
class SceneObject;
}

namespace game {

struct LootboxInfo;

// What a box may hold at the player's rank, for the panels that offer it.
class LootboxDetailUI {
public:
    struct Promise {
        std::string currency, cards, epics, rares, fragments;   // "" for what the box doesn't hold
        std::string note;   // a term: why the box holds fewer cards than the rank would give
    };
    static Promise Describe(const LootboxInfo& info);
    static engine::SceneObject& Add(engine::SceneObject& parent, const LootboxInfo& info);
};

// The chances of the store's mystery card.
class MysteryCardUI {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent);
};

}   // namespace game
