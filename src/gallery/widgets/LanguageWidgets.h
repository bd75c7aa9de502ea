#pragma once

#include "engine/canvas/Pointers.h"
#include "text/Localization.h"

namespace game {

// Tells its listeners of each switch of the language: at once or, with `bNeedTick`, when the owner next calls Update.
// Listeners that are there at the set-up are called then, too, to build their first texts.
class TranslationNotifier {
public:
    bool bNeedTick = false;
    engine::Event<> Listeners;

    static engine::Event<>& PickEventTarget() { return localization().OnLanguageChanged; }
    void SetupNotifier();
    void DestroyNotifier() { regEventTarget.Disconnect(); }
    void Update();   // several switches since the last call count as one

private:
    void TakeChange();

    bool bInvalidateLanguage = true;
    engine::ScopedConnection regEventTarget;
};

// Makes a button choose one language. The button of the present language is lit.
class ListenOnLanguageChange final : public engine::Component {
public:
    std::string lang;   // "Chinese (Traditional)"

    void OnStart() override;
    void UpdateView();

private:
    void ButtonPress() const;
};

// Opens the settings, which list the languages.
class UIShowLanguagePanel final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent& event) override;
};

}   // namespace game
