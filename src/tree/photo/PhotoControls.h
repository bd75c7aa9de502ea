#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasRect;
class Image;
class Label;
class Slider;
}   // namespace engine

namespace game {

class PhotoManager;
class UIToggleButton;
struct OrientationLayout;

// The controls on the screen in photo mode. Their buttons are on a bar that slides in: from the right in a wide window,
// from below in a tall one.
class PhotoControls final : public engine::Component {
public:
    void Build(PhotoManager& manager);
    void Slide(bool isIn);
    void Flash();
    void ShowMission(const std::string& text);   // "" hides the line
    void ShowMissionState(bool isComplete, bool isInView) const;

    engine::Ref<engine::SceneObject> takePhotoButton, shareButton, retakeButton, closeButton, prevNextMissionPanel,
        grid, editBorders, spaceTimeControls;
    engine::Ref<UIToggleButton> toggleOrbitButton, toggleOverlayButton;
    engine::Ref<engine::Slider> hShiftSlider, vShiftSlider;

private:
    void AddGrid(PhotoManager& manager);
    void AddBar(PhotoManager& manager);
    void AddMissionLine();
    void SetActiveOrientation();

    const OrientationLayout* layout = nullptr;
    engine::Ref<engine::CanvasRect> buttonContainer;
    engine::Ref<engine::SceneObject> currentMissionContainer;
    engine::Ref<engine::Label> currentMissionText;
    engine::Ref<engine::Image> missionIcon, flash;
    bool isSlidIn = false;
    engine::Tween sliding, flashing;
};

}   // namespace game
