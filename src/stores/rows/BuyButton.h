#pragma once

#include "engine/canvas/Label.h"

namespace game {

class UIButtonBase;

// The button of a row or a card: its action, and the price below. It is in colour while the price can be paid.
struct BuyButton {
    static BuyButton Add(engine::SceneObject& parent, std::string name, std::function<void()> action);

    void Show(bool canAfford, const engine::Color& tint) const;
    void SetTexts(std::string_view action, std::string_view price) const;   // an empty text takes no room

    UIButtonBase* button = nullptr;
    engine::Label *label = nullptr, *price = nullptr;
};

}   // namespace game
