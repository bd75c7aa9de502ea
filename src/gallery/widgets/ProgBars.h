#pragma once

#include "engine/canvas/Image.h"

// Small signs of progress. The caller sets `precent`; 1 is all of it.
namespace game {

// A ring. From twice the speed on, a mark turns with it.
class ProgBarRadial final : public engine::Component {
public:
    engine::Ref<engine::Image> fg, fullSpeed;
    double precent = 0.5;

    void OnFrame() override;
};

// A bar in the world, which grows from its pivot.
class ProgBarWorldSpace final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> scalePivot;
    float size = 1;
    double precent = 0;

    void OnFrame() override;
};

}   // namespace game
