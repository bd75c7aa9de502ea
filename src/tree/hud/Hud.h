#pragma once

#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/ShowGate.h"

namespace game {

class BankGroupUI;
class PopNotes;
class UITooltipToggle;

// The HUD of scenes with a tree. What other rooms put over the world has its place here:
//
//     upper left   banks; left: what belongs below them, such as notes of what was reached
//     lower left   views: where to go, and the settings; at their end, tools: what only some views have. Each tool has
//                  a place of its own, LEFT or RIGHT, so that no button moves when the player goes elsewhere
//     right        side: the card of what is selected, over the whole height
class Hud final : public HudBase {
public:
    engine::Ref<BankGroupUI> Banks;
    engine::Ref<PopNotes> Notifications;
    // The cards at the side; the second is that of the reality engine.
    engine::Ref<UITooltipToggle> Tooltips, engineTooltips;
    engine::Ref<engine::SceneObject> views, tools, left, side;
    // Shows what a view tells about the world, such as where in the sky the player is.
    engine::Ref<engine::SceneObject> readOut;
    // The place of a hint that points at something, down to what it points at.
    engine::Ref<engine::CanvasRect> hint;

    // Opens once there is a panel to pull out, and stays open. Before that, a new player has only the world to look at.
    Gate panelGate = Gates::Named("dashboard");

    // Tools that are never in the same view may share a place.
    static void PlaceTool(engine::SceneObject& button, engine::Vector2 side);

    // Adds a tab behind those of the dashboard's table. Functions for Room::addToHud call it.
    void AddTab(const DashboardUI::Tab& tab);

    void Init() override;
    engine::Rect WorldArea() const override;           // leaves out the place of the card
    std::vector<engine::Rect> CoveredPlaces() const;   // the places of all that it shows over the world, in pixels
    std::vector<engine::Rect> ReadOutPlaces() const;   // the covered places that the player can only read, not press
    void OnFixedStep() override;

private:
    bool HasPanel() const;
    void ShowPanel(bool isThere);
};

// Puts a HUD into a layer. Its dashboard has the tabs whose panels are registered; without any, there is no dashboard.
Hud& BuildHud(engine::SceneObject& layer, std::span<const DashboardUI::Tab> tabs = DashboardUI::MainTabs());

// Parts of a HUD, for a view that has its own.
engine::SceneObject& AddColumnBelowBanks(engine::SceneObject& contents, std::string name);
engine::CanvasRect& AddTabRow(engine::SceneObject& hud, std::string name);
void SetUpDashboard(DashboardUI& dashboard, std::span<const DashboardUI::Tab> tabs, engine::CanvasRect& tabRow);

}   // namespace game
