#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIToggleButton;

// A column of buttons that take the camera to eight scales, and one step in or out. It shows while no body is in focus.
class Beyond_Zoom_Tiers final : public engine::Component {
public:
    struct BeyondZoomTier {
        const char *key, *icon;   // the term of the button's name, and its picture
        double zoomLevel;
        int reqRank;
    };

    inline static engine::Ref<Beyond_Zoom_Tiers> instance;

    void GotoZoomTier(int zt);
    void ZoomIn() { GotoZoomTier(std::max(currentIndex - 1, 0)); }
    void ZoomOut();
    static int MaxAllowedZoomTier();
    static bool IsZoomActive();   // the camera looks at no body

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    static std::span<const BeyondZoomTier> Tiers();   // the nearest first
    int CurrentIndex() const { return currentIndex; }

private:
    static bool CheckActive();
    void UpdateVisibleButtonTiers();
    void Arrange();
    void UpdateIconColor();

    engine::Ref<engine::SceneObject> buttonWidget;
    std::vector<engine::Ref<UIToggleButton>> buttons;
    int currentIndex = 0, highlighted = -1, laidOutForRank = -1;
};

}   // namespace game
