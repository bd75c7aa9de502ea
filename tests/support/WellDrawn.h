#pragma once

namespace game {

// Fails the test for what no screen should show at rest: texts that a picture or another text covers, or that stick out
// of what they stand on, and things that are smaller than nothing.
void ExpectToBeWellDrawn();

}   // namespace game
