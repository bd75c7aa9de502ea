/*
 * Plays a game fixture through a virtual SDL joystick, so that input goes through the game's own
 * polling. The lowest helpers set a button or an axis and run a frame, whose input signal polls
 * the devices. Pushes and flicks build on them, and the walk to a control steers by comparing
 * places on the canvas after each push. They share one joystick handle, so the device must be
 * plugged in while they are used.
 */
#pragma once

#include <SDL.h>

#include "engine/canvas/Reach.h"
#include "engine/input/Controllers.h"
#include "engine/system/Loop.h"
#include "input/NavigableContainerModule.h"
#include "social/rules/profile/OwnProfile.h"
#include "stores/rows/UIItem.h"
#include "support/WholeGame.h"
#include "ui/UIManager.h"
#include "ui/hud/AbstractDashboard.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/UIToggleButton.h"

namespace game {

// The whole game, and a controller that the system takes for a real one.
template <class Game>
class HoldingController : public Game {
protected:
    using Game::Frame, Game::Pass;
    using enum engine::ControllerButton;

    // SDL reads the hint when it starts, so it comes first. It leaves SIGINT and SIGTERM to the
    // test program.
    HoldingController() {
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        EXPECT_TRUE(engine::ControllerDevices::Open());
        PlugIn();
    }
    // A test may have pulled the controller out itself, which leaves the handle null.
    ~HoldingController() override {
        if (joystick) PullOut();
        engine::ControllerDevices::Close();
    }

    void PlugIn() {
        device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                           SDL_CONTROLLER_BUTTON_DPAD_RIGHT + 1, 0);
        joystick = SDL_JoystickOpen(device);
    }
    void PullOut() {
        SDL_JoystickDetachVirtual(device);
        SDL_JoystickClose(std::exchange(joystick, nullptr));
    }

    // These functions let a frame pass.
    void Set(engine::ControllerButton button, bool isDown) {
        SDL_JoystickSetVirtualButton(joystick, int(button), isDown);
        Frame();
    }
    void SetRightTrigger(bool isDown) {
        // A trigger at rest is at the lowest end of its axis. Zero would mean half pressed.
        SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, isDown ? INT16_MAX : INT16_MIN);
        Frame();
    }
    void SetStick(engine::Vector2 way, bool isLeft = true) {
        // The y axis follows its x axis in SDL's numbering, hence x + 1. SDL counts y downwards,
        // so {0, 1}, which is up, becomes -32767. Both parts of the way must lie within -1 and 1.
        int x = isLeft ? SDL_CONTROLLER_AXIS_LEFTX : SDL_CONTROLLER_AXIS_RIGHTX;
        SDL_JoystickSetVirtualAxis(joystick, x, int16_t(way.x * INT16_MAX));
        SDL_JoystickSetVirtualAxis(joystick, x + 1, int16_t(-way.y * INT16_MAX));
        Frame();
    }

    void Push(engine::ControllerButton button, double secondsAfter = 0.7) {
        Set(button, true);
        Set(button, false);
        Pass(secondsAfter);
    }
    void Flick(engine::Vector2 way) {
        // {1, 0} stays {1, 0}, and {1, 1} becomes about {0.75, 0.75}. A zero way can't be
        // normalized.
        SetStick(glm::normalize(way) * 0.85f + glm::sign(way) * 0.15f);   // each axis has its dead zone
        SetStick({0, 0});
        Pass(0.6);
    }

    static engine::SceneObject* Focused() { return ui().Get<NavigableContainerModule>()->Focused(); }

    // Takes the focus to a button by the cross, and presses it.
    bool Choose(std::string_view name) {
        // Without a focus WalkTo would give up at once, so a first push lets the game choose one.
        if (!Focused()) Push(Up, 0.1);
        std::vector<engine::Control*> all = ui().object().GetAllInChildren<engine::Control>();
        auto goal = std::ranges::find(all, name, [](auto* control) -> auto& { return control->object().name; });
        if (goal == all.end() || !WalkTo((*goal)->object(), 60)) return false;
        Push(South);
        return true;
    }
    // Closes the vertical distance first, until it is below 12, and then goes sideways: a goal 40
    // above and 200 to the right gets Up first. The focus is checked before each push, so with 60
    // steps the goal must be reached by the 59th push. Losing the focus ends the walk.
    bool WalkTo(engine::SceneObject& goal, int mostSteps) {
        for (int step = 0; step < mostSteps && Focused(); ++step) {
            if (Focused() == &goal) return true;
            auto placeOf = [](engine::SceneObject& object) { return engine::RectOf(object).AreaOnCanvas().Center(); };
            engine::Vector2 way = placeOf(goal) - placeOf(*Focused());
            Push(std::abs(way.y) >= 12 ? (way.y > 0 ? Up : Down) : (way.x > 0 ? Right : Left), 0.2);
        }
        return false;
    }

    // Goes to all buttons of the side panel's tabs. A row of a list counts as one, whatever buttons it has.
    void ExpectAllReachableInTheSidePanel() {
        OwnProfile::UpdatePlayerName("Ada");   // else the boards begin with the introduction to the network
        if (ui().hud->GetState() == HudState::Minimized) Push(North);
        for (auto [button, tab] : ui().hud->Dashboard->GetStoreMap()) {
            if (!button || !button->IsActive() || !tab) continue;
            button->TryPressButton();
            Pass(0.5);
            Push(Down, 0.2);
            for (engine::Control* control : tab->object().template GetAllInChildren<engine::Control>()) {
                if (!control->IsInteractable() || control->object().template GetInParents<UIItem>()) continue;
                EXPECT_TRUE(WalkTo(control->object(), 100)) << button->object().name << ": " << control->object().name;
            }
        }
        // Also checks that the controller can close the panel from wherever the last walk ended.
        Push(East);
        EXPECT_EQ(ui().hud->GetState(), HudState::Minimized);
    }

private:
    // Connected before the constructor's body runs, and cut off when this part of the fixture is
    // destroyed, before the game beneath it.
    engine::ScopedConnection polling = engine::loop().OnInput.Connect(engine::ControllerDevices::Poll);
    SDL_Joystick* joystick = nullptr;
    int device = -1;
};
using WithController = HoldingController<WholeGame>;

}   // namespace game
