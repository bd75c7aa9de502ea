#pragma once

#include "core/ChangeNotifiers.h"
#include "stores/rows/BuyButton.h"
#include "stores/rows/UIItem.h"

namespace engine {
class Image;
}

namespace game {

// The row that sells an item's next automation level. Its button is pressed by "automate " and the item's id.
class UIAutomationItem final : public UIItem {
public:
    static constexpr float HEIGHT = 136;
    static engine::SceneObject& Make(engine::SceneObject& parent);

    void Init(BaseStore* setStore, ItemInfo& setItemInfo) override;
    void UpdateView() override;
    void UpdateCanAfford() override;
    void SyncButtonVisualState() override;
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    void OnFixedStep() override;

    // --- Called by nobody today

    void Automation_UpdateCountText();   // shows the level alone

private:
    bool buyItemImpl();

    engine::Image* icon = nullptr;
    engine::Label *textDisplayName = nullptr, *textDisc = nullptr, *textOwned = nullptr, *textIncomeRate = nullptr;
    BuyButton btnBuy;
    int shownLevel = -1;
    int64_t shownIncome = -1;   // the version of incomes that the row shows
    Tarn::Util::LightweightCacheInvalidator texts;
};

}   // namespace game
