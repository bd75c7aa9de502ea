#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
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

// The weak spot of the rock before the dinosaurs: a tap on it cracks the rock, however many taps are left.
class DinoClickerFinalClicks final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<TappedRock> mass;

    void OnPointerClick(engine::PointerEvent& event) override;
};

// The badge of the dinosaurs' rank for the other simulations, in the colour of the prestige. A dot tells of a free
// geode.
class UIDinoShowRank final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> holder, goPrestige;
    engine::Ref<engine::Label> txtRank, txtPrestige;
    engine::Ref<engine::Image> imgHouse, dot;

    void Setup();

    void OnStart() override { Setup(); }
    void OnFixedStep() override { Setup(); }
};

// Leads from the main simulation into the chamber.
class BtnViewSimulation {
public:
    static void ButtonPress();
};

}   // namespace game
