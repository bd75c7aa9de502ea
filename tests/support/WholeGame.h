#pragma once

#include <gtest/gtest.h>

#include "core/SimulationOrigin.h"
#include "engine/base/Clocks.h"
#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "support/files/SaveFolder.h"

namespace game {

inline constexpr SimulationOrigin SIMULATIONS[] = {SimulationOrigin::MainSimulation, SimulationOrigin::Dinosaurs,
                                                   SimulationOrigin::Beyond, SimulationOrigin::Event};

// The whole game without a window, on an empty data folder and with clocks of its own. It asks some things by itself,
// and fails the test for
// - an error line that the test didn't expect; the log is printed, too;
// - after each frame: what stands in the way of new life or of words that are still read;
// - after each `Tap`: a press without a sound or an answer, a term in place of its text, and whatever
//   `ExpectToBeWellDrawn` finds on the screen.
class WholeGame : public testing::Test, protected SaveFolder {
protected:
    WholeGame();
    ~WholeGame() override;

    // -- A run of the program

    void StartProgram();   // opens the rooms, unless they are open
    // Starts the program, goes to a simulation's scene, and waits until that stands.
    void Open(std::string_view scene = "main");
    void Open(SimulationOrigin simulation);   // the event "tea" stands for all events
    // Starts the program and a simulation with the rules alone, without a scene.
    void OpenWithoutScene(SimulationOrigin simulation = SimulationOrigin::MainSimulation);
    // The player closes the window: the game saves and ends.
    void Close();
    // Ends the run at once: nothing more is saved, and nothing stays in memory.
    void Kill();

    // -- Time. What a frame saves is on the disk when it ends.

    void Frame(double seconds = 1.0 / 60);
    void Pass(double seconds, double frame = 1.0 / 60);
    // Passes time until `isSo`. Fails the test if that takes longer than `mostSeconds`.
    void PassUntil(const std::function<bool()>& isSo, double mostSeconds = 60);

    // -- The player

    // Presses the control of this name, once the panel that has just opened reacts, and lets 0.6 s pass. False if the
    // player couldn't press it now.
    bool Tap(std::string_view name);
    // Moves the pointer away from a tile, or from the buttons below the banks. Until then these stand still below it.
    static void MoveHandAway();
    void Hit(engine::Key key);
    static void PassTitle();   // on to the Earth, if the title is shown
    void OpenTree();           // past the title

    // Allows error lines with this text. One must have come by the end of the test.
    void ExpectError(std::string text) { expectedErrors.push_back(std::move(text)); }

    // Panels with stories and the calendar open by themselves only if a test sets this before it opens the game.
    bool readsUnaskedPanels = false;
    bool followsTutorials = false;   // tutorials and hints appear only if a test sets this before it opens the game

    engine::FakeClocks clock;
    engine::LogWatch gameLog;

private:
    void CheckLog() const;
    void ReadPanel();   // until it reacts

    engine::ScopedConnection panels;
    bool isRunning = false;
    std::vector<std::string> expectedErrors;
};

}   // namespace game
