/*
 * Checks a number kept as a decimal mantissa and exponent, which reaches far beyond the range of
 * doubles. The tests go from conversion with double through arithmetic and ordering to text. Large
 * results are compared by Exponent and Mantissa, because a double cannot hold a value such as
 * 9.2e400. The tests share no state and can run in whatever order.
 */
#include "core/BigNumber.h"

#include <gmock/gmock.h>

using namespace game;

TEST(BigNumber, ComesBackFromEveryDoubleAndStaysNormal) {
    for (int exponent = -320; exponent <= 308; ++exponent) {
        for (double digits : {1.0, 1.15, 2.0, 3.3, 9.9999999999999}) {
            double value = digits * PowerOfTen(exponent);
            // At exponent 308 only 1.0 and 1.15 still fit a double; 2.0e308 is already infinite
            // and has no digits to compare.
            if (std::isinf(value)) continue;
            SCOPED_TRACE(value);
            // The neighbour towards zero matters at powers of ten: just below 1000 the mantissa is
            // 9.99..., and rounding it up to 10 would break the range of 1 to 10 asserted below.
            for (double signedValue : {value, -value, std::nextafter(value, 0)}) {
                BigNumber big = signedValue;
                ASSERT_GE(std::abs(big.Mantissa()), 1);
                ASSERT_LT(std::abs(big.Mantissa()), 10);
                // The relative part covers ordinary values. Near 1e-320 it underflows to zero, so
                // one step of the smallest subnormal is allowed instead.
                double tolerance = std::max(std::abs(value) * 1e-15, std::numeric_limits<double>::denorm_min());
                ASSERT_NEAR(big.ToDouble(), signedValue, tolerance);
            }
        }
    }
    // Whole numbers have to come back exactly, without a tolerance.
    for (int whole = 0; whole < 100000; ++whole) ASSERT_EQ(BigNumber(whole).ToDouble(), whole);
}

TEST(BigNumber, CalculatesBeyondTheRangeOfDoubles) {
    const BigNumber INF = BigNumber::Infinity();
    struct Case {
        const char* what;
        // Two numbers in braces are mantissa and exponent, so {9.2, 400} is 9.2e400, while a bare
        // number is converted from double.
        BigNumber result, expected;
    };
    // Several cases need their mantissa brought back into range: 9e400 + 2e400 is 11e400 and
    // becomes 1.1e401, and 10e19 - 9.9975e19 is 0.0025e19 and becomes 2.5e16. Powers follow from
    // logarithms: log10(1.15) * 10000 is about 606.978, which gives 9.51e606.
    for (auto [what, result, expected] : std::initializer_list<Case>{
             {"add", BigNumber(9, 400) + BigNumber(2, 399), {9.2, 400}},
             {"add with a carry", BigNumber(9, 400) + BigNumber(2, 400), {1.1, 401}},
             {"add what is too small to matter", BigNumber(9, 400) + 1, {9, 400}},
             {"add zero to a fraction", BigNumber(0) + BigNumber(5, -300), {5, -300}},
             {"subtract nearly everything", BigNumber(1, 20) - BigNumber(9.9975, 19), {2.5, 16}},
             {"subtract everything", BigNumber(3, 500) - BigNumber(3, 500), 0},
             {"multiply", BigNumber(-5, 400) * BigNumber(4, 400), {-2, 801}},
             {"multiply by zero", BigNumber(5, 400) * 0, 0},
             {"divide", BigNumber(1, 400) / BigNumber(4, -400), {2.5, 799}},
             {"divide by zero", BigNumber(5, 400) / 0, INF},
             {"leave the range", BigNumber(5, BigNumber::MAX_EXPONENT) * 10, INF},
             {"power", Pow(1.15, 10000), {9.5149, 606}},
             {"power of a large base", Pow(BigNumber(4, 401), 0.5), std::sqrt(40) * BigNumber(1, 200)},
             {"odd power of a negative", Pow(-2, 1001), {-2.1430, 301}},
             {"root of a power", Pow(BigNumber(1, 10000), 0.0005), {1, 5}},
             {"floor", Floor(BigNumber(-15.5)), -16},
             {"floor of a fraction", Floor(BigNumber(0.99)), 0},
             {"ceiling", Ceiling(BigNumber(10.1)), 11},
             {"floor of what is whole", Floor(BigNumber(1.23456, 300)), {1.23456, 300}},
             {"round halves to even", Round(BigNumber(2.5)), 2},
             {"round decimals", Round(BigNumber(1.25), 1), 1.2},
         }) {
        SCOPED_TRACE(what);
        // The exponent must match exactly. The mantissa gets a tolerance of 1e-3, since expected
        // values such as 9.5149 are themselves rounded, and for an infinite result the exponent
        // alone decides.
        EXPECT_EQ(result.Exponent(), expected.Exponent()) << result.ToString();
        if (expected.IsFinite()) EXPECT_NEAR(result.Mantissa(), expected.Mantissa(), 1e-3);
    }
    EXPECT_TRUE((INF - INF).IsNaN());
    // This asks only for a result that is not finite, whereas the checks around it insist on NaN.
    EXPECT_FALSE((INF / INF).IsFinite());
    EXPECT_TRUE((INF * 0).IsNaN());
    EXPECT_TRUE((BigNumber::NaN() + BigNumber(1, 400)).IsNaN());
    EXPECT_TRUE(Pow(-2, 0.5).IsNaN());
    EXPECT_DOUBLE_EQ(Log10(BigNumber(1, 12345)), 12345);
}

TEST(BigNumber, OrdersAllValues) {
    // For negative values a larger exponent means a smaller number: -1e400 comes before -20, and
    // -1e-400 lies just below zero. A comparison of exponents that ignored the sign would fail
    // here.
    const std::vector<BigNumber> ascending{
        -BigNumber::Infinity(), BigNumber(-1, 400),   -20, -3, BigNumber(-1, -400), 0, BigNumber(1, -400), 0.5, 3, 20,
        BigNumber(1, 400),      BigNumber::Infinity()};
    for (size_t i = 0; i < ascending.size(); ++i) {
        for (size_t j = 0; j < ascending.size(); ++j) {
            SCOPED_TRACE(ascending[i].ToString() + " and " + ascending[j].ToString());
            // The list ascends strictly, so comparing the indices gives the expected answer for
            // each pair, including a value with itself.
            EXPECT_EQ(ascending[i] < ascending[j], i < j);
            EXPECT_EQ(ascending[i] >= ascending[j], i >= j);
            EXPECT_EQ(ascending[i] == ascending[j], i == j);
        }
        EXPECT_FALSE(ascending[i] < BigNumber::NaN() || ascending[i] >= BigNumber::NaN());
    }
    BigNumber gathered = 0;
    // 0.1 has no exact binary form, so 1230 additions can leave a rounding error, yet the sum must
    // count as having reached 123.
    for (int i = 0; i < 1230; ++i) gathered += 0.1;
    EXPECT_GE(gathered, 123);
    gathered = 0;
    // A sum ending a hair below 10 would have exponent 0 while 10 has exponent 1, so this pair
    // also crosses a change of exponent.
    for (int i = 0; i < 50; ++i) gathered += 0.2;
    EXPECT_GE(gathered, 10) << "though it has fewer digits";
}

TEST(BigNumber, IsWrittenAndRead) {
    struct Case {
        BigNumber value;
        const char* text;
    };
    // Plain digits serve up to 999999999999999 and 1.5e20 takes the E+ form. 1.234e25 is cut to
    // two decimals, as are the values far outside the range of doubles and 1.5e-7.
    for (auto [value, text] : std::initializer_list<Case>{{0, "0"},
                                                          {115, "115"},
                                                          {-2.5, "-2.5"},
                                                          {999999999999999, "999999999999999"},
                                                          {1.5e20, "1.5E+20"},
                                                          {1.234e25, "1.23e25"},
                                                          {BigNumber(2.5, 400), "2.50e400"},
                                                          {BigNumber(1.5, -7), "1.50e-7"},
                                                          {-BigNumber::Infinity(), "-Infinity"},
                                                          {BigNumber::NaN(), "NaN"}}) {
        EXPECT_EQ(value.ToString(), text);
        BigNumber read = BigNumber::Parse(text).value();
        EXPECT_EQ(read.Exponent(), value.Exponent());
        // Text is compared instead of the value, because 1.23e25 read back no longer equals the
        // original 1.234e25.
        EXPECT_EQ(read.ToString(), text);
    }
    EXPECT_EQ(BigNumber::Parse(" +12.5e+3 "), 12500);
    // A valid beginning is not enough, as "12,5" and "1e5x" show, and an exponent too long for a
    // 64-bit integer is refused instead of becoming infinity.
    for (const char* text : {"", "e5", "12,5", "1e", "1e5x", "abc", "1e99999999999999999999"})
        EXPECT_FALSE(BigNumber::Parse(text)) << text;
}
