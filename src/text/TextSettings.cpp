#include "text/TextSettings.h"

#include "core/ConstantColors.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/system/Application.h"
#include "text/ReadableNumbers.h"
#include "ui/Look.h"

namespace game {

namespace {

constexpr const char* CHOICE = "Language";

// What was chosen in an earlier run. A language that the game no longer speaks is no choice.
const engine::Connection atStart = engine::application().OnStart.Connect([] {
    std::string chosen = PlayerPrefsUtil::GetString(CHOICE);
    auto language = std::ranges::find(Localization::Languages(), chosen, &Localization::Language::name);
    if (language != Localization::Languages().end()) localization().SetLanguage(language->code);
});

}   // namespace

void ChooseLanguage(const Localization::Language& language) {
    PlayerPrefsUtil::SetString(CHOICE, language.name);
    localization().SetLanguage(language.code);
}

void ListenOnLanguageChange::OnCreate() {
    Get<UIButtonBase>()->onButtonDown = [this] { ChooseLanguage(lang); };
    localization().OnLanguageChanged.Connect(this, [this] { UpdateView(); });
    UpdateView();
}

engine::Color ListenOnLanguageChange::TintOf(bool isCurrent) {
    return isCurrent ? Constants::COLOR_TOGGLE_ON : Constants::COLOR_TOGGLE_OFF;
}

UIButtonBase& AddLanguageButton(engine::SceneObject& parent, const Localization::Language& language) {
    UIButtonBase& button = Look::AddButton(parent, language.ownName, Constants::COLOR_TOGGLE_OFF, {});
    button.object().Add<ListenOnLanguageChange>([&](ListenOnLanguageChange& listener) { listener.lang = language; });
    return button;
}

void UINumTypeDisplay::NextDisplayType() {
    SetNotation(NumberNotation((int(CurrentNotation()) + 1) % 3));
    UpdateView();
}

void UINumTypeDisplay::UpdateView() {
    constexpr std::array<const char*, 3> EXAMPLES{"1Dc", "1E33", "1GG"}, TITLES{"w_normal", "w_scientific", "w_custom"};
    size_t notation = size_t(CurrentNotation());
    if (text) text->SetText(EXAMPLES[notation]);
    if (title) Look::SetTerm(*title, TITLES[notation]);
}

}   // namespace game
