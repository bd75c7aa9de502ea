#pragma once

#include "engine/scene/Component.h"

// What the player is offered while the nanobots sleep: to wake them for Varadodiz, or for watching an ad.
namespace game {

class UIDecisionPanel;

// Opens the panel of the fleet or that of the assistants. It counts down, and closes when they wake. Unless the fleet
// or the assistants are asleep, nothing opens, and the answer is null.
UIDecisionPanel* WouldYouLikeToRecharge();

// A button of its own for the same offer, but without charges and free slots. It is lit during the cooldown.
class BoostRecharge final : public engine::Component {
public:
    static BoostRecharge& AddTo(engine::SceneObject& parent);

    UIDecisionPanel* WouldYouLikeToRecharge();
    void OnFixedStep() override;
};

}   // namespace game
