#include "text/TextSettings.h"

#include <gtest/gtest.h>

#include "core/PlayerPrefsUtil.h"
#include "support/looks/Speaking.h"

using namespace game;

TEST(TextSettings, ALanguageIsSpokenAgainAtTheNextStart) {
    Speaking language("en");
    ChooseLanguage(*std::ranges::find(Localization::Languages(), "de", &Localization::Language::code));
    EXPECT_EQ(localization().Code(), "de");
    language.Switch("en");
    RestoreLanguage();
    EXPECT_EQ(localization().Code(), "de");

    PlayerPrefsUtil::SetString("Language", "Atlantean");
    RestoreLanguage();
    EXPECT_EQ(localization().Code(), "de") << "the game doesn't speak it";
    PlayerPrefsUtil::DeleteKey("Language");
}
