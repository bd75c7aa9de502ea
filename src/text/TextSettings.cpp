#include "text/TextSettings.h"

#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "engine/system/Options.h"

namespace game {

namespace {

constexpr const char* CHOICE = "Language";

const Localization::Language* forThisRun = nullptr;

template <class Key>
const Localization::Language* FindLanguage(std::string_view value, Key key) {
    auto found = std::ranges::find(Localization::Languages(), value, key);
    return found == Localization::Languages().end() ? nullptr : &*found;
}

// The language that the player has picked; null if there is none, or for one that the game no longer speaks.
const Localization::Language* Picked() {
    return forThisRun ? forThisRun : FindLanguage(PlayerPrefsUtil::GetString(CHOICE), &Localization::Language::name);
}

const engine::AddOption option("--language", "CODE", "speak this language in this run, such as de or zh-TW",
                               [](const std::string& code) {
                                   forThisRun = FindLanguage(code, &Localization::Language::code);
                                   return forThisRun ? "" : "the game doesn't speak it";
                               });

const RegisterRoom room("languages", {.open = [](const engine::Mortal&) { RestoreLanguage(); }});

}   // namespace

void ChooseLanguage(const Localization::Language& language) {
    PlayerPrefsUtil::SetString(CHOICE, language.name);
    localization().SetLanguage(language.code);
}

bool PlayerPickedLanguage() { return Picked() != nullptr; }

void RestoreLanguage() {
    if (const Localization::Language* language = Picked()) localization().SetLanguage(language->code);
}

}   // namespace game
