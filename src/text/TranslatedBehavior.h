#pragma once

#include "engine/scene/Component.h"
#include "text/Localization.h"

namespace game {

// A component whose texts depend on the language: the component builds them before its first frame, and anew after
// every switch of the language.
class TranslatedBehavior : public engine::Component {
public:
    virtual void OnLanguageChanged() = 0;

    void OnStart() override {
        localization().OnLanguageChanged.Connect(this, [this] { OnLanguageChanged(); });
        OnLanguageChanged();
    }
};

}   // namespace game
