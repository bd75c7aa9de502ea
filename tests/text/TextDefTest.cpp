#include "text/TextDef.h"

#include <gtest/gtest.h>

using namespace game;

TEST(TextDef, HasWordsForEverySharedText) {
    for (auto text : {TextDef::INTRO_MESSAGE, TextDef::W_OKAY, TextDef::W_GOTIT, TextDef::PRESTIGE_1,
                      TextDef::PRESTIGE_1_MSG2, TextDef::PRESTIGE_1_MSG3, TextDef::PRESTIGE_1_MSG4}) {
        EXPECT_NE(text(), "");
    }
    EXPECT_EQ(TextDef::ZEZ_TAP(), "<b>Entropy per click</b><sprite=0>");
    EXPECT_EQ(TextDef::IDEA_TAP(), "<b>Ideas per click</b><sprite=1>");
}
