#pragma once

#include "text/TextCache.h"
#include "ui/panels/QuillModalDialogManager.h"
#include "ui/panels/UIBasePanel.h"

namespace engine {
class Label;
}

namespace game {

class DailyRewards;
class DailyRewardUI;

// The calendar's panel: the days, the time until the next, and the claim.
class DailyRewardsInterface final : public UIBasePanel, public IQuillModalDialog {
public:
    // Opens the player's calendar, or another one that outlives the panel. There is one panel at a time.
    static DailyRewardsInterface& Load();
    static DailyRewardsInterface& Load(DailyRewards& calendar);
    static void KillForNanoAI();   // removes the panel without its animation

    // The panel has had its one chance to open by itself in this run of the program.
    inline static engine::Lasting<bool> rewardsOpenedThisSesh = false;
    // The panel has left the screen. Its listeners are called once.
    inline static engine::Event<> OnDailyRewardsPanelLeft;

    bool IsActiveAndModal() const override { return IsActive() && !IsClosing(); }
    bool IsSimpleDialog() const override { return true; }
    UIButtonBase* GetOKButton() const override;
    UIButtonBase* GetCancelButton() const override { return cornerClose.Get(); }
    engine::Control* MainControl() const override;

    void OnEnable() override;
    void OnFrame() override { UpdateUI(); }
    void OnDisable() override;
    void OnDestroy() override;

private:
    void Build();
    void AddWeek();
    void AddList();
    void AddDay(engine::SceneObject& parent, engine::Vector2 size);
    void AddTestControls();
    void UpdateUI();
    void Claim(engine::SceneObject& from);
    void ShowDialogueChoice();

    inline static engine::Ref<DailyRewardsInterface> open;

    DailyRewards* calendar = nullptr;
    std::vector<engine::Ref<DailyRewardUI>> dailyRewardsUI;
    engine::Ref<UIButtonBase> buttonClaim, buttonDouble, buttonClose, cornerClose;
    engine::Ref<engine::Label> textTimeDue;
    TextCache<int> timeDue;
};

}   // namespace game
