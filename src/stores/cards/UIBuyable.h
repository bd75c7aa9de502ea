#pragma once

#include "engine/canvas/Pointers.h"
#include "stores/cards/CardWidgets.h"
#include "stores/rows/UIItem.h"

namespace game {

class CardFace;

// A card with its name, its level and a bar of its copies, in the grid or in an offer. In the grid it is pressed by
// "card" and its id.
class UIBuyable final : public UIItem, public engine::PointerClickHandler {
public:
    static engine::SceneObject& Make(engine::SceneObject& parent);

    void Init(BaseStore* setStore, ItemInfo& card) override;
    // In an offer the card always shows, also one that the grid would hide. Taps go to the offer's row.
    void InitAsOffer(ItemInfo& card, int qty);

    void UpdateView() override;
    void UpdateCanAfford() override;
    void SyncButtonVisualState() override;   // does nothing unless what it shows has changed

    void OnBuy();
    void Shine();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;
    void OnEnable() override { Redraw(); }

    CardFace* face = nullptr;
    CopiesBar bar;
    bool showRankUp = true;   // a full bar says "rank up" instead of counting copies

private:
    void Redraw();
    void ShowCard();
    void ShowCopies();

    std::optional<std::tuple<int, int, bool>> shown;   // level, copies, and whether it can rise
};

}   // namespace game
