#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class ItemInfo;

// The panel that says why a generator earns what it earns. Its figures are those of the moment when it was opened.
class LifeTileDetailUI {
public:
    enum class Presentation {
        Sections,      // the multipliers by their kind, to be opened one by one
        FullList,      // all multipliers in one list, below their product
        CompactList,   // the four figures side by side, and the list
    };

    static void ShowPopup(ItemInfo& itemInfo, bool bGamepadTriggered = false);
    // Adds the panel's contents to a column.
    static void Fill(engine::SceneObject& column, const ItemInfo& item, Presentation presentation);
};

// An item's name, income and amount in plain words, as developers want them.
engine::SceneObject& AddDetailView(engine::SceneObject& parent, const ItemInfo& item);

}   // namespace game
