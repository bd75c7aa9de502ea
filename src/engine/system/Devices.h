#pragma once

#include "engine/base/Lasting.h"

// What shows the program, as far as the command line asks for it, and the desktop's keyring. They open after
// Application::Start, and close at its end.
namespace engine {

void OpenWindow();                     // render/WindowOptions.cpp
void OpenSoundDevice();                // sound/SoundDevice.cpp
void OpenControllersWithoutWindow();   // input/Controllers.cpp; a window has them by itself
void OpenKeyring();                    // system/Keyring.cpp

void RaiseWindow();   // to the front, also if it was minimized
// For what ends the program before its window stands. Who started it from a menu has no terminal to read that in.
void TellWithoutTerminal(std::string fault);

// Writes what the window shows into a PNG, and answers whether that worked. Empty while there is no window.
inline Lasting<std::function<bool(const std::filesystem::path&)>> savePictureOfWindow;

}   // namespace engine
