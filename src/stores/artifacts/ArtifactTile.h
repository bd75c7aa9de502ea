#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "stores/rows/UIItem.h"

namespace game {

// One item of an artifact store, pressed by its id. The first tap selects the item, the next one does what the store's
// button does. Without a store the tile is a picture, for the confirmation.
class UIDurireTile final : public UIItem {
public:
    static constexpr engine::Vector2 SIZE{112, 136};
    static constexpr const char* HiddenNameText = "???";

    static UIDurireTile& Add(engine::SceneObject& parent, BaseStore* store, ItemInfo& item);

    void ClickDurire();

    void UpdateView() override;
    void UpdateCanAfford() override;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }

private:
    engine::Image *frame = nullptr, *icon = nullptr;
    engine::Label *textDisplayName = nullptr, *textCost = nullptr;
    engine::SceneObject *activeCheck = nullptr, *newSlab = nullptr;
    // Only the selected tile has these: a light around it, and a sign that the next tap tells more.
    engine::SceneObject *selectedGlow = nullptr, *moreInfo = nullptr;
    engine::Tween breathing;
};

}   // namespace game
