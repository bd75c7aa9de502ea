#pragma once

#include "game/GameControllerBase.h"

namespace game {

// The controller of the main simulation. It begins with the title or the earth, brings the gardens in while the game
// runs, and shows only the reality engine between two worlds.
class MainController final : public GameControllerBase {
public:
    MainController() : GameControllerBase(SimulationOrigin::MainSimulation) {}

    void OnCreate() override;

private:
    void ShowStartView() override;
    void OnTreeBuilt() override;
    bool MayShow(GameViewID id) const override;
    bool WantView(GameViewID id) override;
    bool MayToggleDashboard() const override;

    void BeginWith(GameViewID view);
    void ShowReborn();
};

}   // namespace game
