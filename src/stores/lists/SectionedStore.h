#pragma once

#include "stores/lists/ListStore.h"

namespace game {

class SectionTabs;

// A tab of the dashboard with two lists, one of life and one of civilisation, each with a tab and a count of its own.
// A list without a row takes no room.
class SectionedStore : public InitableStore {
public:
    engine::Ref<SectionTabs> sections;
    engine::Ref<ListStore> lifeStore, civStore;

    // Answers the item's row; null for an item that neither list shows.
    UIItem* ScrollTo(std::string_view itemID);
    void ScrollToCiv();

    UIItem* GetItem(std::string_view type) const override;
    void Refresh() override;
    void UpdateCanAfford() override;
    int GetCount() override;
    Tarn::Quill::NavNodes GetNavFilteredItems() override;

    // --- For tests and tools

    void ScrollToLife();

protected:
    // Answers the row of buttons beside its tabs.
    engine::SceneObject& Build(StoreList& life, StoreList& civ, const char* rowTemplate, float rowHeight,
                               bool megaScroll);
    void OnSelectionChanged() override;

private:
    void ShowSections();

    int64_t navigatedVersion = -1;
};

// The generators tab; its template is "ui/dashboard/Generators".
class GeneratorStore final : public SectionedStore {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent, bool megaScroll = true);

    void Init() override;
    void OnEnable() override;

    // --- Called by nobody today

    void ScrollToGenerator(std::string_view itemID) { ScrollTo(itemID); }
};

// The research tab; its template is "ui/dashboard/Research".
class ResearchStore final : public SectionedStore {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent, bool megaScroll = true);

    void OnEnable() override;

    // --- Called by nobody today

    void ScrollToResearch(std::string_view itemID) { ScrollTo(itemID); }
};

}   // namespace game
