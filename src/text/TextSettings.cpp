#include "text/TextSettings.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"

namespace game {

namespace {

constexpr const char* CHOICE = "Language";

const RegisterRoom room("languages", {.open = [](const engine::Mortal&) { RestoreLanguage(); }});

}   // namespace

void ChooseLanguage(const Localization::Language& language) {
    PlayerPrefsUtil::SetString(CHOICE, language.name);
    localization().SetLanguage(language.code);
}

void RestoreLanguage() {
    // One that the game no longer speaks is no choice.
    auto language =
        std::ranges::find(Localization::Languages(), PlayerPrefsUtil::GetString(CHOICE), &Localization::Language::name);
    if (language != Localization::Languages().end()) localization().SetLanguage(language->code);
}

}   // namespace game
