#pragma once

#include "engine/canvas/Label.h"
#include "text/Localization.h"
#include "ui/UIButtonBase.h"

// What a player can choose about texts: the language, and how large numbers are written.
namespace game {

// Speaks another language from now on, and at the next start.
void ChooseLanguage(const Localization::Language& language);

// A button that chooses one language, and shows whether it is the current one.
class ListenOnLanguageChange final : public engine::Component {
public:
    Localization::Language lang;

    void OnCreate() override;

private:
    void UpdateView() { Get<UIButtonBase>()->SetTint(TintOf(localization().Code() == lang.code)); }
    static engine::Color TintOf(bool isCurrent);
};
UIButtonBase& AddLanguageButton(engine::SceneObject& parent, const Localization::Language& language);

// Shows the notation of numbers by an example; a click goes on to the next one.
class UINumTypeDisplay final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::Label> text, title;

    void OnCreate() override { UpdateView(); }
    void OnPointerClick(engine::PointerEvent& event) override {
        if (event.IsPrimary()) NextDisplayType();
    }
    void NextDisplayType();

private:
    void UpdateView();
};

}   // namespace game
