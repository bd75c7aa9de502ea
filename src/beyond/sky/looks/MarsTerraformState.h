#pragma once

#include "engine/scene/Component.h"

namespace game {

// On the look of Mars: it has seas and forests once the player has given it those in the main simulation.
class MarsTerraformState final : public engine::Component {
public:
    void SetMap() const;

    void OnStart() override;
};

}   // namespace game
