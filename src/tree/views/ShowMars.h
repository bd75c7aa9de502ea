#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace game {

class CameraHandlerTarget;

// Mars beside the Earth: far off once ships are thrown there, and near when people have come to it, unless the Earth
// wears a skin. The view draws back to make room for Mars, and for what the future builds.
class ShowMars final : public engine::Component {
public:
    engine::Ref<CameraHandlerTarget> whole;   // the target of the whole view
    static engine::Renderer* Ball() { return ball.Get(); }

    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void OnFixedStep() override;

private:
    struct Layout {
        bool isShown = false, isNear = false, isGreen = false, hasNeighbours = false, isTall = false;
        bool operator==(const Layout&) const = default;
    };
    Layout Wanted() const;
    void Refresh();
    void SetPlanetPositions(const Layout& layout);

    inline static engine::Ref<engine::Renderer> ball;
    std::optional<Layout> shown;
    int stepsUntilLook = 0;
    float nearestDistance = 0;   // the view's nearest distance when the Earth is alone
};

}   // namespace game
