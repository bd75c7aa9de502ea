/*
 * Checks that CSV text becomes rows keyed by header, with each cell kept as an integer, a float or
 * text.
 */
#include "core/CSVReader.h"

#include <gtest/gtest.h>

TEST(CSVReader, KeepsTheKindOfEachValue) {
    using namespace Tarn::Util;
    // The later of two equal headers wins, so size is 2e3; the surplus 9 is dropped, and so is the
    // row whose first cell is empty.
    auto rows = CSVReader::Read(
        "id,name,size,size\r\n007,\"Sun, ours\",1.5,2e3,9\n\n,left out\n-3,a\\b,1.5f\r\n 12 ,\"1,000\"\n");
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0], (CSVReader::Row{{"id", 7}, {"name", "Sun, ours"}, {"size", 2000.0f}}));
    EXPECT_EQ(rows[1], (CSVReader::Row{{"id", -3}, {"name", "ab"}, {"size", "1.5f"}}));
    EXPECT_EQ(rows[2], (CSVReader::Row{{"id", 12}, {"name", "1,000"}}));
    EXPECT_EQ(CSVReader::Read("name,size,mass\nNan,inf,1e-50")[0],
              (CSVReader::Row{{"name", "Nan"}, {"size", "inf"}, {"mass", 0.0f}}));
    EXPECT_TRUE(CSVReader::Read("only,headers").empty());
}
