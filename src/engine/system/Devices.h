#pragma once

#include "engine/base/Lasting.h"

// The window, the sound and the controllers, as far as the command line asks for them, and the desktop's keyring. All
// open after Application::Start, and close at the program's end.
namespace engine {

void OpenWindow();                     // render/WindowOptions.cpp
void OpenSoundDevice();                // sound/SoundDevice.cpp
void OpenControllersWithoutWindow();   // input/Controllers.cpp; a window opens the controllers by itself
void OpenKeyring();                    // system/Keyring.cpp

void RaiseWindow();   // to the front, also if it was minimized
// Shows a fault that ends the program before there is a window. A player who started the game from a menu has no
// terminal to read it in.
void TellWithoutTerminal(std::string fault);

// Writes what the window shows into a PNG, and answers whether that worked. Empty while there is no window.
inline Lasting<std::function<bool(const std::filesystem::path&)>> savePictureOfWindow;

}   // namespace engine
