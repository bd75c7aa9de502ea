#pragma once

#include "engine/motion/Tween.h"
#include "stores/rows/BuyButton.h"
#include "stores/rows/UIItem.h"
#include "text/TextCache.h"
#include "ui/kit/HoldToBuy.h"

namespace engine {
class Image;
}

namespace game {

struct BarView;
enum class BoostType;

// The row of a progress bar: its cycle with payout and time, how far it is to the next level, and a button that buys by
// the purchase order. The row's lens collects, ranks up, starts the bar or leads to it, whichever is due. Tools press
// the row's parts by "buy ", "map " or "info " and the id of the item; the template is "ui/UIStoreProgbarItem".
class UIProgbarItem final : public UIItem {
public:
    static constexpr float HEIGHT = 74;

    void Build();   // for templates: adds the row's parts to its object
    void Init(BaseStore* setStore, ItemInfo& setItemInfo) override;
    void UpdateView() override;
    void UpdateCanAfford() override;
    void SyncButtonVisualState() override;

    void buyItem(bool bPlaySound);
    void RestartProgBar(bool bGamepadSource = false);
    void ShowItemDetails(bool bGamepadTriggered = false);
    void ShowMinorRankUpUI();
    void PlayTriggerEffect();

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void BuildLens();
    void BuildBars();
    bool TakesRankUp() const;
    void UpdateBuyButton();
    void ShowPayout(const BarView& view);
    void ShowNews();
    void ShowCycle();
    void PlaceWords();
    void BuyWhileHeld();
    void Flash(const engine::Color& color, engine::Duration duration, float reach);

    BuyButton btnBuy;
    engine::Image *lens = nullptr, *icon = nullptr, *bar = nullptr, *barOwned = nullptr, *btnInfoIMG = nullptr;
    engine::Image *automationFillProgress = nullptr, *startSign = nullptr, *nanobotIcon = nullptr, *flash = nullptr;
    engine::Label *textDisplayName = nullptr, *textPayout = nullptr, *textClock = nullptr, *textOwned = nullptr;
    engine::Label *textAward = nullptr, *textIncomeIncreaseFromPurchase = nullptr;
    engine::SceneObject* btnInfo = nullptr;

    ReadableCryCache costText, payoutText, gainText;
    std::pair<int, BoostType> shownClock{-1, {}};   // the time that is left, in tenths of a second, and the boost
    float clockWidth = 0;                           // at its widest in this cycle
    double untilSlowLook = 0;
    bool wasReady = false;   // the bar waited to be started when the row last looked
    engine::Color barColor;
    engine::Tween flashing, landing, paling;
    HoldToBuy buying;
};

}   // namespace game
