#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemInfo.h"
#include "text/TextCache.h"
#include "tree/cards/ItemCard.h"
#include "ui/kit/HoldToBuy.h"

namespace game {

class UIButtonBase;
class UIToggleButton;
enum class PurchaseOrder : int;

// The card of an item, beside the tree. It shows what DescribeItem says, follows the item for as long as it stands
// there, and buys it. What an item doesn't have takes no room.
class UIToolTip final : public engine::Component {
public:
    // Beside the tree the card is tall, below the tree wide. A small card has only what the player needs to buy.
    struct Form {
        bool isWide = false, isSmall = false;
    };
    static UIToolTip& Build(engine::SceneObject& parent, std::string name, Form form);

    // Null, or an item without a card, removes the card.
    void SetInfo(ItemInfo* info);
    // Shows a card that belongs to no item, and therefore never changes by itself.
    void SetRawText(const ItemCard& card);
    void Unload();
    bool IsLoaded() const { return object().IsActive(); }
    ItemInfo* CurrentInfo() const { return currentInfo.Get(); }
    const ItemCard& Card() const { return shown; }

    // Raised when the player wants an item's panel. The panels of progress bars, cards and constellations listen here.
    inline static engine::Event<ItemInfo&> OnShowMoreDetails;

    void OnFrame() override;
    void OnFixedStep() override;

private:
    // The values on which a card depends. As long as all of them are the same, the card stays as it is.
    struct Seen {
        BigNumber owned;
        int64_t income = 0;
        int toBuy = 0, copies = 0;
        bool canPay = false, isLocked = false, hasRankUp = false, isGateMet = false, isDoor = false;
        bool operator==(const Seen&) const = default;
    };
    Seen WhatItDependsOn() const;

    struct FactRow {
        engine::Label *name, *value;
    };
    struct Builder;

    void Refresh();
    void Appear();
    void Swell(float from);
    void Show(const ItemCard& card);
    void ShowIcon(const ItemCard& card);
    void ShowPrice();
    void ShowWait();
    void ShowSaved();   // how much of the price the player has
    void Press();
    bool Buy();

    engine::Ref<ItemInfo> currentInfo;
    ItemCard shown;
    Seen seen;
    Tarn::Util::LightweightCacheInvalidator texts;
    double untilWait = 0;   // seconds until the waiting time is written again
    HoldToBuy buying;
    engine::Tween appearing, swelling;

    // Null where the form has no room for them.
    engine::Image *lens = nullptr, *icon = nullptr;
    engine::Label *gate = nullptr, *title = nullptr, *kind = nullptr, *explanation = nullptr, *description = nullptr;
    engine::Label *priceLine = nullptr, *needs = nullptr, *stackText = nullptr;
    engine::Image *stackBar = nullptr, *waitBar = nullptr;
    engine::SceneObject *line = nullptr, *amounts = nullptr, *purchase = nullptr;
    std::vector<FactRow> facts;
    UIButtonBase *button = nullptr, *details = nullptr;
    // How many items a purchase brings, and the tab for that.
    std::vector<std::pair<PurchaseOrder, UIToggleButton*>> orders;
};

}   // namespace game
