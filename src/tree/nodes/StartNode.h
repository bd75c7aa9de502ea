#pragma once

#include "engine/scene/Component.h"

namespace game {

// The first node of the dinosaurs' tree is owned from the start.
class StartNode final : public engine::Component {
public:
    std::string itemID;

    void OnStart() override;
};

}   // namespace game
