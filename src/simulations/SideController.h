#pragma once

#include "game/GameControllerBase.h"
#include "game/SimulationScene.h"

namespace game {

// The controller of the dinosaurs, the Beyond or an event. It comes out of the dark onto the tree, at the best that the
// player has. What differs between them as data is in simulations/rules/SideSimulation.h.
class SideController : public GameControllerBase {
public:
    // The next of them that starts opens on its garden.
    inline static engine::Lasting<bool> goStraightToGarden = false;

    void OnCreate() override;
    void OnDestroy() override;

    // --- For tests and tools

    void ToggleView();   // between tree and garden

protected:
    using GameControllerBase::GameControllerBase;

    void ShowStartView() override;
    void ShowStartPlace();   // without its music
    void ComeOutOfTheDark();

private:
    AbstractDashboard::PanelState tabOfMain{};
};

// The tabs of their dashboards.
std::span<const DashboardUI::Tab> DinosaurTabs();
std::span<const DashboardUI::Tab> EventTabs();

// A tree under its sky, whose empty space pays the currency of the simulation. Answers the object of its view.
engine::SceneObject& AddSideTree(engine::SceneObject& world);

}   // namespace game
