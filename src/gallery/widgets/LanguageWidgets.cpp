/*
 * Lets buttons choose a language and tells other widgets of the change. Both the buttons' tint and
 * the notifiers follow the localization's event, not the press itself.
 */
#include "gallery/widgets/LanguageWidgets.h"

#include "gallery/rules/SpareConstants.h"
#include "text/TextSettings.h"
#include "ui/UIManager.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;

namespace game {

void TranslationNotifier::SetupNotifier() {
    regEventTarget = PickEventTarget().Connect([this] { TakeChange(); });
    TakeChange();
}

void TranslationNotifier::TakeChange() {
    bInvalidateLanguage = true;
    if (!bNeedTick) Update();
}

void TranslationNotifier::Update() {
    // The flag is cleared before the listeners run, so a switch that one of them causes is marked
    // anew and not lost.
    if (std::exchange(bInvalidateLanguage, false)) Listeners.Raise();
}

void ListenOnLanguageChange::OnStart() {
    Get<UIButtonBase>()->onButtonDown = [this] { ButtonPress(); };
    localization().OnLanguageChanged.Connect(this, [this] { UpdateView(); });
    UpdateView();
}

void ListenOnLanguageChange::UpdateView() {
    bool isCurrent = localization().Name() == lang;
    Get<UIButtonBase>()->SetTint(isCurrent ? Constants::COLOR_TOGGLE_ON : Constants::COLOR_TOGGLE_OFF);
}

void ListenOnLanguageChange::ButtonPress() const {
    // A name that is not in the list leaves the language as it is.
    auto chosen = std::ranges::find(Localization::Languages(), lang, &Localization::Language::name);
    if (chosen != Localization::Languages().end()) ChooseLanguage(*chosen);
}

void UIShowLanguagePanel::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary()) ui().ShowPanel("ui/CanvasPause");
}

}   // namespace game
