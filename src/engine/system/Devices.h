#pragma once

// What shows the program, as far as the command line asks for it. Both open after Application::Start, and close at its
// end.
namespace engine {

void OpenWindow();        // render/WindowOptions.cpp
void OpenSoundDevice();   // sound/SoundDevice.cpp

}   // namespace engine
