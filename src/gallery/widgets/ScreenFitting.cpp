/*
 * The orientation that UIManager reports drives most of these components: followers hear it
 * through one virtual method, and ReparentOnOrientationChange connects for itself. SafeAreaAdjust
 * turns the screen's safe area into anchors and switches masks to match. The two scalers don't
 * follow the orientation and adjust their size or canvas once, at creation or at start.
 */
#include "gallery/widgets/ScreenFitting.h"

#include "core/GameScene.h"
#include "core/Platform.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Layout.h"
#include "engine/motion/Turns.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "gallery/effects/SpareObjects.h"
#include "items/ItemLiterals.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void OrientationFollower::OnCreate() {
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation orientation) {
        // The connection is made at creation, so hidden objects are called as well and must be
        // passed over here. OnEnable() makes up for what they missed, unless a subclass overrides
        // it.
        if (IsActive()) OnOrientationChanged(orientation);
    });
}

void OrientationFollower::ForceUpdate() { OnOrientationChanged(UIManager::Orientation()); }

Rect SafeAreaAdjust::GetLayoutSafeArea(const Rect& safe, Vector2 size, GameOrientation orientation,
                                       bool preservePortraitSideInsets) {
    // Clamping to the screen first, and the far corner to the near one, keeps the area from
    // turning inside out.
    Vector2 from = glm::clamp(safe.min, Vector2(0), size), to = glm::clamp(safe.max, from, size);
    if (orientation != GameOrientation::Portrait) {
        // On a screen 2000 wide with insets of 80 and 40, both sides get 80, which leaves 80 to
        // 1920. The limit of half the width keeps the left edge from passing the right one.
        float side = std::min(std::max(from.x, size.x - to.x), size.x / 2);
        return {{side, 0}, {size.x - side, size.y}};
    }
    // A bottom inset of 0 becomes 20 and one of 34 stays, but the edge never rises above the top
    // of the area.
    from.y = std::min(to.y, std::max(from.y, MinPortraitBottomInset));
    return preservePortraitSideInsets ? Rect{from, to} : Rect{{0, from.y}, {size.x, to.y}};
}

static std::string InsetsOf(const Rect& area, Vector2 size) {
    return fmt::format("(left:{}, bottom:{}, right:{}, top:{})", area.min.x, area.min.y, size.x - area.max.x,
                       size.y - area.max.y);
}

void SafeAreaAdjust::OnCreate() {
    // All masks start hidden, since the first orientation may arrive much later than the creation.
    for (auto& mask : {leftMask, rightMask, bottomMask}) {
        if (mask) mask->SetActive(false);
    }
    OrientationFollower::OnCreate();
}

void SafeAreaAdjust::OnOrientationChanged(GameOrientation orientation) {
    Vector2 size(screen().width, screen().height);
    const Rect& safe = screen().safeArea;
    // A screen without a size would lead to a division by zero below; the anchors stay as they are
    // until a usable one is reported.
    if (size.x < 1 || size.y < 1 || safe.IsEmpty()) return;
    LogInfo(
        "SafeAreaAdjust before orientation rules: orientation={}, screen=({}x{}), safeArea=(x:{}, y:{}, w:{}, "
        "h:{}), insets={}, deviceModel=PC",
        engine::NameOf(orientation), size.x, size.y, safe.min.x, safe.min.y, safe.Size().x, safe.Size().y,
        InsetsOf(safe, size));
    Rect area = GetLayoutSafeArea(safe, size, orientation);
    // As shares of the screen, the anchors hold whatever the scale of the canvas.
    Vector2 from = area.min / size, to = area.max / size;
    LogInfo(
        "SafeAreaAdjust applied anchors: orientation={}, anchorMin=({:.2f}, {:.2f}), anchorMax=({:.2f}, {:.2f}), "
        "appliedInsets={}",
        engine::NameOf(orientation), from.x, from.y, to.x, to.y, InsetsOf(area, size));
    RectOf(object()).Fill().SetAnchors(from, to);
    bool isPortrait = orientation == GameOrientation::Portrait;
    for (auto& mask : {leftMask, rightMask}) {
        if (mask) mask->SetActive(!isPortrait);
    }
    // A beginner of the main simulation has nothing yet at the bottom of a high screen.
    bool hasBegun = !GameScene::IsMainSim() || "achievement_first_money"_item->OwnsAnyAmountOf();
    // Landscape always hides this mask. For a beginner in portrait it is left as it was, not
    // switched off.
    if (bottomMask && (!isPortrait || hasBegun)) bottomMask->SetActive(isPortrait);
    if (topGradient) topGradient->SetActive(isPortrait && area.max.y < size.y);
}

void UIOrientationChange::OnOrientationChanged(GameOrientation orientation) {
    object().SetRotation(Euler({0, 0, orientation == GameOrientation::Landscape ? 0 : -90}));
}

void PerPlatformHeightAndWidthScaler::OnCreate() {
    if (!Tarn::Util::Platform::PlatformUtil::IsAnyCurrentPlatform(applyOnPlatforms)) return;
    CanvasRect& rect = RectOf(object());
    // A side without a target keeps its present size.
    rect.SetSizeDelta({targetWidth.value_or(rect.SizeDelta().x), targetHeight.value_or(rect.SizeDelta().y)});
}

void ScaleCanvasOnWeb::OnStart() {
    constexpr float WIDE = 1.9f, MOSTLY_BY_WIDTH = 0.22f;
    Canvas* canvas = Get<Canvas>();
    if (!canvas) return LogError("ScaleCanvasOnWeb: no canvas found!");
    // A screen of 1920 x 1080 has a ratio of about 1.78 and is left alone; 2000 x 1000 has 2 and
    // is adapted.
    if (float(screen().width) >= WIDE * float(screen().height))
        canvas->SetReference(canvas->ReferenceResolution(), MOSTLY_BY_WIDTH);
}

void ReparentOnOrientationChange::OnEnable() {
    // Connected only while enabled, so Place() needs no check for a hidden object.
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { Place(); });
}

void ReparentOnOrientationChange::OnDisable() { UIManager::OnOrientationChanged.Disconnect(this); }

void ReparentOnOrientationChange::Place() {
    // Every orientation but landscape counts as portrait. Without a container for it, the object
    // keeps its parent.
    auto& container = UIManager::Orientation() == GameOrientation::Landscape ? landscapeContainer : portraitContainer;
    if (container) Utility::ReparentRect(*container, RectOf(object()));
}

}   // namespace game
