#pragma once

#include <functional>
#include "simulations/hub/Doors.h"

namespace game {

class TappedRock;

class BtnLoadLteDino final : public DoorButton {
    void Open() override { UIEnterLteButton::AskToEnterLte(false); }
};

// Opens the list of simulations with `bShowPopup`, and otherwise leads back to the main simulation.
class UIExitSceneBtn final : public DoorButton {
    void Open() override;
};

// Stands at the heart of the reality engine: the first tap selects the heart, the next one leads to the lounge.
class GotoLoungeSceneBtn final : public DoorButton {
    void Open() override;
};

// The weak spot of the rock before the dinosaurs: a tap on it cracks the rock, however many taps are left.
class DinoClickerFinalClicks final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<TappedRock> mass;

    void OnPointerClick(engine::PointerEvent& event) override;
};

// Leads from the main simulation into the chamber.
class BtnViewSimulation {
public:
    static void ButtonPress();
};

}   // namespace game
