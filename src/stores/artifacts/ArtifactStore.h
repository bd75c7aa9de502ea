#pragma once

#include "stores/lists/BaseStore.h"
#include "stores/rows/BuyButton.h"
#include "stores/rules/Artifacts.h"

namespace engine {
class Image;
}

namespace game {

class StoreWindow;
class UIDurireTile;

// The artifacts and customisations of one currency as tiles in sections, with the selected one below them. The store
// for logits is a window of its own, "ui/DurireStore"; the store for Varadodiz is a page of the shop.
class DurireStore final : public BaseStore {
public:
    // Adds the store's pages to a window.
    static DurireStore& Add(StoreWindow& window, bool isCubeStore);

    static DurireStore* logitPopupInstance();   // null while the store is closed
    static DurireStore& OpenLogitStore();       // opens the store unless it is open
    // Opens the store that sells the item, at its tile.
    static void OpenDurireStore(ItemInfo& item);
    static void CloseStore();   // closes whichever store is open

    ItemInfo* Current() const { return current.Get(); }
    void Select(ItemInfo* item);
    // Puts an owned customisation on or takes it off. For any other item it shows the confirmation.
    void OnPressButton();
    void ScrollToNew(ItemInfo& item, bool clickTile);   // brings the item's tile to the middle of its page

    // At the player's first visit, shows the customisations and says what they are.
    void CheckForTutorial();
    static void ShowDurireStoreInfoPopup();

    void Refresh() override;
    void OnCreate() override;
    void OnFixedStep() override { UpdateCanAfford(); }

    // --- For tests and tools

    void ScrollTo(ItemInfo& item, bool clickTile);   // brings the tile's row to the top of its page

    // --- Called by nobody today

    UIDurireTile* GetCurrentDurireTile() const;   // null if nothing is selected

protected:
    void SyncData() override;

private:
    // `place` is where the tile comes to stand: 0 is the top of the view, 1 the bottom.
    void Show(ItemInfo& item, float place, bool clickTile);
    void AddSection(engine::SceneObject& page, Artifacts::Section section, const std::vector<ItemInfo*>& listed);
    void AddToolTip(engine::SceneObject& footer);
    void SetToolTip();
    void RefreshBoostSummaries();
    engine::Routine TutorialCR();

    engine::Ref<StoreWindow> window;
    bool isCubeStore = false;
    int firstPage = 0;
    engine::Ref<ItemInfo> current;
    std::vector<engine::Ref<engine::SceneObject>> grids;

    engine::SceneObject* toolTip = nullptr;
    engine::Image* icon = nullptr;
    engine::Label *txtTitle = nullptr, *txtDescription = nullptr;
    // Null in a store without the sections that they belong to.
    engine::Label *primaryCombinedEffect = nullptr, *cosmeticSimulationSpeed = nullptr;
    BuyButton button;
};

// The button of the store of logits, which shows how many the player has. It is pressed by "Logits", and hidden until
// the player has met logits.
void AddDurireStoreBtn(engine::SceneObject& row);

}   // namespace game
