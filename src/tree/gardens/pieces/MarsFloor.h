#pragma once

#include "engine/scene/Component.h"

namespace game {

// The ground of Mars, which belongs to the same object, turns green once the planet is terraformed.
class MarsFloor final : public engine::Component {
public:
    std::string marsBefore = "ground", marsAfter = "terraformed";   // names of materials

    void setState();

    void OnEnable() override { setState(); }
    void OnFixedStep() override { setState(); }

private:
    std::optional<bool> isTerraformed;
};

}   // namespace game
