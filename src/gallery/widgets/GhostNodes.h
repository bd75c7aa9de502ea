#pragma once

#include "tree/nodes/Ghost.h"

namespace game {

class ItemInfo;

// The shadow of a locked item.
class GhostNode final : public Ghost {
public:
    std::string itemID;

    void OnCreate() override;
    std::string GetEffectTxt() const;
    static void ShowConfirmationMenu(const ItemInfo& itemInfo);

private:
    void TileClick() override;
};

// The shadow of an item. A tap only shows the item's card.
class GhostMammalNode final : public Ghost {
public:
    std::string itemID;
    void OnCreate() override;
    bool TryTriggerItem(int verb, bool byGamepad) override;

private:
    void TileClick() override;
    engine::Ref<ItemInfo> info;   // a copy of the item, which nobody can buy
};

// Takes the taps on a semblance in the tree, and does nothing with them.
struct TreeSemblence final : engine::Component, engine::PointerClickHandler {
    void OnPointerClick(engine::PointerEvent&) override {}
};

// Lies over a tile that waits for a level, and names the level.
class GlitchLockMarker final : public engine::Component {
public:
    static GlitchLockMarker& AddTo(engine::SceneObject& tile, int level);
};

}   // namespace game
