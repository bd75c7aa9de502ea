#pragma once

#include "engine/scene/Component.h"

namespace game {

// The moon goes around its object, once the player has found out how it came to be.
class ShowMoon final : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game
