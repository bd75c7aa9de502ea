#include "text/LocalizedChargeText.h"
#include "text/LocalizedRewardText.h"

#include "support/looks/Speaking.h"

using namespace game;

TEST(LocalizedRewardText, NamesTheSeriesOnlyWhereThereIsOne) {
    EXPECT_EQ(LocalizedRewardText::Guaranteed(false, 3, 1),
              "At least <sprite=10>3 rare of <nobr>series <color=yellow><sprite name=series_1></color></nobr>");
    EXPECT_EQ(LocalizedRewardText::Guaranteed(true, 3, 0), "At least <sprite=10>3 epic");
    EXPECT_EQ(LocalizedRewardText::SeriesCards(2, 5),
              "<sprite=10>5 cards of <nobr>series <color=yellow><sprite name=series_2></color></nobr>");
    EXPECT_EQ(LocalizedRewardText::Percent(0.125f), "12.5%");
    EXPECT_EQ(LocalizedRewardText::Percent(0.5f), "50%");
}

TEST(LocalizedChargeText, KeepsIconsWithTheirAmountsOutsideEnglish) {
    const std::string reward = "<sprite=0>5<size=75%> E</size>6 <sprite=1><sprite=4>2";
    EXPECT_EQ(LocalizedChargeText::Highlight(reward), "<color=yellow><b>" + reward + "</b></color>");
    Speaking german("de");
    EXPECT_EQ(
        LocalizedChargeText::Highlight(reward),
        "<color=yellow><b><nobr><sprite=0>5<size=75%> E</size>6</nobr> <sprite=1><nobr><sprite=4>2</nobr></b></color>");
}
