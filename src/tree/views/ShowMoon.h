#pragma once

#include "engine/scene/Component.h"

namespace game {

// Lets the moon go around this object, once the player has found out how the moon came to be.
class ShowMoon final : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;
};

}   // namespace game
