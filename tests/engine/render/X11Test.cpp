#include <gtest/gtest.h>

#include "engine/render/Window.h"
#include "engine/system/Devices.h"

// These bring macros with names such as None, so they come last.
#include <SDL.h>
#include <SDL_syswm.h>

static Display* desktop = nullptr;
static std::vector<XClientMessageEvent> requests;
constexpr Time NOW = 5000;

// These take the place of the system's functions: a desktop that notes what it is asked for, and a clock.
SDL_bool SDL_GetWindowWMInfo(SDL_Window*, SDL_SysWMinfo* info) {
    info->subsystem = SDL_SYSWM_X11;
    info->info.x11 = {.display = desktop, .window = 7};
    return SDL_bool(desktop != nullptr);
}
Window XCreateSimpleWindow(Display*, Window, int, int, unsigned, unsigned, unsigned, unsigned long, unsigned long) {
    return 8;
}
int XSelectInput(Display*, Window, long) { return 1; }
int XStoreName(Display*, Window, const char*) { return 1; }
int XWindowEvent(Display*, Window, long, XEvent* event) {
    event->xproperty.time = NOW;
    return 1;
}
int XDestroyWindow(Display*, Window) { return 1; }
int XMapWindow(Display*, Window) { return 1; }
Atom XInternAtom(Display*, const char* name, Bool) { return name == std::string_view("_NET_ACTIVE_WINDOW") ? 9 : 0; }
Status XSendEvent(Display*, Window, Bool, long, XEvent* event) {
    requests.push_back(event->xclient);
    return 1;
}

// A desktop compares the time with that of the player's last click, which was in another window.
TEST(WindowOnX11, AsksForTheFrontAsThePlayerDoesNow) {
    auto window = engine::Window::Open({.width = 64, .height = 48, .isHidden = true});
    Screen screen{};
    std::remove_pointer_t<_XPrivDisplay> display{};
    display.screens = &screen;
    desktop = reinterpret_cast<Display*>(&display);
    engine::RaiseWindow();
    desktop = nullptr;
    ASSERT_EQ(requests.size(), 1);
    EXPECT_EQ(requests[0].message_type, 9);
    EXPECT_EQ(requests[0].window, 7);
    EXPECT_EQ(requests[0].data.l[0], 2) << "a program's own wish can be refused";
    EXPECT_EQ(requests[0].data.l[1], NOW);
}
