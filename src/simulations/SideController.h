#pragma once

#include "game/GameControllerBase.h"
#include "game/SimulationScene.h"

namespace game {

// The controller of the dinosaurs, the Beyond or an event. Its scene fades in on the tree, at the best item that the
// player owns.
class SideController : public GameControllerBase {
public:
    // True while the next side simulation to start shall open on its garden.
    inline static engine::Lasting<bool> goStraightToGarden = false;

    // Shows the tree of a rank that has just begun, out of the dark in which its prizes were shown.
    static engine::Routine BeginRank();

    void OnCreate() override;
    void OnDestroy() override;

    // --- For tests and tools

    void ToggleView();   // goes between tree and garden

protected:
    using GameControllerBase::GameControllerBase;

    void ShowStartView() override;
    void ShowStartPlace();   // shows the start place without its music
    void ComeOutOfTheDark();

private:
    AbstractDashboard::PanelState tabOfMain{};
};

// Adds a tree under its sky, whose empty space pays the currency of the simulation. Returns the object of the tree's
// view.
engine::SceneObject& AddSideTree(engine::SceneObject& world);

}   // namespace game
