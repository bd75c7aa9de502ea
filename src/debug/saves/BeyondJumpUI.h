#pragma once

// The panels by which a tester goes back to the end of a rank of the Beyond.
namespace game::BeyondJumpUI {

void ShowJumpPanel();   // its list is pressed by "Jump to choice"
void ShowForcedJumpUI(int rank);

// A version for testers has come to the Beyond: it makes up a missing snapshot, and resets if it is to.
void CheckAtStart();

}   // namespace game::BeyondJumpUI
