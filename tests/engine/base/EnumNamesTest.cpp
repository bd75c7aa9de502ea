#include "engine/base/EnumNames.h"

#include <gtest/gtest.h>

namespace {

enum class Age : int { STONE, BRONZE, IRON = 7 };

TEST(EnumNames, GoBothWays) {
    for (Age age : {Age::STONE, Age::BRONZE, Age::IRON}) EXPECT_EQ(engine::MemberNamed<Age>(engine::NameOf(age)), age);
    EXPECT_EQ(engine::NameOf(Age::IRON), "IRON");
    EXPECT_EQ(engine::MemberNamed<Age>("bronze"), Age::BRONZE);
}

TEST(EnumNames, KnowWhatIsNoMember) {
    EXPECT_EQ(engine::NameOf(Age(3)), "");
    EXPECT_EQ(engine::NameOf(Age(-1)), "");
    EXPECT_EQ(engine::NameOf(Age(1000)), "");
    EXPECT_FALSE(engine::MemberNamed<Age>("plastic"));
    EXPECT_FALSE(engine::MemberNamed<Age>(""));
}

}   // namespace
