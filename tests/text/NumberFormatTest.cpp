#include "text/NumberFormat.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "support/looks/Speaking.h"

using namespace game;

TEST(NumberFormat, WritesNumbersAsTheFormatSays) {
    struct Case {
        double value;
        const char* format;
        const char* text;
    };
    for (auto [value, format, text] : std::initializer_list<Case>{
             {1234567.891, "N2", "1,234,567.89"},
             {999999, "N0", "999,999"},
             {999.5, "N0", "1,000"},
             {0.5, "N0", "1"},
             {-1234.5, "N1", "-1,234.5"},
             {-0.001, "N2", "0.00"},
             {0, "N2", "0.00"},
             {1.005, "N2", "1.01"},
             {5, "F1", "5.0"},
             {12345, "F0", "12345"},
             {1e21, "F0", "1000000000000000000000"},
             {7, "D2", "07"},
             {255, "x2", "ff"},
             {10, "X4", "000A"},
             {0.1, "", "0.1"},
             {0.1 + 0.2, "G15", "0.3"},
             {0.1, "G17", "0.10000000000000001"},
             {0.1 + 0.2, "R", "0.30000000000000004"},
             {1.5e15, "G15", "1.5E+15"},
             {123456789012345, "", "123456789012345"},
             {0.00001, "", "1E-05"},
             {1234.5, "G3", "1.23E+03"},
             {12.34, "G3", "12.3"},
             {0.125, "0.##", "0.13"},
             {50, "0.##", "50"},
             {0.1234, "0.##", "0.12"},
             {-5000000, "0.##", "-5000000"},
             {0.004, "0.##", "0"},
             {-0.004, "0.##", "0"},
             {0.25, "0.###", "0.25"},
             {5, "00", "05"},
             {123, "00", "123"},
             {5, "#", "5"},
             {0, "#", ""},
             {0.5, "#.##", ".5"},
             {1234567, "#,##0", "1,234,567"},
             {1, "0.0#", "1.0"},
             {1.25, "0.0#", "1.25"},
             {1234567, "0.00E+0", "1.23E+6"},
             {9.999e-7, "0.00E+0", "1.00E-6"},
             {1e211, "0.00E+0", "1.00E+211"},
             {0, "0.00E+0", "0.00E+0"},
             {0.125, "0.##%", "12.5%"},
             {0.5, "0%", "50%"},
             {5, "+0;-0;+0", "+5"},
             {-5, "+0;-0;+0", "-5"},
             {0, "+0;-0;+0", "+0"},
             {-0.25, "+0.##;-0.##", "-0.25"},
             {42, "'no. '0", "no. 42"},
             {1.5, "E8", "1.50000000E+000"},
             {std::nan(""), "N2", "NaN"},
             {-INFINITY, "N2", "-Infinity"},
         }) {
        EXPECT_EQ(FormatInvariant(value, format), text) << value << " as " << format;
    }
}

TEST(NumberFormat, FollowsTheLanguage) {
    Speaking language("en");
    struct Case {
        const char* code;
        const char* number;
        const char* percent;
    };
    for (auto [code, number, percent] :
         {Case{"en", "1,234,567.5", "12.5%"}, Case{"de", "1.234.567,5", "12,5\u00A0%"},
          Case{"hi", "12,34,567.5", "12.5%"}, Case{"pl", "1\u00A0234\u00A0567,5", "12,5%"},
          Case{"tr", "1.234.567,5", "%12,5"}}) {
        language.Switch(code);
        EXPECT_EQ(FormatNumber(1234567.5, "N1"), number) << code;
        EXPECT_EQ(FormatText("{0:0.##%}", 0.125), percent) << code;
    }
}

TEST(NumberFormat, FillsTexts) {
    EXPECT_EQ(FormatText("{1} of {0}, {0:00}:{2:0.#}, {{x}}", 5, "two", 7.25), "two of 5, 05:7.3, {x}");
    EXPECT_EQ(FormatText("{0} and {0:G3}", BigNumber(1.23456, 400)), "1.23e400 and 1.23e400");

    engine::LogWatch log;
    for (const char* faulty : {"{0} of {1}", "{boost}", "{0", "0}", "{-1}", "{0} {"}) {
        for (int time = 0; time < 2; ++time) EXPECT_EQ(FormatText(faulty, 5), faulty);
    }
    EXPECT_EQ(log.Errors(), 6);
}
