#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Text.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/text/Font.h"

using namespace engine;

namespace {

// Other systems than Debian keep the same files elsewhere, and know them by the fonts' names.
TEST(Fonts, HaveTheirLettersWhereverTheSystemKeepsThem) {
    std::ifstream file(ContentFolder() / "fonts.txt");
    std::string text(std::istreambuf_iterator<char>(file), {});
    DataFile moved = DataFile::Parse(ReplaceAll(text, "type/", "type/elsewhere/"), "fonts");
    for (const DataNode& row : moved) {
        Font found(row);
        const Font& usual = *Font::Find(row.Word(1));
        for (char32_t letter : Decode("aжאعकไ字あ한☉🞂∮বதგա"))
            EXPECT_EQ(found.Has(letter), usual.Has(letter)) << row.Word(1) << ": " << Encode(std::u32string(1, letter));
    }
}

}   // namespace
