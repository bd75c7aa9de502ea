#pragma once

#include "engine/scene/Component.h"

namespace game {

// A component of the look of Mars: it shows seas and forests once Mars has them in the main simulation.
class MarsTerraformState final : public engine::Component {
public:
    void SetMap() const;

    void OnStart() override;
};

}   // namespace game
