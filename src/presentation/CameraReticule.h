#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Graphic;
}

namespace game {

class CameraHandlerTarget;

// Brackets around what the camera looks at, with a cross that leads back to the whole view. They fade once they were
// seen.
class CameraReticule final : public engine::Component {
public:
    static constexpr int ORDER = 101;   // after the camera has moved

    void SetTarget(CameraHandlerTarget& newTarget);
    void Hide() { object().SetActive(false); }
    // Around what was chosen, unless that is none or fills the picture by itself.
    void ShowFor(CameraHandlerTarget* chosen);
    CameraHandlerTarget* Target() const { return object().IsActive() ? target.Get() : nullptr; }

    void OnCreate() override;
    void OnAfterFrame() override { Place(); }

private:
    void Place();

    engine::Ref<CameraHandlerTarget> target;
    engine::Graphic* brackets = nullptr;
};

}   // namespace game
