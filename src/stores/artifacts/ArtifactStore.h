#pragma once

#include "stores/lists/BaseStore.h"
#include "stores/rows/BuyButton.h"
#include "stores/rules/Artifacts.h"

namespace engine {
class Image;
}

namespace game {

class StoreWindow;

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
    void ScrollToNew(ItemInfo& item, bool clickTile);

    // At the player's first visit, shows the customisations and says what they are.
    void CheckForTutorial();
    static void ShowDurireStoreInfoPopup();

    void Refresh() override;
    void OnCreate() override;
    void OnFixedStep() override { UpdateCanAfford(); }

protected:
    void SyncData() override;

private:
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
