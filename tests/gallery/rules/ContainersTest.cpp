#include "gallery/rules/Containers.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Histogram, CountsKeys) {
    Histogram<std::string> histogram;
    histogram.Add("a");
    histogram.AddCount("b", -1);
    EXPECT_EQ(histogram.ReadCount("a") + histogram.ReadCount("b") + histogram.ReadCount("c"), 0);
    EXPECT_EQ(histogram.Counts().Size(), 2u);
}

TEST(Limit, BeginsAtNothing) { EXPECT_EQ(Limit<double>{.limit = 3}.value, 0); }
