#include "engine/system/DataFile.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"

using namespace engine;

TEST(DataFile, ReadsWordsQuotesCommentsAndDepth) {
    DataFile file = DataFile::Parse(
        "# the first\nitem a_dna # and more\n\tcost A 1.5e3\n\t\tnote \"two \\\"words\\\"\"\n\tcolor #ffeb04\n\nitem b",
        "test");
    ASSERT_EQ(file.Nodes().size(), 2u);
    const DataNode& item = file.Nodes()[0];
    EXPECT_EQ(item.Size(), 2u);
    EXPECT_EQ(item.Word(1), "a_dna");
    EXPECT_EQ(item.Find("cost")->Number(2), 1500);
    EXPECT_EQ(item.Find("cost")->Children()[0].Word(1), "two \"words\"");
    EXPECT_EQ(item.Find("color")->Word(1), "#ffeb04");
    EXPECT_EQ(item.Find("nothing"), nullptr);
    EXPECT_EQ(file.Nodes()[1].Word(1), "b");
}

TEST(DataFile, NamesTheLineOfAFault) {
    LogWatch log;
    DataFile file = DataFile::Parse("item a\n\t\tdeep\nb \"open\nc 1x", "items.txt");
    EXPECT_EQ(file.Nodes()[2].Number(1), 0);
    EXPECT_EQ(log.Count("items.txt:2: item a: indented deeper"), 1);
    EXPECT_EQ(log.Count("items.txt:3: the quotes"), 1);
    EXPECT_EQ(log.Count("items.txt:4: \"1x\" is not a number"), 1);
}
