#include "engine/base/Color.h"

#include <gtest/gtest.h>

using engine::Color;

TEST(Color, ReadsTheWaysPeopleWriteIt) {
    struct Case {
        const char* text;
        std::optional<Color> color;
    };
    for (const auto& [text, color] : {Case{"#ffeb04", Color::Hex(0xffeb04)},
                                      {"ffeb04", Color::Hex(0xffeb04)},
                                      {"#f0f", Color{1, 0, 1, 1}},
                                      {"#f0f0", Color{1, 0, 1, 0}},
                                      {"#0000ff00", Color{0, 0, 1, 0}},
                                      {"", {}},
                                      {"#ff", {}},
                                      {"#-f0000", {}},
                                      {"#ggg", {}}}) {
        SCOPED_TRACE(text);
        EXPECT_EQ(Color::Parse(text), color);
    }
}
