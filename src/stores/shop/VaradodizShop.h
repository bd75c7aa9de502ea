#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class StoreWindow;

// Where Varadodiz are earned and spent: the synthesizer, the two pages of modules and the artifacts. Its template is
// "ui/CanvasBuyGems"; UIManager::ShowStorePopup opens it.
class VaradodizShop {
public:
    enum Page { EARN, UPGRADES, MODULES, ARTIFACTS };

    static StoreWindow* Window();   // null while the shop is closed
    // How much waits in the shop: a ready synthesizer, and the offer and modules that the player hasn't seen.
    static int GetCount();
    static bool IsKnown();   // the player has met Varadodiz

    // Adds the shop's button to the HUD. It is pressed by "Shop".
    static void AddButton(engine::SceneObject& row);
};

}   // namespace game
