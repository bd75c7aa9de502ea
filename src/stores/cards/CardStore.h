#pragma once

#include "stores/lists/BaseStore.h"
#include "stores/rules/CardShelf.h"

namespace engine {
class Label;
}

namespace game {

class UIToggleButton;

// The two tabs that choose which series of the Beyond's cards the grid shows. They are pressed by "series 1" and
// "series 2", and hidden until the second series has begun.
class Beyond_Card_Tabs final : public engine::Component {
public:
    static Beyond_Card_Tabs& Add(engine::SceneObject& parent, std::function<void()> onSelected);
    void SetTabVisualState();

private:
    std::array<UIToggleButton*, 2> tabs{};
};

// The player's cards, as a grid in the dashboard. Its template is "ui/dashboard/Cards".
class CardStore final : public InitableStore {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent);

    void Init() override;
    void Refresh() override;
    int GetCount() override;   // the cards that can get their next level now
    bool IsTabShown() const override;

    CardSortType SortType() const { return sortType; }
    void SortCards(CardSortType type);

    void OnEnable() override;

    // --- For tests and tools

    void SortCardRarity(CardRarity rarity);   // hides the other cards, until the next refresh

    // --- Called by nobody today

    void IncrementSortType() { SortCards(NextCardSortType(sortType)); }

private:
    void SyncData() override;
    void SizeSlots();

    CardSortType sortType = CardSortType::Rarity;
    int columns = 0;   // in which a controller steps
    engine::Label* headerText = nullptr;
    Beyond_Card_Tabs* seriesTabs = nullptr;
};

}   // namespace game
