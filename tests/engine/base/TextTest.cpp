#include "engine/base/Text.h"

#include <gmock/gmock.h>

using namespace engine;

TEST(Text, IsCutBetweenCharacters) {
    EXPECT_EQ(CharacterCount("día 天"), 5u);
    for (auto [count, cut] : {std::pair(0, ""), {2, "dí"}, {4, "día "}, {5, "día 天"}, {9, "día 天"}})
        EXPECT_EQ(FirstCharacters("día 天", count), cut);
}
