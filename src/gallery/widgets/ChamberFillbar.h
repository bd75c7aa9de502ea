#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class OverlayTracker;

// A bar that floats over the semblance, and says how many of the main simulation's rank missions are collected.
class TerminusFillbar final : public engine::Component {
public:
    static TerminusFillbar& AddTo(engine::SceneObject& layer);
    engine::Ref<engine::Label> label;

    void OnEnable() override;
    void OnFrame() override;

private:
    engine::Ref<OverlayTracker> overlayTracker;
    engine::Ref<engine::Image> slider;
};

}   // namespace game
