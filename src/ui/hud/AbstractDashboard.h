#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/OrderedMap.h"
#include "engine/canvas/Layout.h"
#include "ui/navigation/NavigableContainer.h"

namespace game {

class ItemInfo;
class UIToggleButton;

// The contents of a dashboard's tab, such as a store. A room adds a tab by registering the template that DashboardUI's
// table names, which makes one of these panels. A panel is hidden until its tab is opened; a panel that is an IInit as
// well is set up with the dashboard.
class DashboardPanel : public Tarn::Quill::CustomNavigableContainer {
public:
    virtual void Refresh() {}   // called when something was bought, or the panel is shown
    // Called at fixed steps while the panel is shown: looks which prices the player can pay.
    virtual void UpdateCanAfford() {}
    virtual void OnPressedAgain() {}   // called when the player presses the tab of the open panel

    // The number on the badge of the panel's tab. It is asked for at every fixed step, also while the panel is hidden.
    virtual int GetCount() { return 0; }
    // Whether the badge calls for attention: what it counts is to be collected.
    virtual bool CountsPrizes() const { return false; }
    virtual bool IsTabShown() const { return true; }   // false until the player has met the panel's room
    // Whether the tab wears a padlock. It can be pressed all the same: the panel says what is missing.
    virtual bool IsLocked() const { return false; }
};

// What the HUD needs of any simulation's dashboard: a row of tabs, and a panel for each tab.
class AbstractDashboard : public engine::Component, public Quill::Util::IInit {
public:
    // The tabs of all simulations.
    enum class PanelState : int {
        Life,
        Civ,
        Boost,
        Research,
        Achievement,
        Dinos,
        Cards,
        Toolbox,
        Stats,
        UNUSED00,
        Sentience,
        Kuiper,
        Dispatch,
        Objectives,
        Generator,
        Goal,
        Exploration,
        Leaderboard,
        Terminus,
        ZezMetabit,
        IdeaMetabit,
        Semco,
        ResearchChips,
        Chronos,
        Singularity,
        PredictionMatrix,
        MegaReset,
    };

    engine::Ref<engine::GridLayout> gridLayoutGroup;   // arranges the tabs

    void Init() override;   // derived types that override these two functions call them
    void Cleanup() override;

    // The tabs in their order, and the panel that each tab shows.
    virtual std::vector<UIToggleButton*> GetStoreButtons() const = 0;
    virtual engine::OrderedMap<UIToggleButton*, DashboardPanel*> GetStoreMap() const = 0;

    virtual void SetPanelState(PanelState, bool /*sfx*/ = true) {}
    virtual void ShowContents() {}
    virtual void HideContents() {}
    virtual void RestoreActiveTab() {}
    virtual void RefreshStore() {}
    virtual bool StatsPageActive() const { return false; }

    void ClearActiveTab();

protected:
    Quill::Util::InitializationTracker initTracker;
};

}   // namespace game
