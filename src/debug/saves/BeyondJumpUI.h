#pragma once

// The panels by which a tester goes back to the end of a rank of the Beyond.
namespace game::BeyondJumpUI {

void ShowJumpPanel();   // the button "Jump to choice" confirms the choice
void ShowForcedJumpUI(int rank);

// In versions for testers, when the Beyond opens: makes a missing snapshot, and takes the player back if a reset is
// due.
void CheckAtStart();

}   // namespace game::BeyondJumpUI
