/*
 * Checks how the counting and keyed containers treat absent, repeated and mismatched keys. Each
 * test fills a fresh container and reads it back.
 */
#include "gallery/rules/Containers.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Histogram, CountsKeys) {
    Histogram<std::string> histogram;
    histogram.Add("a");
    histogram.AddCount("b", -1);
    // The counts are 1, -1 and 0. Reading the unknown "c" gives 0 and must not add it as a key.
    EXPECT_EQ(histogram.ReadCount("a") + histogram.ReadCount("b") + histogram.ReadCount("c"), 0);
    EXPECT_EQ(histogram.Keys(), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(histogram.GetKeyCount(), 2u);
}

TEST(DictionaryList, KeepsTheValuesOfAKeyInTheirOrder) {
    DictionaryList<std::string, int> list;
    list.Add("a", 2);
    list.Add("a", 1);
    ASSERT_TRUE(list.TryGetValue("a"));
    EXPECT_EQ(*list.TryGetValue("a"), (std::vector{2, 1}));
    EXPECT_FALSE(list.TryGetValue("b"));
    // Counts keys, not values.
    EXPECT_EQ(list.Count(), 1u);
}

TEST(UniDictionary, KeepsTheFirstValueAndMendsDamagedLists) {
    UniTools::UniDictionary<std::string, int> map;
    map.Add("a", 1);
    // A second Add for a key is ignored, and ChangeValue does nothing for a key that is absent.
    map.Add("a", 2);
    map.Add("b", 3);
    map.ChangeValue("c", 4);
    EXPECT_EQ(map.values, (std::vector{1, 3}));
    map.Remove("a");
    EXPECT_EQ(*map.TryGetValue("b"), 3);
    // Leaves two keys for one value. The next lookup notices the unequal lengths and empties both
    // lists, so "b" is lost too.
    map.keys.push_back("c");
    EXPECT_FALSE(map.TryGetValue("b"));
    EXPECT_TRUE(map.keys.empty() && map.values.empty());
}

TEST(Limit, BeginsAtNothing) { EXPECT_EQ(Limit<double>{.limit = 3}.value, 0); }
