#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "items/ItemCards.h"

namespace game {

// One line of what cards do, behind a sign for its kind. It is hidden until it has something to show.
class CardEffectUI final : public engine::Component {
public:
    static CardEffectUI& Add(engine::SceneObject& parent);

    void Show(const CardEffectDisplay& info);
    // Line `index` of a card with this effect.
    void Show(const std::string& text, EffectMetaType type, int index);
    void Hide() { object().SetActive(false); }

    engine::Image* icon = nullptr;
    engine::Label* label = nullptr;
};

}   // namespace game
