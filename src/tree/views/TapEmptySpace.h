#pragma once

#include "core/Cry.h"
#include "core/CurrencyType.h"
#include "engine/canvas/Pointers.h"

namespace game {

// Empty space that pays for each tap. It stands on the object of a view or on the ground of a garden.
class TapEmptySpace final : public engine::Component, public engine::PointerClickHandler {
public:
    enum class ClickerType : int { Zovovaruz, Idea, Dino, Sci, None, ALL };

    ClickerType type = ClickerType::Zovovaruz;
    double scale = 1;
    bool allowTap = true;

    // As a tap there does it, also one that a robot or a controller makes.
    void TriggerBackgroundTap(engine::Vector2 screenPoint);

    void OnPointerClick(engine::PointerEvent& event) override;
};

// Shows an amount where the finger was: it rises and fades.
void ShowTapAmount(const Cry& amount, engine::Vector2 screenPoint);

}   // namespace game
