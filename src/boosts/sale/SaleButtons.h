#pragma once

#include "text/TextCache.h"
#include "ui/hud/HudMeter.h"

namespace game {

// A button below the banks that counts down while a flash offer or that of an event's end is on. It is pressed by
// "Sale".
class SaleButton final : public HudMeter {
public:
    static SaleButton& AddTo(engine::SceneObject& column);
    static void OpenOffer();

    void OnEnable() override { OnFixedStep(); }
    void OnFixedStep() override;

    // --- For tests and tools

    void SetHeaderOnly();   // no countdown, and taps do nothing

private:
    TextCache<int> countdown;
};

// Added to the HUD's button to the store: what a press does beside opening the store.
class PremiumStoreButton final : public engine::Component {
public:
    void OnPressed();

    // --- Called by nobody today

    static void UpdateDailyRiduviStatus() {}   // the daily Varadodiz have no sign on this button

private:
    engine::TimePoint nextLogTime;
};

// Presents another game, and leads to its page: the setting "promotion_page". Without that setting there is no button.
class PromotionButton {
public:
    static void AddTo(engine::SceneObject& list);
    static void ShowPanel();
};

}   // namespace game
