#include "game/ResolutionSystem.h"

#include <gtest/gtest.h>

#include "engine/render/Window.h"
#include "support/WholeGame.h"

using namespace engine;
using namespace game;

using TheWindow = WholeGame;

TEST_F(TheWindow, OpensAsItWasLeft) {
    StartProgram();
    Window::OnChanged.Raise({.width = 1600, .height = 900, .place = std::pair(40, 20)});
    Window::OnChanged.Raise({.width = 1920, .height = 1080, .place = std::pair(0, 0), .isFullScreen = true});
    Close();
    StartProgram();
    Window::Options next;
    Window::OnOpening.Raise(next);
    EXPECT_TRUE(next.isFullScreen);
    EXPECT_EQ(next.width, 1600) << "this is what it goes back to";
    EXPECT_EQ(next.place, std::pair(40, 20));
}
