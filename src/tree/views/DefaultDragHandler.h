#pragma once

#include "engine/scene/Component.h"

namespace game {

// Lets its object take the pointers that meet nothing else: the empty space of a view.
class DefaultDragHandler final : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;
};

}   // namespace game
