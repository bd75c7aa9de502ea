#pragma once

#include <functional>
#include "simulations/hub/Doors.h"

namespace game {

class BtnLoadLteDino final : public DoorButton {
    void Open() override { UIEnterLteButton::AskToEnterLte(false); }
};

// With its popup it opens the hub; without, it leads home.
class UIExitSceneBtn final : public DoorButton {
    void Open() override;
};

// Stands in the reality engine for its heart: the first tap selects that, the next one leads to the lounge.
class GotoLoungeSceneBtn final : public DoorButton {
    void Open() override;
};

// Leads from the main simulation into the chamber.
class BtnViewSimulation {
public:
    static void ButtonPress();
};

}   // namespace game
