// Lets the mixer be heard while the program runs, if the machine has a sound device.

#include <SDL2/SDL.h>

#include "engine/base/Log.h"
#include "engine/sound/Mixer.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"

namespace engine {

namespace {

SDL_AudioDeviceID device = 0;

void Open() {
    // A run of a fixed number of frames goes faster than sound could play.
    if (application().isHeadless || application().frames) return;
    SDL_AudioSpec wanted{}, given{};
    wanted.freq = AudioClip::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = [](void*, Uint8* stream, int bytes) {
        mixer().Mix({reinterpret_cast<float*>(stream), size_t(bytes) / sizeof(float)});
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, 0);
    if (device == 0) {
        LogWarning("The game is silent: {}", SDL_GetError());
        return;
    }
    mixer().SetHeard(true);
    SDL_PauseAudioDevice(device, 0);
}

void Close() {
    if (device == 0) return;
    SDL_CloseAudioDevice(std::exchange(device, 0));
    mixer().SetHeard(false);
}

}   // namespace

void OpenSoundDevice() {
    Open();
    application().OnEnd.Connect(Close);
}

}   // namespace engine
