#pragma once

#include <gtest/gtest.h>

#include "core/SimulationOrigin.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "support/SaveFolder.h"

namespace game {

// The whole game without a window, on an empty data folder and with clocks of its own. A test fails on every error line
// that it didn't expect; the log is printed when it fails.
class WholeGame : public testing::Test, protected SaveFolder {
protected:
    WholeGame();
    ~WholeGame() override;

    // -- A run of the program

    void StartProgram();   // opens the rooms, unless they are open
    // Starts the program, goes to a simulation's scene, and waits until that stands.
    void Open(std::string_view scene = "main");
    // The same with the rules alone.
    void OpenWithoutScene(SimulationOrigin simulation = SimulationOrigin::MainSimulation);
    // The player closes the window: the game saves and ends.
    void Close();
    // Nothing more is saved, and nothing of the run stays in memory.
    void Kill();

    // -- Time. What a frame saves is on the disk when it ends.

    void Frame(double seconds = 1.0 / 60);
    void Pass(double seconds, double frame = 1.0 / 60);
    // Fails the test if it isn't so within that much time.
    void PassUntil(const std::function<bool()>& isSo, double mostSeconds = 60);

    // -- The player

    // Presses what has this name, and lets 0.6 s pass. False if the player couldn't press it now.
    bool Tap(std::string_view name);
    // A hand goes on after a click. Until then the tree keeps still below it.
    static void LeaveTile();
    void Hit(engine::Key key);
    void OpenTree();   // past the title, if that is shown

    // Error lines with this text are no fault, and there must be one by the end of the test.
    void ExpectError(std::string text) { expectedErrors.push_back(std::move(text)); }

    // Stories and the calendar come by themselves only for a test that says so before it opens the game.
    bool readsUnaskedPanels = false;
    bool followsTutorials = false;   // and so do tutorials and hints

    engine::FakeClocks clock;
    engine::LogWatch gameLog;

private:
    void CheckLog() const;

    bool isRunning = false;
    std::vector<std::string> expectedErrors;
};

}   // namespace game
