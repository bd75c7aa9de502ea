/*
 * Checks the size of the first window, as a calculation for several displays and with a real
 * hidden window.
 */
#include "engine/render/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/render/Screen.h"

using namespace engine;

TEST(FirstWindow, IsLargeOnALargeDisplayOnly) {
    using Size = std::pair<int, int>;
    struct Case {
        const char* display;
        Size room, window;
    };
    // Two thirds of the room, but at least 1280 by 720, even where that is more than the room. On
    // the very wide display the height decides: 1440 * 2 / 3 = 960, and 960 * 16 / 9 gives 1706,
    // rounded down.
    const Case cases[] = {{"netbook", {1024, 570}, {1280, 720}},       {"laptop", {1366, 738}, {1280, 720}},
                          {"1080p", {1920, 1050}, {1280, 720}},        {"4K", {3840, 2160}, {2560, 1440}},
                          {"4K, upright", {2160, 3840}, {1440, 2560}}, {"very wide", {5120, 1440}, {1706, 960}}};
    for (const Case& one : cases)
        EXPECT_EQ(Window::FirstSize(one.room.first, one.room.second), one.window) << one.display;
}

// A hidden window has a small display of its own, which SDL treats like Wayland's.
TEST(FirstWindow, FitsOnASmallDisplay) {
    auto window = Window::Open({.isFirst = true, .isHidden = true});
    SDL_Rect display{};
    ASSERT_EQ(SDL_GetDisplayBounds(0, &display), 0);
    // On a larger display the checks below would prove nothing.
    ASSERT_LT(display.w, 1280);
    EXPECT_LT(screen().width, display.w);
    EXPECT_LT(screen().height, display.h);
}
