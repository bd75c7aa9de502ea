// The panels that offers lead to.

#include "ads/rules/SpecialOfferManager.h"
#include "rewards/boxes/LootboxDetailUI.h"
#include "rewards/rules/LootboxInfo.h"
#include "ui/UIManager.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

// Holds one panel at most: the latest that SetPrevPanel was given.
static Ref<UIDecisionPanel> prevPanel;

// The case with series II must stand before the plain "star", which would otherwise catch both. A
// name other than these opens nothing.
void SpecialOfferManager::OpenInfoWindow(std::string_view item) {
    if (item == "geode") ViewLootboxInfo("diamond", "d_geoDia");
    else if (item == "star" && IsSeriesIIUnlocked()) ViewLootboxInfo("s2_blue_giant", "s_box_black_hole");
    else if (item == "star") ViewLootboxInfo("blue_giant", "s_blue_star");
}

void SpecialOfferManager::ViewLootboxInfo(const std::string& id, const std::string& titleID) {
    const LootboxInfo* box = LootboxInfo::Find(id);
    if (!box) return LogError("[Offers] There is no loot box \"{}\" to tell about", id);
    // The box is captured by pointer, not copied, so it has to outlive the panel that shows it.
    Template contents("box", [box](SceneObject& panel) -> SceneObject& { return LootboxDetailUI::Add(panel, *box); });
    ui().ShowDecisionPanel({.headerText = titleID,
                            .objParams = {{.made = contents}},
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void SpecialOfferManager::SetPrevPanel(UIDecisionPanel& panel) { prevPanel = panel; }

void SpecialOfferManager::TryClosePrevPanel() {
    // The reference is emptied before the panel closes, so a second call, even one made during the
    // closing, finds nothing to close.
    if (Ref<UIDecisionPanel> panel = std::exchange(prevPanel, nullptr)) panel->ClosePanel();
}

}   // namespace game
