#pragma once

#include "engine/canvas/Image.h"

// Small signs of progress. The caller sets `precent`, which is 1 when all is done.
namespace game {

// A ring. From a `precent` of 2 on, a mark turns on it.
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
