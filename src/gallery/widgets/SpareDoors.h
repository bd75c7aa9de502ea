#pragma once

#include <functional>
#include "simulations/hub/Doors.h"

namespace game {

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

// Leads from the main simulation into the chamber.
class BtnViewSimulation {
public:
    static void ButtonPress();
};

}   // namespace game
