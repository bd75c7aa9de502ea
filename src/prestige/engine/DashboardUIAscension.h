#pragma once

#include "ui/hud/DashboardUI.h"

namespace game {

// The dashboard of the reality engine. As on the main one, a tab stands where the template of its panel is registered.
class DashboardUIAscension final : public DashboardUI {
public:
    static std::span<const Tab> EngineTabs();

    int GetCount() const;   // how many upgrades can be paid and chips be spent

    void Init() override;
    // A tab that the player hasn't met yet gives way to the metabits.
    void SetPanelState(PanelState state, bool sfx = true) override;
    bool StatsPageActive() const override;

private:
    PanelState& LastState() override;
    bool OpensAtPress(PanelState) const override { return false; }
};

}   // namespace game
