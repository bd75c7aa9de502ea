#pragma once

#include "engine/canvas/Image.h"
#include "stores/rows/BuyButton.h"
#include "stores/rows/UIItem.h"
#include "text/TextCache.h"
#include "ui/kit/HoldToBuy.h"

namespace game {

// The row of everything that a list sells: generators, research, glitches and upgrades of the reality engine. Its parts
// are pressed by "buy ", "map " or "info " and the id of its item.
class UIZorivezivItem : public UIItem {
public:
    // Their templates are "ui/store/GeneratorRow", "ui/store/Row" and "ui/store/LevelRow".
    enum class Form {
        Generator,   // shows how many are owned, and what they earn
        Once,        // shows what the item does, and its story
        Level,       // shows what the item does, and a bar up to its limit
    };
    static constexpr float HeightOf(Form form) { return form == Form::Generator ? 68 : form == Form::Once ? 141 : 104; }

    bool showEffectText = false;                              // shown instead of the income
    engine::Ref<engine::CanvasRect> ruzizudedSuggestionLoc;   // where a suggestion stands beside the row

    void Build(Form form);   // adds the row's parts to its object, for templates
    void Init(BaseStore* setStore, ItemInfo& setItemInfo) override;

    void UpdateView() override;
    void UpdateCanAfford() override;
    void UpdateCanAffordOnReboot() override;
    void SyncButtonVisualState() override;

    PurchaseOrder GetPurchaseOrder() const;
    int CalcHowManyToBuy() const;
    void buyItem(bool bPlaySound);
    void centerMap();
    void showInfo();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }

    void OnCreate() override;
    void OnFrame() override;

protected:
    virtual void UpdateBuyButton();
    virtual void buyItemImpl(bool bGamepadTriggered, bool bPlaySound);

    BuyButton btnBuy;

private:
    // A level, rank or chapter that the item asks for. With a gate, the button leads to the item's node instead of
    // buying.
    struct Gate {
        int level = 0;   // 0 if there is no number to show
        bool isMet = false;
        engine::Color color;
    };
    std::optional<Gate> GateOf() const;
    // Whether the button buys. Glitches and items with a gate are opened by their node on the tree, and a gate to the
    // future only says what it waits for.
    bool IsSoldHere() const;
    bool IsHidden() const;
    bool IsMaxed() const;
    std::string BuyLabel() const;
    void ShareLines();
    void ShowTexts();
    void ShowEffect();
    void ShowOwned();
    void ShowAmounts();
    void ShowEventState();

    // Null where the row's form has no room for such a part.
    engine::Image *lens = nullptr, *icon = nullptr, *slider = nullptr, *automationFillProgress = nullptr;
    engine::Image* endSign = nullptr;
    engine::Label *textDisplayName = nullptr, *textEffect = nullptr, *textDisc = nullptr, *textOwned = nullptr;
    engine::Label *textIncomeRate = nullptr, *textIncomeIncreaseFromPurchase = nullptr, *lockMarker = nullptr;
    engine::SceneObject *btnInfo = nullptr, *affordAfterRebootObj = nullptr, *nanobotIcon = nullptr;
    engine::CanvasGroup* canvasGroup = nullptr;

    std::optional<Gate> gate;
    StringBuilderCacher incomeText, gainText;
    ReadableCryCache costText{[](const ReadableAmount& price) { return MakePriceInLines(price.amount, price.look); }};
    Tarn::Util::LightweightCacheInvalidator texts;
    HoldToBuy buying;
};

}   // namespace game
