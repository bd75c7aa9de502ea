#include <gtest/gtest.h>

#include "engine/render/X11.h"

using namespace engine;

// A desktop compares the time with that of the player's last click, which was in another window.
TEST(WindowOnX11, AsksForTheFrontAsThePlayerDoesNow) {
    long now = 5000;
    EXPECT_EQ(X11::FrontRequest(now), (std::array<long, 5>{2, now}));
}
