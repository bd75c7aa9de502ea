#pragma once

#include "engine/scene/Component.h"

namespace game {

// The figure that the player has chosen in the store for a creature, or for "earth"; "" while it wears none.
std::string_view WornModelOf(std::string_view wearer);
bool HasSkins(std::string_view wearer);

// Dresses the planet beside it. A skin takes the place of the ball and its air, but for Pangaea, which only moves the
// continents back together.
class CosmeticEarth final : public engine::Component {
public:
    void OnStart() override;

private:
    void SetAllCosmeticStates();

    engine::Ref<engine::SceneObject> skin;
};

}   // namespace game
