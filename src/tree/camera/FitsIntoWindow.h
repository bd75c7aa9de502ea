#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace game {

// Stands on a view. The camera fits what the player looks at into the window again when the window's shape has changed,
// or the panel has come or gone. The player's zoom stays.
class FitsIntoWindow final : public engine::Component {
public:
    void OnCreate() override;

private:
    void Fit() const;

    engine::Tween fitting;
};

}   // namespace game
