#pragma once

#include "engine/base/Lasting.h"
#include "ui/hud/AbstractDashboard.h"

namespace game {

// The dashboard: one of its panels at a time, chosen by a tab. A table lists the tabs; a tab appears where somebody has
// registered the template of its panel.
class DashboardUI : public AbstractDashboard {
public:
    struct Tab {
        PanelState state;
        const char* name;   // the name by which the tab is pressed
        const char* icon;
        const char* panel;   // the template, which makes a DashboardPanel
    };
    static std::span<const Tab> MainTabs();   // the tabs of the main simulation

    inline static engine::Event<PanelState> OnPanelStateChanged;
    // The tab that was opened last. The next scene opens with it, too.
    inline static engine::Lasting<PanelState> lastPanelState = PanelState::Life;

    std::vector<Tab> tabs;                               // Init reads this list
    engine::Ref<engine::SceneObject> tabRow, contents;   // the parents of tabs and panels

    void Init() override;

    std::vector<UIToggleButton*> GetStoreButtons() const override;
    engine::OrderedMap<UIToggleButton*, DashboardPanel*> GetStoreMap() const override;
    bool HasTabs() const { return !open.empty(); }
    DashboardPanel* PanelOf(PanelState state) const;   // null for a tab that isn't there

    // Opens a tab, and the HUD with it.
    void SetPanelState(PanelState state, bool sfx = true) override;
    void RestoreActiveTab() override { SetPanelState(LastState(), false); }
    void ShowContents() override;
    void HideContents() override;
    void RefreshStore() override { isStale = true; }
    void InitObject(Quill::Util::IInit* part) { initTracker.InitObject(part); }   // Cleanup cleans the part up, too
    void Load() { object().SetActive(true); }
    void Unload() { object().SetActive(false); }

    void OnFixedStep() override;
    void OnAfterFrame() override;

private:
    virtual PanelState& LastState() { return lastPanelState; }
    virtual bool OpensAtPress(PanelState state) const;   // or else when the finger lets go

    struct OpenTab {
        PanelState state;
        engine::Ref<UIToggleButton> button;
        engine::Ref<DashboardPanel> panel;
    };
    const OpenTab* Find(PanelState state) const;
    const OpenTab& TabFor(PanelState state) const;
    void AddTab(const Tab& tab);
    void ShowOnly(const OpenTab* shown);

    std::vector<OpenTab> open;
    bool isStale = false;
    int64_t lastFrame = -1;   // when the panels last looked what the player can pay
    double openedAt = 0;      // when the player has changed the panel, in real time
};

}   // namespace game
