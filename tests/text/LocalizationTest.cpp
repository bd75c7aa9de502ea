#include "text/Localization.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "support/Speaking.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"

using namespace game;

TEST(Localization, AnswersInTheCurrentLanguageOrInEnglish) {
    Localization texts;
    texts.Set("greeting", "Hello");
    texts.Set("greeting", "Hallo", "de");
    texts.Set("only_english", "Yes");
    int changes = 0;
    engine::ScopedConnection connection = texts.OnLanguageChanged.Connect([&] { ++changes; });
    int version = texts.Version();

    EXPECT_EQ(texts.Get("greeting"), "Hello");
    EXPECT_TRUE(texts.SetLanguage("de"));
    EXPECT_EQ(texts.Get("greeting"), "Hallo");
    EXPECT_EQ(texts.Get("only_english"), "Yes");
    EXPECT_EQ(texts.FindTranslated("only_english"), nullptr);
    EXPECT_EQ(texts.Find("nothing"), nullptr);
    EXPECT_TRUE(texts.SetLanguage("de"));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(texts.Version(), version + 1);

    engine::LogWatch log;
    EXPECT_FALSE(texts.SetLanguage("DE"));
    EXPECT_EQ(texts.Name(), "German");
    EXPECT_EQ(log.Errors(), 1);
}

TEST(Localization, EveryLanguageOpensWithoutAFault) {
    Localization texts;
    engine::LogWatch log;
    for (const Localization::Language& language : Localization::Languages())
        EXPECT_TRUE(texts.SetLanguage(language.code));
    for (const engine::LogLine& line : log.Lines()) ADD_FAILURE() << line.text;
}

TEST(LocalizedUiText, PhrasesMissions) {
    Speaking language("en");
    localization().Set("mission_tap_target", "Tap{1}{0}");
    EXPECT_EQ(LocalizedUiText::Mission("tap", "the sun", false, false), "Tap the sun");
    EXPECT_EQ(LocalizedUiText::Mission("tap", "the sun", true, true), "Tap\n<b><color=#ffffff>the sun</color></b>");
}

TEST(LocalizedCase, FollowsTheLanguage) {
    using namespace LocalizedCase;
    Speaking language("tr");
    EXPECT_EQ(ToUpperLocalized("istanbul"), "İSTANBUL");
    EXPECT_EQ(ToLowerLocalized("IŞIK"), "ışık");
    EXPECT_EQ(CapitalizeFirstLocalized("ilk"), "İlk");
    language.Switch("en");
    EXPECT_EQ(ToUpperLocalized("istanbul"), "ISTANBUL");
    EXPECT_EQ(CapitalizeFirstLocalized("élan vital"), "Élan vital");
    EXPECT_EQ(CapitalizeFirstLocalized(""), "");
    EXPECT_EQ(ToTitleCaseLocalized("the DNA and a hELIX"), "The DNA And A Helix");
    for (auto [code, isTurkish] : std::map<std::string, bool>{{"tr", true},
                                                              {"TR", true},
                                                              {"tr-TR", true},
                                                              {"tr_TR", true},
                                                              {"az-Latn-AZ", true},
                                                              {"trk", false},
                                                              {"", false}}) {
        EXPECT_EQ(UsesTurkishI(code), isTurkish) << code;
    }
}
