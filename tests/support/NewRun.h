#pragma once

namespace game {

// Leaves the program as it is at its start: nothing of the run before is in memory, and nothing more is saved. This
// happens after every test, and when a test kills the game. State that outlives it belongs into a Lasting.
void BeginNewRun();

}   // namespace game
