/*
 * Checks how texts are prepared before they are shown: letters that change case differently in
 * Turkish, zeros behind a decimal point, rounding, and the line about offline earnings. The casing
 * test switches the default locale of the whole process, so it has to put the old one back at the
 * end.
 */
#include "gallery/rules/SpareTexts.h"

#include <gtest/gtest.h>
#include <unicode/locid.h>

#include "core/Cry.h"
#include "text/IcuText.h"

using namespace game;
using namespace game::LocalizedCase;

TEST(SpareTexts, PrepareTheLettersThatTheComputerWouldCaseWrongly) {
    struct Case {
        const char *device, *language, *text;
        // With both bits set, upper case wins: "quit" becomes "quIt", not a lower-case form.
        int style;
        // When set, tags are skipped, so the i in the link tag stays. A lone < opens no tag, and
        // the i behind it is still changed.
        bool richText;
        const char* prepared;
    };
    icu::Locale before = icu::Locale::getDefault();
    // Only letters that the device would get wrong are replaced, and the rest is left for it to
    // case. An English device would turn i into I, so Turkish text gets its İ beforehand. A
    // Turkish device would turn i into İ, so English text gets a plain I. When both languages
    // agree, or none is given, the text stays as it is.
    for (const auto& [device, language, text, style, richText, prepared] :
         std::vector<Case>{{"en_US", "tr", "istanbul", UPPER_CASE, false, "İstanbul"},
                           {"en_US", "tr", "IŞIK", LOWER_CASE, false, "ıŞıK"},
                           {"en_US", "en", "quit", UPPER_CASE, false, "quit"},
                           {"tr_TR", "en", "quit", UPPER_CASE | LOWER_CASE, false, "quIt"},
                           {"tr_TR", "en", "TITLE", LOWER_CASE, false, "TiTLE"},
                           {"tr_TR", "tr", "quit", UPPER_CASE, false, "quit"},
                           {"tr_TR", "en", "<link>i < i", UPPER_CASE, true, "<link>I < I"},
                           {"tr_TR", "en", "<link>", UPPER_CASE, false, "<lInk>"},
                           {"tr_TR", "", "quit", UPPER_CASE, false, "quit"}}) {
        // ICU does nothing when it is handed a code that already holds a failure, so each round
        // starts with a new one.
        UErrorCode error = U_ZERO_ERROR;
        icu::Locale::setDefault(icu::Locale(device), error);
        EXPECT_EQ(ForCaseStyle(text, style, richText, language), prepared) << device << " " << language;
    }
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale::setDefault(before, error);
}

TEST(SpareTexts, LoseTheZerosBehindTheirPoint) {
    struct Case {
        const char *text, *separator, *trimmed;
    };
    // Zeros go only from the end of the digits behind the separator, and the letter after them is
    // kept. If no digit is left, the separator goes too: "2.00M" becomes "2M". In the last row the
    // point is not the separator, so the zeros belong to seven thousand.
    for (auto [text, separator, trimmed] : {Case{"1.50K", ".", "1.5K"},
                                            {"2.00M", ".", "2M"},
                                            {"1.05", ".", "1.05"},
                                            {"120", ".", "120"},
                                            {"2,50", ",", "2,5"},
                                            {"7.000", ",", "7.000"}}) {
        EXPECT_EQ(TrimAmountZeros(text, separator), trimmed);
    }
}

TEST(SpareTexts, KeepHowPlainAndBigNumbersAreRounded) {
    // The two caches treat a half differently: the plain number goes up to 101, the big one comes
    // down to 100.
    EXPECT_EQ(DoubleCacher().GetReadable(100.5), "101");
    EXPECT_EQ(BigDoubleReadableFractionCache().GetReadable({100.5, 200}), "100 / 200");
}

TEST(SpareTexts, NameWhatTheAbsenceHasEarned) {
    EXPECT_EQ(LocalizedRewardText::OfflineEarnings(Cry::MakeA(5)),
              "Life went on without you and earned <size=160%><sprite=0>5\n</size>");
}
