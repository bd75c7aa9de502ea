#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasRect.h"
#include "ui/kit/GameOrientation.h"

// Components that fit widgets to the screen and to the way it is held.
namespace game {

// Hears the orientation whenever its object is shown, and at each change of the screen while the object is.
class OrientationFollower : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override { ForceUpdate(); }
    void ForceUpdate();

protected:
    virtual void OnOrientationChanged(GameOrientation orientation) = 0;
};

// Keeps its rectangle clear of notches and rounded corners. A window has neither, so nearly the whole of it is used.
class SafeAreaAdjust final : public OrientationFollower {
public:
    static constexpr float MinPortraitBottomInset = 20;   // in pixels
    // These masks cover the edges that are left free.
    engine::Ref<engine::SceneObject> leftMask, rightMask, bottomMask;
    engine::Ref<engine::SceneObject> topGradient;   // shown where a high screen has something above the safe area

    void ForceSafeArea() { ForceUpdate(); }
    void OnCreate() override;
    void OnEnable() override {}   // the first layout of the screen comes later

    // In landscape the wider of the two insets at the sides counts for both, and there is no inset above or below.
    static engine::Rect GetLayoutSafeArea(const engine::Rect& safe, engine::Vector2 size, GameOrientation orientation,
                                          bool preservePortraitSideInsets = false);

private:
    void OnOrientationChanged(GameOrientation orientation) override;
};

// Turns its object on its side in portrait.
class UIOrientationChange final : public OrientationFollower {
    void OnOrientationChanged(GameOrientation orientation) override;
};

// Gives its object another size on some platforms.
class PerPlatformHeightAndWidthScaler final : public engine::Component {
public:
    uint32_t applyOnPlatforms = 0;
    std::optional<float> targetWidth, targetHeight;

    void OnCreate() override;
};

// Adapts a canvas with a fixed reference size to screens far wider than a phone's.
class ScaleCanvasOnWeb final : public engine::Component {
public:
    void OnStart() override;
};

// Gives its object one parent in a wide window, and another in a high one.
class ReparentOnOrientationChange final : public engine::Component {
public:
    engine::Ref<engine::CanvasRect> landscapeContainer, portraitContainer;

    void OnEnable() override;
    void OnDisable() override;

private:
    void Place();
};

}   // namespace game
