#pragma once

#include "simulations/SideController.h"

namespace game {

// The controller of the dinosaurs, in spite of its name: timed events have EventController. This controller also runs
// the lounge, where the player only looks at the dinosaurs' garden.
class LteController final : public SideController {
public:
    LteController() : SideController(SimulationOrigin::Dinosaurs) {}

    bool bIsLounge = false;

    // Both functions save, and load the scene anew.
    static void ResetProgressDinoPrestage();
    static void ResetProgress();

    void OnCreate() override;
    void OnDestroy() override;

private:
    void ShowStartView() override;
};

}   // namespace game
