#pragma once

#include "achievements/rules/AchievementClaims.h"
#include "ui/hud/AbstractDashboard.h"

namespace engine {
class Label;
class ScrollView;
}   // namespace engine

namespace game {

class UIGridItem;
class UIToggleButton;

// The achievements' tab: a tile for each achievement, in sections, below the number of those that are claimed. The
// tiles are made when the tab is first shown.
class GridToolTip final : public DashboardPanel, public Quill::Util::IInit {
public:
    void Init() override;
    void Cleanup() override {}

    void UpdateGridItems();                          // counts the achievements, and redraws what has changed
    UIGridItem* GetGridItem(const ItemInfo& item);   // null for one that has no tile here

    // Opens the tab, scrolls to an achievement and presses its tile.
    void PressNote(ItemInfo& item);

    int GetCount() override { return counts.readyToUnlock; }
    bool CountsPrizes() const override { return true; }
    bool IsTabShown() const override { return counts.earnedHere > 0; }
    void OnPressedAgain() override;
    void OnEnable() override;

protected:
    void SyncData() override;
    void OnSelectionChanged() override;

private:
    struct Section {
        AchievementClaims::Section kind;
        engine::Ref<engine::SceneObject> whole;   // the section with its heading
        engine::Ref<engine::GridLayout> tiles;
        int columns = 1;
    };

    void Fill();
    void AddSection(engine::SceneObject& list, AchievementClaims::Section kind);
    void AddWords();
    void Describe(const ItemInfo& item);
    void AddDataLog(engine::SceneObject& head);
    void ShowDataLog(bool isShown);
    void ClaimAll();
    void OfferToClaimAll();
    void SizeTiles();
    void ShowWhatWaits();
    void LeadTo(UIGridItem& tile, engine::Duration duration = {});
    void Select(const ItemInfo& item);
    static engine::Routine ScrollAndClaim(engine::Ref<GridToolTip> grid, engine::Ref<ItemInfo> item);

    AchievementClaims::Counts counts;
    std::vector<Section> sections;
    std::vector<engine::Ref<UIGridItem>> grids;
    engine::Ref<engine::ScrollView> scroller;
    engine::Ref<engine::Label> heading, counter;
    engine::Ref<engine::Label> words;   // about the tile that was pressed; only on a panel of its own
    engine::Ref<UIToggleButton> logButton;
    engine::Ref<engine::SceneObject> cursor, dataLog, claimAllButton;
    bool initialized = false;
};

// Shows the tab's tiles in a panel of their own, for a screen without a dashboard.
void ShowAchievements();

}   // namespace game
