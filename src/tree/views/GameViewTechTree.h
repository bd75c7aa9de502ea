#pragma once

#include "engine/base/Event.h"
#include "tree/views/TreeView.h"

namespace game {

// The evolution tree. It knows the selected item, and half the game listens for changes of that item.
class GameViewTechTree final : public TreeView {
public:
    static ItemInfo* CurrentInfo() { return currentInfo.Get(); }
    // Raises the event also for the item that is selected already: the player has tapped it again.
    static void SetCurrentInfo(ItemInfo* info);
    inline static engine::Event<ItemInfo*> OnInfoChanged;

    GameViewTechTree() { viewID = GameViewID::TREE; }
    void OnCreate() override;
    // While nanobots are taught to buy, the tree opens at the highest item that they buy.
    void SetStartPosition(ItemInfo* info) override;
    void SetPositionOnObject(engine::SceneObject* shown) override;

    // Whether the tile nearest to a place on the screen belongs to civilisation, whose tiles cost ideas.
    bool IsAmongIdeas(engine::Vector2 screenPoint) const;

protected:
    engine::Vector3 FirstPlace() const override;

private:
    inline static engine::Ref<ItemInfo> currentInfo;
};

}   // namespace game
