#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/text/scripts/ArabicTextDisplay.h"
#include "engine/text/scripts/Clusters.h"
#include "engine/text/scripts/IndicShaper.h"
#include "engine/text/scripts/ThaiWordBreaks.h"

using namespace engine;

TEST(Scripts, AreKnownByTheirLanguageAndItsRegions) {
    for (const char* code : {"ar", "AR", "ar-EG", "vi-VN", "hi-IN", "TH"})
        EXPECT_TRUE(ArabicTextDisplay::NeedsDisplayProcessing(code)) << code;
    for (const char* code : {"arz", "", "hin", "thai", "de"})
        EXPECT_FALSE(ArabicTextDisplay::NeedsDisplayProcessing(code)) << code;
    EXPECT_FALSE(ArabicTextDisplay::NeedsShaping(U"12 ฿ and ١٢"));
    for (auto* text : {U"a ب", U"a क", U"a ก", U"e\u0301"}) EXPECT_TRUE(ArabicTextDisplay::NeedsShaping(text));
}

TEST(Scripts, ArabicNumbersAreTurnedWithTheSeparatorsInsideThem) {
    for (auto [text, turned] :
         {std::pair{"١٢٣", "٣٢١"}, {"١٢,٣٤", "٤٣,٢١"}, {"١٢.", "٢١."}, {"١,,٢", "١,,٢"}, {"12 ١٢ ٣٤", "12 ٢١ ٤٣"}})
        EXPECT_EQ(Encode(ArabicTextDisplay::KeepArabicIndicNumbersLeftToRight(Decode(text))), turned);
}

TEST(Scripts, ASyllableHoldsItsConsonantsAndMarks) {
    struct Case {
        std::u32string_view text;
        size_t end;
        bool isSyllable = true;
    };
    for (auto [text, end, isSyllable] :
         {Case{U"\u0915\u094d\u0937\u0915", 3}, Case{U"\u0915\u094d\u200d\u0937", 4}, Case{U"\u0915\u094d", 2},
          Case{U"\u0915\u093c\u094d\u0915\u093f\u0902\u0915", 6}, Case{U"\u0905\u0901", 2},
          Case{U"\u0964\u0915", 1, false}, Case{U"\u0e01\u0e48\u0e32", 2}, Case{U"\u0e40\u0e01", 1, false}}) {
        IndicShaper::Unit unit = IndicShaper::NextSyllable(text, 0);
        EXPECT_EQ(unit.end, end) << Encode(text);
        EXPECT_EQ(unit.isSyllable, isSyllable) << Encode(text);
    }
}

TEST(Scripts, ATableReplacesWholeSyllablesOnly) {
    IndicShaper::Table table = IndicShaper::ParseTable("क\tfirst\r\n\tnothing\nno tab\nक\tK\r\nर\t\n।\t!");
    EXPECT_EQ(Encode(IndicShaper::Shape(U"क क्षर।", table)), "K क्ष।");
}

TEST(Scripts, ThaiIsCutIntoTheWordsOfAList) {
    auto lexicon = ThaiWordBreaks::Lexicon::Parse("# words\nกข\nกขค\r\nคง\nง\nง\nเ\nจ ฉ\n");
    EXPECT_EQ(lexicon.WordCount(), 5u);
    for (auto [code, isThai] : {std::pair{"th", true}, {"TH-th", true}, {"thx", false}, {"", false}})
        EXPECT_EQ(ThaiWordBreaks::IsThaiLanguage(code), isThai) << code;
    for (auto [text, cut] : {std::pair{"กขคง", "กขค|ง"},
                             {"กขค", "กขค"},
                             {"จฉช", "จฉช"},
                             {"จฉง", "จฉ|ง"},
                             {"เงง", "เง|ง"},
                             {"งาง", "งา|ง"},
                             {"ง<i งง>ง ง", "ง<i งง>ง ง"}})
        EXPECT_EQ(ReplaceAll(Encode(ThaiWordBreaks::Insert(Decode(text), lexicon)), "\u200b", "|"), cut);
    std::set<std::u32string> words;
    ThaiWordBreaks::CollectWords(U"กขคงจ", lexicon, words);
    EXPECT_THAT(words, testing::ElementsAre(U"กขค", U"ง"));
}

TEST(Scripts, ANameIsCutBetweenItsSigns) {
    EXPECT_EQ(FirstClusters("aक्षक", 3), "a");
    EXPECT_EQ(FirstClusters("aक्षक", 4), "aक्ष");
    EXPECT_EQ(FirstClusters("ae\u0301", 2), "a");
    EXPECT_EQ(FirstClusters("ab", 5), "ab");
}
