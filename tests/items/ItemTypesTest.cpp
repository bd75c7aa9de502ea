#include "items/ItemTypes.h"

#include <gtest/gtest.h>

using namespace game;

// Old saves and content hold the numbers, so a member that was put in between would change what they mean.
TEST(ItemTypes, KeepTheirValues) {
    EXPECT_EQ(int(CategoryType::BOOST), 16);
    EXPECT_EQ(int(MetaTag::BEYOND_OORT), 33);
    EXPECT_EQ(int(MetaTag::BEYOND_SERIES_1), 55);
    EXPECT_EQ(int(MetaTag::RE_MODULE), 77);
    EXPECT_EQ(int(MetaTag::ACHIEVEMENT_NARRATOR), 92);
    EXPECT_EQ(int(EffectMetaType::ZERO_BANK), 13);
    EXPECT_EQ(int(EffectMetaType::NANOBOT), 46);
    EXPECT_EQ(int(EffectMetaType::PREDICTION_MATRIX_TOTAL_EFFECTS), 79);
    EXPECT_EQ(engine::NameOf(EffectMetaType(80)), "");
    EXPECT_EQ(int(EffectMetaType::TIME_CRYSTAL_TICK_POWER), 85);
}
