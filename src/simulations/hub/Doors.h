#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

// The ways between the simulations. Each saves first; while the player is taking one, the others lead nowhere.

// A button that leads to another simulation, at once or after a question. A dismissed question can be asked again.
class DoorButton : public engine::Component, public engine::PointerClickHandler {
public:
    bool bShowPopup = false;

    void OnClick();
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    virtual void Open() = 0;
};

class UIEnterLteButton final : public DoorButton {
public:
    static void AskToEnterLte(bool showPopup);
    static void OnPressedJoin();

    // Called when the rock or the black hole has just broken; the panel leads to the intro.
    static void AskToEnterLteFirstTime();
    static void AskToEnterBeyondFirstTime();

    // Asks the owner of the events' schedule to open the door to the events.
    static void AskToEnterExploreEvent() { OnEventStatusWanted.Raise(); }
    inline static engine::Event<> OnEventStatusWanted;

    void OnCreate() override;

    // --- For tests and tools

    // The semblance speaks two lines, and then the player joins the event.
    static void SecondPartOfMsg();

private:
    void Open() override;
    void Refresh();   // while the HUD is away, the button waits above the screen

    engine::Tween sliding;
};

class UIEnterBeyond final : public DoorButton {
public:
    static void EnterBeyond();

private:
    void Open() override { EnterBeyond(); }
};

class UIExitLteButton final : public DoorButton {
public:
    static void OnPressedJoin();
    static void OnJoinBeyond();   // from a node; a shooting star's boost runs on

    // --- For tests and tools

    static void SaveCamPos();   // keeps the camera's place on the dinosaurs' tree in the preferences

private:
    void Open() override;
};

}   // namespace game
