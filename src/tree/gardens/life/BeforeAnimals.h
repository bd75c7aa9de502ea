#pragma once

#include "engine/scene/Component.h"

namespace game {

// Lets pointers find the collider of this object before the animals: an animal takes taps in a box around its whole
// body, so nobody could reach a small thing between its legs. All other objects still hide what is behind them.
class BeforeAnimals final : public engine::Component {
public:
    void OnCreate() override;
};

}   // namespace game
