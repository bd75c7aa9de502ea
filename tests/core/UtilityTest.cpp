/*
 * Checks the small helpers for colours, numbers, indexes, CSV text, statistics and histograms.
 * Tables of input and wanted output cover the edges: bad text, negative indexes, values out of
 * range. The diagnostics tests read their results from a LogWatch or from the text a group builds.
 */
#include "core/Utility.h"

#include <gmock/gmock.h>

#include "core/CSVReader.h"
#include "core/Containers.h"
#include "engine/base/Log.h"
#include "gallery/rules/Diagnostics.h"

using namespace game;
using engine::Color;

TEST(Utility, ReadsAndWritesColors) {
    const Color orange = Color::Hex(0xff8000);
    EXPECT_EQ(Utility::ColorToHex(orange.WithAlpha(0.1f)), "FF8000");
    // This reader wants bare digits and drops the alpha, so the CC has no effect. Three digits or
    // a leading # give black.
    for (auto [text, color] :
         {std::pair("FF8000", orange), {"FF8000CC", orange}, {"FFF", engine::BLACK}, {"#FF8000", engine::BLACK}}) {
        EXPECT_EQ(Utility::HexToColor(text), color) << text;
    }
    // The other reader takes # and 0x as well and keeps the alpha: hex 80 is 128, so 128 / 255.
    for (auto [text, color] : {std::pair("FF8000", orange),
                               {"#FF800080", orange.WithAlpha(128 / 255.0f)},
                               {"0xFF8000", orange},
                               {"no", engine::BLACK}}) {
        EXPECT_EQ(Utility::hexToColor(text), color) << text;
    }
    // The alpha sits in the top byte here, before red, not at the end.
    EXPECT_EQ(Utility::ConvertAndroidColor(0x80ff8000), orange.WithAlpha(128 / 255.0f));
}

TEST(Utility, SqueezesDoublesAndLoopsIndexes) {
    // The scale is logarithmic: 10 has the logarithm 1 of at most 308, so it gets 2147483647 / 308
    // = 6972349. Values up to 1, negative ones too, give 0.
    for (auto [value, squeezed] : {std::pair(1.0, 0), {10.0, 2147483647 / 308}, {-5.0, 0}, {1e308, 2147483647}}) {
        EXPECT_EQ(Utility::MapDoubleToInt(value), squeezed);
    }
    const std::vector<int> five{0, 1, 2, 3, 4};
    // Indexes wrap in both directions: -6 is one step before -5, which is 0, so it lands on 4.
    for (auto [index, looped] : {std::pair(7, 2), {-1, 4}, {-5, 0}, {-6, 4}})
        EXPECT_EQ(LoopArraysAndLists::Loop(five, index), looped);
}

TEST(CSVReader, KeepsTheKindOfEachValue) {
    using namespace Tarn::Util;
    // The second "size" column wins where it has a value, and the 9 has no header, so it is
    // dropped. The blank line and the row with an empty first field are skipped. Quoted "1,000"
    // stays text, as does 1.5f.
    auto rows = CSVReader::Read(
        "id,name,size,size\r\n007,\"Sun, ours\",1.5,2e3,9\n\n,left out\n-3,a\\b,1.5f\r\n 12 ,\"1,000\"\n");
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0], (CSVReader::Row{{"id", 7}, {"name", "Sun, ours"}, {"size", 2000.0f}}));
    EXPECT_EQ(rows[1], (CSVReader::Row{{"id", -3}, {"name", "ab"}, {"size", "1.5f"}}));
    EXPECT_EQ(rows[2], (CSVReader::Row{{"id", 12}, {"name", "1,000"}}));
    EXPECT_TRUE(CSVReader::Read("only,headers").empty());
}

TEST(Diagnostics, CountPerFrameAndPerGroup) {
    using namespace Tarn::Util;
    engine::FakeClocks clock;
    engine::LogWatch log;
    FrameEventCounter counter("rebuilds", false, 1);
    for (int i = 0; i < 3; ++i) counter.RaiseEvent();
    EXPECT_EQ(log.Errors(), 0);
    engine::clocks().PassFrame(0.01);
    // The three events of the last frame are reported by the time the first event of the next one
    // is raised.
    counter.RaiseEvent();
    EXPECT_EQ(log.Count("rebuilds: 3"), 1);

    StatTrackerGroup group("items");
    ReadWriteStats cost("cost"), income("income");
    cost.HideWrites().IncrementRead();
    income.IncrementWrite();
    group.AddStat(cost);
    group.AddStat(income);
    EXPECT_EQ(group.GetText(), "items: \n\tcost: read=1\n\tincome: read=0, write=1\n");
    group.PrintStats();
    EXPECT_EQ(log.Count("income: read=0, write=1"), 1);
}

TEST(Histogram, CountsKeys) {
    Histogram<std::string> histogram;
    histogram.Add("a");
    histogram.AddCount("b", -1);
    // A key that was never added reads as 0 and isn't created by reading: 1 - 1 + 0 is 0, and the
    // size stays 2.
    EXPECT_EQ(histogram.ReadCount("a") + histogram.ReadCount("b") + histogram.ReadCount("c"), 0);
    EXPECT_EQ(histogram.Counts().Size(), 2u);
}

TEST(Diagnostics, MakeOneLabelForEachKey) {
    Tarn::Util::ProfileByKey<int> labels;
    engine::ProfileLabel& first = labels.GetOrCreateMarker(1, "sharks");
    EXPECT_NE(&first, &labels.GetOrCreateMarker(2, "whales"));
    // Addresses are compared, so the same key must give the same label even after another was
    // added.
    EXPECT_EQ(&first, &labels.GetOrCreateMarker(1, "sharks"));
}

TEST(Utility, FindsAValueAndItsPlaceOnTheWay) {
    EXPECT_TRUE(Utility::MatchesValue(2, {1, 2}));
    EXPECT_FALSE(Utility::MatchesValue(3, {1, 2}));
    // This one clamps its position, 2 counting as 1, while the inverse doesn't: (25 - 10) / (20 -
    // 10) is 1.5.
    EXPECT_EQ(Utility::LerpDouble(10, 20, 2), 20);
    EXPECT_EQ(Utility::InverseLerpDouble(10, 20, 25), 1.5f);
    EXPECT_EQ(Limit<double>{.limit = 3}.value, 0);
}
