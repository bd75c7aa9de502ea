#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ShapeRenderer;
}

namespace game {

// Fills the tiles that nanobots are buying, clockwise from the top. One renderer serves all of them. The nodes of
// progress bars and cards have a ring of their own for this.
class NanobotBuyFill final : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Ref<engine::ShapeRenderer> sectors;
};

}   // namespace game
