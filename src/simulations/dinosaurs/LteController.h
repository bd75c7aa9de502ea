#pragma once

#include "simulations/SideController.h"

namespace game {

// The controller of the dinosaur simulation. Its lounge opens on the garden, and greets nobody.
class LteController final : public SideController {
public:
    LteController() : SideController(SimulationOrigin::Dinosaurs) {}

    bool bIsLounge = false;

    // Both save, and load the scene anew.
    static void ResetProgressDinoPrestage();
    static void ResetProgress();

    void OnCreate() override;
    void OnDestroy() override;

private:
    void ShowStartView() override;
};

}   // namespace game
