/*
 * Checks conversions, sums, time texts and parsing at the edges of their ranges. Casts that lose
 * something are reported in the log or added to shared counters, so those tests look at the
 * messages as well as at the results. The file helpers use a fixed number format that does not
 * depend on the computer's language.
 */
#include "gallery/rules/SpareNumbers.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "gallery/rules/SpareConstants.h"

using namespace game;
using namespace game::BigDoubleUtil;
using engine::LogWatch;

TEST(SpareNumbers, ReportWhatAPlainNumberCannotHold) {
    struct Case {
        BigNumber value;
        bool ok;
        int whole;
        int errors;
    };
    constexpr int MAX_INT = std::numeric_limits<int>::max();
    // Fractions are cut off, and values out of range stop at the nearest int. 1e-330 is too small
    // even for a double: it becomes 0 and counts as ok, but is still reported. -1e400 is too large
    // for a double and causes three reports.
    for (auto [value, ok, whole, errors] : {Case{2.9, true, 2, 0},
                                            {-2147483648, true, -MAX_INT - 1, 0},
                                            {3e9, false, MAX_INT, 1},
                                            {BigNumber(1, -330), true, 0, 1},
                                            {BigNumber(-1, 400), false, -MAX_INT - 1, 3}}) {
        SCOPED_TRACE(value.ToString());
        LogWatch log;
        EXPECT_EQ(DowncastIntAdvanced(value).ok, ok);
        EXPECT_EQ(SafeDowncastInt(value), whole);
        // Doubled because each value is cast twice, once by each function.
        EXPECT_EQ(log.Errors(), errors * 2);
    }
    EXPECT_FALSE(DowncastFloatAdvanced(1e39).ok);

    // The counters outlive a test, so they start from zero here.
    downCastErrors = downCastSilenced = 0;
    LogWatch log;
    TryDowncast(BigNumber(1, 400), Silently);
    TryDowncast(BigNumber::NaN(), Silently);
    // Only overflow is silenced in this call, and NaN is not overflow, so this is the one error
    // beside the two silenced casts.
    ExportDowncast_SilenceOverflow(BigNumber::NaN(), 3);
    CheckForDowncastErrorsAndClear();
    // The first check cleared the counters, so this one logs nothing and the message is found
    // once.
    CheckForDowncastErrorsAndClear();
    EXPECT_EQ(log.Count("downCastErrors: 1, silenced = 2"), 1);
}

TEST(SpareNumbers, TakeSharesAndSums) {
    // A whole of zero gives a share of 0 instead of a division by zero.
    EXPECT_EQ(Fractionf(BigNumber(5), BigNumber(0)), 0);
    EXPECT_EQ(Fractionf(1.0, 4.0), 0.25f);
    EXPECT_EQ(LerpClamped(BigNumber(1, 400), 0, 2), 0);
    EXPECT_EQ(CeilingI(2.1), 3);
    EXPECT_EQ(AbsDiff(2, 5), 3);
    // Counts one further than its argument: 1 + 2 + 3 + 4 = 10. With two arguments both ends move
    // up: 3 + 4 + 5 = 12.
    EXPECT_EQ(IntegerSum(3), 10);
    EXPECT_EQ(IntegerSum(2, 4), 12);
    EXPECT_TRUE(IsBadNumber(engine::Vector3(0, NAN, 0)));
    EXPECT_FALSE(IsBadNumber(engine::Vector3(3e38f))) << "the sum is too large for a float, but each part is fine";
    // 90061 seconds are one day, one hour, one minute and one second. The second format has no
    // days, so the day goes into the hours: 25.
    EXPECT_EQ(FormatBigTimeSpan("{0}d {1:00}h {2:00}m", BigTimeSpan::FromSeconds(90061)), "1d 01h 01m");
    EXPECT_EQ(FormatThMS("{0}:{1:00}:{2:00}", BigTimeSpan::FromSeconds(90061)), "25:01:01");

    engine::FakeClocks clock;
    int64_t frame = -1;
    // The first call stores the current frame in the variable, so the second one in the same frame
    // returns true.
    EXPECT_FALSE(AlreadyRanThisFrame(frame));
    EXPECT_TRUE(AlreadyRanThisFrame(frame));
}

TEST(SpareNumbers, ReadAndWriteForFiles) {
    using namespace Quill::Util;
    EXPECT_EQ(Mathd::TryParseInvariant(" 1,234.5 "), 1234.5);
    EXPECT_EQ(Mathd::TryParseInvariant("5-"), -5);
    // One sign may stand before or after the number, but not both. Exponents, a lone sign and a
    // comma behind the point are refused too.
    for (const char* text : {"1e3", "-5-", "+-5", "+", "1.234,5"})
        EXPECT_EQ(Mathd::TryParseInvariant(text), std::nullopt);
    // 17 digits are enough to read back exactly the same double.
    EXPECT_EQ(Mathd::DoubleToStringInvariant(0.1), "0.10000000000000001");
    EXPECT_EQ(Quill::Util::ToString({1, 2.5, -3}), "(1, 2.5, -3)");
    EXPECT_EQ(DVector3(DVector3Data(DVector3::Left)), DVector3::Left);
    // Only the color is halved; the alpha of 0.5 comes out as 1.
    EXPECT_EQ(Tarn::Util::MathUtil::MultColorRGB({1, 1, 0, 0.5f}, 0.5f), engine::Color(0.5f, 0.5f, 0, 1));
}

TEST(SpareConstants, KnowASystemByItsDescription) {
    using enum Constants::OPERATING_SYSTEM;
    // The first text names both systems, so the Mac has to be looked for before Windows.
    for (auto [text, system] : {std::pair("Mac OS, no Windows", MAC), {"Windows 11", WINDOWS}, {"Linux 6", UNKNOWN}})
        EXPECT_EQ(Constants::CheckOperatingSystem(text), system) << text;
}
