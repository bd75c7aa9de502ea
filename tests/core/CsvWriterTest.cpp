/*
 * Checks that values of mixed types become rows of CSV text, and that this text can start a file
 * or be added to one.
 */
#include "core/CsvWriter.h"

#include <gtest/gtest.h>

#include "engine/system/Files.h"
#include "support/files/TemporaryFolder.h"

using namespace engine;
using namespace game;

TEST(CsvWriter, QuotesOnlyWhatWouldBreakARow) {
    CsvWriter table;
    // Row returns the table, so calls can be chained. Inner quotes are doubled, and an empty cell
    // stays bare.
    table.Row("plain", "a, b", "say \"no\"", "two\nlines", "").Row(1234567, 0.1f, 2.5, true);
    EXPECT_EQ(table.Text(), "plain,\"a, b\",\"say \"\"no\"\"\",\"two\nlines\",\n1234567,0.1,2.5,True\n");
}

TEST(CsvWriter, MakesItsFolderAndSaysWhenItCannotWrite) {
    TemporaryFolder folder;
    EXPECT_TRUE(CsvWriter().Row("head").Write(folder / "logs/a.csv"));
    EXPECT_TRUE(CsvWriter().Row(1).Append(folder / "logs/a.csv"));
    EXPECT_EQ(ReadFile(folder / "logs/a.csv"), "head\n1\n");

    LogWatch log;
    // a.csv is a file by now and cannot serve as a folder, so both calls must fail.
    EXPECT_FALSE(CsvWriter().Row(1).Write(folder / "logs/a.csv/b.csv"));
    EXPECT_FALSE(CsvWriter().Row(1).Append(folder / "logs/a.csv/b.csv"));
}
