#pragma once

// What SDL leaves to the program on desktops that use X11. On others, nothing of it has an effect.
namespace engine::X11 {

// At the end of a session, the desktop can take the display or the window away before the game is asked to end. What
// was played is saved then; there is no way back into the game.
void SaveWhenWindowIsLost();

// SDL asks the display to stay on, but takes that back only where the desktop has a service for it.
void LetDisplaySleep();

// SDL sets none for a window that opens in full screen.
void SetLeastSize(int width, int height);

// SDL asks with the time of the last click in the game. Where the player has clicked elsewhere after that, the desktop
// only tells that the game is ready.
void AskForFront();

}   // namespace engine::X11
