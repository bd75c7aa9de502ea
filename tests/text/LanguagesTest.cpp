#include <gmock/gmock.h>

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/canvas/Label.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemLiterals.h"
#include "support/Speaking.h"
#include "support/WholeGame.h"
#include "text/StartupLanguage.h"
#include "text/TermFiles.h"
#include "text/TranslationCheck.h"

using namespace engine;
using namespace game;

TEST(StartupLanguage, TellsTheKindsOfChineseByScriptAndThenByRegion) {
    for (const char* locale : {"zh-Hant-TW", "zh-Hant", "zh_HK", "zh-MO", "zh_TW_#Hant", "zh_TW.UTF-8"})
        EXPECT_EQ(StartupLanguage::CodeFromLocale(locale), "zh-TW") << locale;
    for (const char* locale : {"zh-Hans-CN", "zh-CN", "zh-SG", "zh-Hans-HK"})
        EXPECT_EQ(StartupLanguage::CodeFromLocale(locale), "zh-CN") << locale;
    for (const char* locale : {"zh", "en-US", "ja-JP", "C", ""})
        EXPECT_EQ(StartupLanguage::CodeFromLocale(locale), "") << locale;
    EXPECT_EQ(StartupLanguage::CodeFromStoreLanguage("koreana"), "ko");
    EXPECT_EQ(StartupLanguage::CodeFromStoreLanguage("Korean"), "");
}

TEST(TranslationCheck, NamesWhatIsMissingChangedOrUnknown) {
    TranslationCheck check(
        {{"moved", "{0} of <b>{1:N0}</b>"},
         {"format", "{0:N2}"},
         {"sprite", "<sprite=3> 1 < 2"},
         {"lost", "Gone"},
         {"dna_desc", "Four letters"}},
        {{"moved", "<b>{1:N0}</b>: {0}"}, {"format", "{0}"}, {"sprite", "<sprite=4> 1 < 2"}, {"extra", "?"}},
        [](std::string_view term) { return term.ends_with("_desc"); });
    using testing::HasSubstr;
    EXPECT_THAT(check.faults,
                testing::ElementsAre(HasSubstr("format"), HasSubstr("lost"), HasSubstr("sprite"), HasSubstr("extra")));
    EXPECT_EQ(check.descriptionsInEnglish, 1);
}

namespace {

class Languages : public WholeGame {
protected:
    ~Languages() override { unsetenv("LC_ALL"); }

    // Every English text behind a sign of this language.
    static void Pretend(const char* code, const std::string& sign) {
        ReadTermFiles("en", [&](const std::string& term, const std::string& text) {
            localization().Set(term, sign + text, code);
            return true;
        });
    }
    void StartUnder(const char* locale) {
        setenv("LC_ALL", locale, 1);
        StartProgram();
        StartupLanguage::readsEnvironment = true;
        world().Load("loader");
        Frame();
    }
    static std::vector<std::string> LabelsWith(std::string_view sign) {
        std::vector<std::string> texts;
        for (const auto& scene : world().Scenes()) {
            for (const auto& object : scene->Objects()) {
                for (const Label* label : object->GetAllInChildren<Label>()) texts.push_back(label->Text());
                for (const TextRenderer* text : object->GetAllInChildren<TextRenderer>()) texts.push_back(text->Text());
            }
        }
        std::erase_if(texts, [&](const std::string& text) { return text.find(sign) == text.npos; });
        return texts;
    }

    Speaking language{"en"};
};

}   // namespace

TEST_F(Languages, TheComputersIsSpokenUntilThePlayerChooses) {
    struct Case {
        const char *locale, *chosen, *spoken;
    };
    for (auto [locale, chosen, spoken] : {Case{"pt_BR.UTF-8@euro", "", "pt"},
                                          {"zh_HK", "", "zh-TW"},
                                          {"C", "", "en"},
                                          {"fi_FI", "", "en"},
                                          {"zh_HK", "English", "en"},
                                          {"zh_HK", "Atlantean", "zh-TW"}}) {
        SCOPED_TRACE(locale);
        language.Switch("en");
        for (const char* code : {"pt", "zh-TW"}) localization().Set("w_ok", "OK", code);
        PlayerPrefsUtil::SetString("Language", chosen);
        StartUnder(locale);
        EXPECT_EQ(localization().Code(), spoken);
        EXPECT_EQ(PlayerPrefsUtil::GetString("Language"), chosen);
        Kill();
    }
}

TEST_F(Languages, OneThatIsChosenInTheSettingsHoldsAtOnceAndAtTheNextStart) {
    Pretend("de", "ß");
    Pretend("ar", "ض");
    StartUnder("de_DE.UTF-8");
    Pass(1.5);
    EXPECT_THAT(LabelsWith("ß"), testing::Not(testing::IsEmpty())) << "in the loader";
    Open();
    OpenTree();
    GameController::CenterMapOnItem(&*"item_earth"_item, true);
    Pass(1);
    ASSERT_TRUE(Tap("Settings") && Tap("settings_language choice") && Tap("العربية"));
    EXPECT_THAT(LabelsWith("ß"), testing::IsEmpty());
    EXPECT_GT(LabelsWith("ض").size(), 5u);
    Close();

    language.Switch("en");
    StartUnder("de_DE.UTF-8");
    EXPECT_EQ(localization().Code(), "ar");
}
