/*
 * Checks how durations, dates and numbers become text and are read back from it, mostly with
 * tables of a value and the exact text it must give. A Speaking sets the language for a test, and
 * tests of several languages switch it before they format. Some tests set single translations
 * first, so that the expected text doesn't hang on the content. Promo dates run on the Online
 * fixture, since their text changes once the game is online.
 */
#include <gmock/gmock.h>

#include <regex>

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "events/rules/PromoDates.h"
#include "prestige/rules/TimeChamberSection.h"
#include "research/rules/PredictionMatrixLocalization.h"
#include "support/looks/Speaking.h"
#include "support/services/Online.h"
#include "text/DateDisplay.h"
#include "text/DurationTexts.h"
#include "text/LocalizedTime.h"
#include "text/TextEdits.h"

using namespace game;

TEST(Durations, AreSplitForReading) {
    struct Case {
        BigNumber total;
        BigTimeSpan split;
    };
    // A fraction is cut, so 59.4 gives 59, but a value that misses the minute only by a rounding
    // error counts as the full minute. Below zero only the days are negative, and the rest counts
    // forward from there: -30 is one day back plus 23:59:30.
    for (const auto& [total, split] : std::initializer_list<Case>{
             {0, {0}},
             {59.4, {0, 0, 0, 59}},
             {59.99999999999999, {0, 0, 1, 0}},
             {3661, {0, 1, 1, 1}},
             {86400.0 * 400 + 5, {400, 0, 0, 5}},
             {-30, {-1, 23, 59, 30}},
         }) {
        BigTimeSpan time = BigTimeSpan::FromSeconds(total);
        EXPECT_EQ(time.days, split.days) << total.ToString();
        EXPECT_THAT((std::array{time.hours, time.minutes, time.seconds}),
                    testing::ElementsAre(split.hours, split.minutes, split.seconds))
            << total.ToString();
    }
    // The days are a BigNumber themselves: 1e20 seconds are about 1.16e15 days, more than an int
    // can hold.
    EXPECT_EQ(BigTimeSpan::FromSeconds(1e20).days, Floor(BigNumber(1e20) / 86400));
    // 86400 + 3600 + 60 + 1 is 90061. The 500 in the last place adds nothing to the total.
    EXPECT_EQ(BigTimeSpan({1, 1, 1, 1, 500}).TotalSeconds(), 90061);
    EXPECT_TRUE(BigTimeSpan::FromSeconds(BigNumber::Infinity()).days.IsInfinite());

    auto days = [](double count) { return engine::Duration::Seconds(count * 86400); };
    // 9 and 2 days would be 11 and are held at 10, while 8 and 1.5 stay below the limit and are
    // simply added.
    EXPECT_EQ(BigTimeSpan::AddTimeSpanWithMaxDays(days(9), days(2), 10), days(10));
    EXPECT_EQ(BigTimeSpan::AddTimeSpanWithMaxDays(days(8), days(1.5), 10), days(9.5));
}

TEST(Durations, AreWrittenAsAClockAndInWords) {
    Speaking language("en");
    struct Case {
        double seconds;
        const char* clock;
        const char* words;
    };
    // The clock has no days, so 366 of them are 8784 hours. The words name two units and drop the
    // rest: 3725 loses its 5 seconds. They move to a larger unit only when its length is exceeded,
    // so 3600 is still 60 minutes and 86400 still 24 hours. A year counts 365 days, which leaves
    // 35 of 400.
    for (auto [seconds, clock, words] : {Case{5, "0:05", "5 Seconds"},
                                         {65, "1:05", "1 Minute, 5 Seconds"},
                                         {3599, "59:59", "59 Minutes, 59 Seconds"},
                                         {3600, "1:00:00", "60 Minutes, 0 Seconds"},
                                         {3725, "1:02:05", "1 Hour, 2 Minutes"},
                                         {86400, "24:00:00", "24 Hours, 0 Minutes"},
                                         {90000, "25:00:00", "1 Day, 1 Hour"},
                                         {366 * 86400, "8784:00:00", "1 Year, 1 Day"},
                                         {400 * 86400, "9600:00:00", "1 Year, 35 Days"}}) {
        EXPECT_EQ(Utility::FormatTimeSeconds(seconds), clock);
        EXPECT_EQ(BigDoubleUtil::FormatTimeSeconds(seconds), clock);
        EXPECT_EQ(Utility::FormatTimeWords(seconds), words);
    }
    EXPECT_EQ(Utility::FormatTimeSeconds(INFINITY), "Infinity");
    EXPECT_EQ(BigDoubleUtil::FormatSecondsDHMS(90061), "1d:01h:01m:01s");
    // Below a second the fraction is kept, but 3605.7 in the next line loses it.
    EXPECT_EQ(Utility::FormatTimeShort(0.25), "0.25s");
    EXPECT_EQ(Utility::FormatTimeShort(3605.7), "1h0m5s");
    // The sign is dropped, and so are the 40 seconds left over from 3700.
    EXPECT_EQ(Utility::FormatTimeExtraShort(-3700), "1h 1m");
    language.Switch("zh-TW");
    // Here the words go down to the seconds instead of stopping after two units. The limits are
    // the same as in English: exactly an hour is 60 minutes, and exactly a minute is 60 seconds.
    for (auto [seconds, words] :
         {std::pair(90061, "1天1小時1分1秒"), {86400, "24小時0分0秒"}, {3600, "60分0秒"}, {60, "60秒"}})
        EXPECT_EQ(Utility::FormatTimeWords(seconds), words);
}

TEST(Durations, InWordsFollowTheGrammar) {
    Speaking language("de");
    localization().Set("ends", "Endet in {0}", "de");
    // The case belongs to the sentence, under its key with "_case" added. FormatTimeWordsIn looks
    // it up by the sentence's key, so "Tage" becomes "Tagen", while "Stunde" is the same in the
    // dative.
    localization().Set("ends_case", "dative", "de");
    EXPECT_EQ(Utility::FormatTimeWords(2 * 86400 + 3600), "2 Tage, 1 Stunde");
    EXPECT_EQ(Utility::FormatTimeWordsIn("ends", 2 * 86400 + 3600), "2 Tagen, 1 Stunde");
    // The two units are joined by a word in Spanish, by a prefix in Arabic and by a mere space in
    // Russian and Japanese. Russian also needs different plural forms after 4 and after 40.
    for (auto [code, text] : {std::pair{"es", "4 horas y 40 minutos"},
                              {"ru", "4 часа 40 минут"},
                              {"ar", "4 ساعات و40 دقيقة"},
                              {"ja", "4 時間 40 分"}}) {
        language.Switch(code);
        EXPECT_EQ(Utility::FormatTimeWords(4 * 3600 + 40 * 60), text);
    }
}

TEST(Durations, PartNumbersFromWholeWords) {
    Speaking language("vi");
    // The no-break space ties a number to its unit. Between two units there is an ordinary space,
    // where a line may break.
    EXPECT_EQ(Utility::FormatTimeMid(46), "46\u00A0giây");
    EXPECT_EQ(Utility::FormatTimeMid(90000), "1\u00A0ngày 1\u00A0giờ 0\u00A0phút 0\u00A0giây");
    EXPECT_EQ(LocalizedTime::FormatCountdownInline(90000), "1 ngày 1h");   // short as it is
}

// Not "3 days 76 hours": each number counts what the units before it leave.
TEST(Durations, TellEachUnitOnce) {
    // Tags are removed before the numbers are sought, since a size such as "70%" inside one would
    // count as a told number.
    static const std::regex TAG("<[^>]*>"), NUMBER("[0-9]+");
    Speaking language("en");
    for (const Localization::Language& spoken : Localization::TranslatedLanguages()) {
        language.Switch(spoken.code);
        // The units stand from the largest to the seconds, so four numbers begin with days and
        // three with hours.
        for (const std::vector<int>& units : {std::vector{3, 4, 5, 6}, {9, 23, 59, 58}, {4, 5, 6}, {23, 59, 58}}) {
            double seconds = 0;
            // The factor is picked from the end, because the last number is the seconds in either
            // case: {4, 5, 6} is 4 * 3600 + 5 * 60 + 6 = 14706.
            for (size_t i = 0; i < units.size(); ++i)
                seconds += units[i] * std::array{1, 60, 3600, 86400}[units.size() - 1 - i];
            for (const std::string& text :
                 {Utility::FormatTimeWords(seconds), Utility::FormatTimeToTheMinuteIn("", seconds),
                  Utility::FormatTimeExtraShort(seconds), Utility::FormatTimeShort(seconds),
                  Utility::FormatTimeMid(seconds), LocalizedTime::FormatCountdown(seconds),
                  LocalizedTime::FormatCountdownInline(seconds), FormatTimeShortSpaced(seconds),
                  PredictionMatrixLocalization::FormatExactly(engine::Duration::Seconds(seconds))}) {
                std::string plain = std::regex_replace(text, TAG, "");
                std::vector<int> told;
                for (std::sregex_iterator number(plain.begin(), plain.end(), NUMBER), end; number != end; ++number)
                    told.push_back(std::stoi(number->str()));
                // The told numbers must be the beginning of the units, at least two of them. For
                // {3, 4, 5, 6} a text may tell 3 and 4 or go on to 5, but 3 and 5 fail, and so
                // does a number more than there are units.
                EXPECT_TRUE(told.size() > 1 && std::ranges::mismatch(units, told).in2 == told.end())
                    << spoken.name << ": " << text;
            }
        }
    }
}

TEST(Durations, ShowTheLargestUnits) {
    Speaking language("en");
    struct Case {
        double seconds;
        int parts;
        bool rounds;
        const char* text;
    };
    // Without rounding, what doesn't fit into the parts is cut: 7199 stays at 1h 59m. With it, the
    // seconds go to a multiple of ten first, so 59.9 becomes a minute and 65 becomes 70. 4000 is
    // such a multiple already, and its 40 seconds are then cut. Negative time and NaN give zero,
    // minus infinity gives MAX, and no parts give no text.
    for (auto [seconds, parts, rounds, text] : {Case{0, 2, false, "0s"},
                                                {59.9, 1, false, "59s"},
                                                {59.9, 1, true, "1m"},
                                                {3600, 2, false, "1h 0m"},
                                                {3661, 2, false, "1h 1m"},
                                                {3661, 4, false, "1h 1m 1s"},
                                                {7199, 2, false, "1h 59m"},
                                                {86400, 2, false, "1d 0h"},
                                                {90061, 3, false, "1d 1h 1m"},
                                                {65, 2, true, "1m 10s"},
                                                {4000, 2, true, "1h 6m"},
                                                {5, 5, true, "10s"},
                                                {-5, 2, false, "0s"},
                                                {-INFINITY, 2, false, "MAX"},
                                                {NAN, 2, false, "0s"},
                                                {100, 0, false, ""}}) {
        EXPECT_EQ(LocalizedTime::Format(seconds, parts, rounds), text) << seconds;
    }
}

TEST(Durations, FollowTheLanguage) {
    Speaking language("en");
    struct Case {
        const char* code;
        double seconds;
        const char* inSentence;
        const char* onLabel;
        const char* perHour;
    };
    // A negative time is told without its sign in English, but as zero in Indonesian. In Japanese
    // the label makes the unit letters smaller with tags, which the text for a sentence must not
    // have.
    for (auto [code, seconds, inSentence, onLabel, perHour] :
         {Case{"en", -30, "30s", "30s", "/hr"},
          {"id", -30, "0s", "0s", "/h"},
          {"zh-CN", 3900, "1小时5分", "1小时5分", "/小时"},
          {"ru", 3900, "1ч 5м", "1ч 5м", "/ч"},
          {"tr", 3900, "1h 5m", "1h 5m", "/sa"},
          {"vi", 90000, "1 d 1h", "1 d 1h", "/hr"},
          {"ja", 65, "1m5s", "1<b><size=70%>m</size></b>5<b><size=70%>s</size></b>", "/時間"}}) {
        language.Switch(code);
        for (const char* unit : {"day", "hour", "minute", "second"})   // whatever the translation calls them
            localization().Set(fmt::format("duration_unit_{}_compact", unit), "", code);
        EXPECT_EQ(LocalizedTime::FormatCountdownInline(seconds), inSentence) << code;
        EXPECT_EQ(LocalizedTime::FormatCountdown(seconds), onLabel) << code;
        EXPECT_EQ(LocalizedTime::PerHour(), perHour) << code;
    }
    // The key with "_one" is for a single day, and the plain key for other counts. Two days and
    // one day are formatted in one go to see both forms.
    localization().Set("duration_unit_day_compact_one", "jour", "fr");
    localization().Set("duration_unit_day_compact", "jours", "fr");
    language.Switch("fr");
    EXPECT_EQ(LocalizedTime::Format(2 * 86400, 1, false, true) + LocalizedTime::Format(86400, 1, false, true),
              "2jours1jour");
}

TEST(Dates, FollowTheLanguage) {
    // Day and month are different numbers, so that a text with the two swapped can't pass.
    const engine::TimePoint date = engine::TimePoint::Date(2026, 3, 9) + engine::Duration::Seconds(15 * 3600 + 5 * 60);
    struct Case {
        const char* code;
        const char* text;
    };
    // Languages differ in order, in the month's name or number, and in what follows the year. A
    // code that isn't known gets year, month and day in figures, not the English form.
    for (auto [code, text] : {Case{"en", "Mar 9, 2026"},
                              {"de", "9. März 2026"},
                              {"fr", "9 mars 2026"},
                              {"th-TH", "9/3/2026"},
                              {"hi", "9 मार्च 2026"},
                              {"ja", "2026年3月9日"},
                              {"ru", "9 мар. 2026\u202Fг."},
                              {"", "2026-03-09"},
                              {"klingon", "2026-03-09"}}) {
        EXPECT_EQ(DateDisplay::Date(date, code), text) << code;
    }
    EXPECT_EQ(DateDisplay::DateAndTime(date, "de"), "9. März 2026 15:05");
    EXPECT_EQ(DateDisplay::DateAndTime(date, "xx"), "2026-03-09 15:05");
}

using PromoDates = Online;

TEST_F(PromoDates, LeaveOutTheCurrentYearOnceTheServerHasToldIt) {
    using enum Utility::ReleaseTimerDisplay;
    const engine::TimePoint soon = engine::TimePoint::Date(2026, 3, 9) + engine::Duration::Seconds(12 * 3600);
    Speaking language("en");
    // Before the game is online the year is told even though it isn't asked for, as the current
    // year isn't known yet.
    EXPECT_EQ(Utility::FormatPromoDate(soon, Long_Date, false), "March 9, 2026");
    GoOnline();
    struct Case {
        const char* code;
        const char* without;
        const char* with;
    };
    for (auto [code, without, with] : {Case{"en", "March 9", "March 9, 2026"},
                                       {"es", "9 de marzo", "9 de marzo de 2026"},
                                       {"ja", "3月9日", "2026年3月9日"},
                                       {"ru", "9 марта", "9 марта 2026\u202Fг."}}) {
        // The same date is asked for twice in each language. Only the flag decides about the year
        // now, and the words that tie it to the date, such as the second "de" in Spanish, must go
        // with it.
        language.Switch(code);
        EXPECT_EQ(Utility::FormatPromoDate(soon, Long_Date, false), without);
        EXPECT_EQ(Utility::FormatPromoDate(soon, Long_Date, true), with);
    }
    language.Switch("de");
    // The hour is left open and only the minutes are fixed, so the test also holds where local
    // time is whole hours away. The long form has a comma before the time, the short one has none.
    EXPECT_THAT(Utility::FormatPromoDate(soon, Long_Date_With_Time, false), testing::MatchesRegex("9. März, ..:00"));
    EXPECT_THAT(Utility::FormatPromoDate(soon, Short_Date_With_Time, false), testing::MatchesRegex("9. März ..:00"));
}

TEST(TextUtility, FillsPlaceholders) {
    using enum Utility::PatternSequences;
    struct Case {
        const char* text;
        Utility::PatternSequences sequence;
        int first;
        std::vector<std::string> with;
        const char* result;
    };
    // The values fill the placeholders from `first` on: with 1, the "5" goes to {1}, and {0}
    // stays. A filled-in text isn't searched again, so "x{0}" remains. A negative place is skipped
    // but uses up its value, which leaves "5" for {0}. Letters count from 0 for A in both cases,
    // so 26 has no letter and changes nothing.
    for (const auto& [text, sequence, first, with, result] :
         std::initializer_list<Case>{{"{0} of {1}", SequenceNumbers, 0, {"3", "5"}, "3 of 5"},
                                     {"{0} of {1}", SequenceNumbers, 1, {"5"}, "{0} of 5"},
                                     {"{0}", SequenceNumbers, 0, {"x{0}"}, "x{0}"},
                                     {"{-1} of {0}", SequenceNumbers, -1, {"3", "5"}, "{-1} of 5"},
                                     {"{A}{a}", SequenceEnglishLetters, 0, {"x"}, "xx"},
                                     {"{A}{a}", SequenceEnglishLetters, 26, {"x"}, "{A}{a}"}}) {
        EXPECT_EQ(Utility::ReplacePatternSequenceTerms(text, sequence, first, with), result);
    }
    EXPECT_EQ(Utility::TryFormatString("{0} of {1}", "3", "5"), "3 of 5");
    engine::LogWatch log;
    // With a value too few, a fixed text comes back, not a half-filled sentence or an exception.
    EXPECT_EQ(Utility::TryFormatString("{0} of {1}", "3"), "Can't format string!");
    Speaking language("de");
    // The number is read by the rules of the language: in German the point groups thousands and
    // the comma starts the fraction. A word that is no number gives 0.
    EXPECT_EQ(Utility::StringToDouble("+1.234,5"), 1234.5);
    EXPECT_EQ(Utility::StringToDouble("viel"), 0);
}
