#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

enum class CurrencyType : int;

// Empty space that pays for each tap. The component stands on the object of a view or on the ground of a garden.
class TapEmptySpace final : public engine::Component, public engine::PointerClickHandler {
public:
    enum class ClickerType : int { Zovovaruz, Idea, Dino, Sci, None, ALL };

    ClickerType type = ClickerType::Zovovaruz;
    // Says how a part of the surface pays, where parts pay differently. Without this function, every tap pays by
    // `type`.
    std::function<ClickerType(engine::Vector2 screenPoint)> typeAt;
    double scale = 1;
    bool allowTap = true;

    static ClickerType TypeFor(CurrencyType currency);

    // Pays for a tap at this point, also for a tap by a nanobot or a gamepad. In the Beyond, a tap puts the card away.
    void TriggerBackgroundTap(engine::Vector2 screenPoint, bool putsCardAway = true);

    void OnPointerClick(engine::PointerEvent& event) override;
    inline static engine::Event<> OnTappedByPlayer;   // with the mouse or a finger, whether it pays or not
};

struct ForceTapParams {
    CurrencyType currency;
    double scale = 1;
};
// A tap by a key or a controller. It pays as the empty space at this point of the screen does, or as `forceParams` say.
void GCTapBG(engine::Vector2 tapPos, std::optional<ForceTapParams> forceParams = {});

}   // namespace game
