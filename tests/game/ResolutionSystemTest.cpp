#include "game/ResolutionSystem.h"

#include <gtest/gtest.h>

#include "engine/render/Window.h"

using namespace engine;
using namespace game;

TEST(ResolutionSystem, TheWindowOpensAsItWasLeft) {
    Window::OnChanged.Raise({.width = 1600, .height = 900, .place = std::pair(40, 20)});
    Window::OnChanged.Raise({.width = 1920, .height = 1080, .place = std::pair(0, 0), .isFullScreen = true});
    Window::Options next;
    Window::OnOpening.Raise(next);
    EXPECT_TRUE(next.isFullScreen);
    EXPECT_EQ(next.width, 1600) << "this is what it goes back to";
    EXPECT_EQ(next.place, std::pair(40, 20));
}
