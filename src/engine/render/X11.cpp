#include "engine/render/X11.h"

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/system/Preferences.h"

// These bring macros with names such as None, so no other file has them.
#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>

namespace engine::X11 {

// The window on its display; zeros if there is none.
static auto OwnWindow() {
    SDL_SysWMinfo system{};
    SDL_VERSION(&system.version);
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    bool isThere = window && SDL_GetWindowWMInfo(window, &system) && system.subsystem == SDL_SYSWM_X11;
    return isThere ? system.info.x11 : decltype(system.info.x11){};
}

static int End(const char* lost) {
    static bool hasBegun = false;
    if (std::exchange(hasBegun, true)) return 0;   // whoever saves may ask for the window, too
    world().SendQuit();
    preferences().Flush();
    LogError("[Window] The {} is gone, and the game ends", lost);
    std::_Exit(1);
}

void SaveWhenWindowIsLost() {
    XSetIOErrorHandler([](Display*) { return End("display"); });
    // By itself, any fault would end the game, such as a word to another program that has just closed its window.
    XSetErrorHandler([](Display*, XErrorEvent* fault) {
        if (fault->resourceid != 0 && fault->resourceid == OwnWindow().window &&
            (fault->error_code == BadWindow || fault->error_code == BadDrawable))
            return End("window");
        static std::set<std::tuple<int, int, int>> reported;   // some may come back in every frame
        if (reported.emplace(fault->request_code, fault->minor_code, fault->error_code).second)
            LogWarning("[Window] The display refuses request {}.{} with error {}", fault->request_code,
                       fault->minor_code, fault->error_code);
        return 0;
    });
}

void LetDisplaySleep() {
    int event = 0, fault = 0;
    Display* display = OwnWindow().display;
    if (display && XScreenSaverQueryExtension(display, &event, &fault)) XScreenSaverSuspend(display, False);
}

}   // namespace engine::X11
