#pragma once

#include "engine/base/Event.h"
#include "items/ItemInfo.h"
#include "tree/GameView.h"

namespace game {

class ItemTree;

// The evolution tree. It knows the item that is selected, which half the game listens to.
class GameViewTechTree final : public GameView {
public:
    static ItemInfo* CurrentInfo() { return currentInfo.Get(); }
    // Tells it also when it was selected before: somebody tapped it again.
    static void SetCurrentInfo(ItemInfo* info);
    inline static engine::Event<ItemInfo*> OnInfoChanged;

    GameViewTechTree();
    void Init() override;
    void SetStartPosition(ItemInfo* info) override;
    void ModifyViewPosition(engine::Vector2 delta) override;
    void OnCreate() override;
    void OnFrame() override;

    ItemTree* Tree() const { return tree; }

protected:
    bool ActivateAfterCameraPlacement() const override { return true; }
    void PrepareForActivation() override;

private:
    void ShowWhatGrewFrom(const ItemInfo& item);
    engine::Vector2 WayIntoSight(engine::Vector2 place, float edge) const;
    void Follow(engine::Vector2 way);

    inline static engine::Ref<ItemInfo> currentInfo;
    ItemTree* tree = nullptr;
};

}   // namespace game
