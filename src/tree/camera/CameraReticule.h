#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Graphic;
}

namespace game {

class CameraHandlerTarget;

// Brackets around what the camera looks at, with a cross that leads back to the whole view and, in a garden, the ways
// to its neighbours. They fade once they were seen.
class CameraReticule final : public engine::Component {
public:
    static constexpr int ORDER = 101;   // after the camera has moved

    void SetTarget(CameraHandlerTarget& newTarget);
    void Hide() { object().SetActive(false); }
    // Around what was chosen, unless that is none or fills the picture by itself.
    void ShowFor(CameraHandlerTarget* chosen);
    CameraHandlerTarget* Target() const { return object().IsActive() ? target.Get() : nullptr; }

    // A cutscene notes whether it is shown, hides it, and puts it back. A new target makes it forget.
    void HideForCutscene();
    void RestoreAfterCutscene();
    void ClearCutsceneState() { wasShown.reset(); }

    // In the solar garden a body's label has brackets of its own, and says where the cross belongs.
    void PlaceCross(engine::Vector2 onCanvas);

    static void OnSelectNext();
    static void OnSelectPrev();

    void OnCreate() override;
    void OnAfterFrame() override { Place(); }

private:
    void Place();

    engine::Ref<CameraHandlerTarget> target;
    engine::Graphic* brackets = nullptr;
    engine::Ref<engine::SceneObject> steps;   // to the previous and the next
    std::optional<bool> wasShown;             // before a cutscene
};

}   // namespace game
