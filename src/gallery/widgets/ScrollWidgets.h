#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"

// Small components for scroll views.
namespace game {

// Arrows that show where a list goes on.
class ScrollArrows final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> upArrow, downArrow;
    engine::Ref<engine::ScrollView> scroll;

    void OnFrame() override;
};

// Lets a body grow with its contents up to a height, and scroll from there on.
class ExpandBodyThenScroll final : public engine::Component {
public:
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::LayoutElement> bodyLayout;
    float maxBodyHeight = 300;

    void OnAfterFrame() override;
};

// A text that scrolls. Other components fill it.
class UIScrollTextObj : public engine::Component {
public:
    engine::Ref<engine::Label> scrollText;

    void SetText(std::string_view text) { scrollText->SetText(text); }
};
class NewsScroll final : public UIScrollTextObj {};

namespace RectTransformExtensions {

engine::Rect WorldRect(const engine::CanvasRect& rect);   // in a mirrored rectangle, min and max are exchanged
// Rectangles that only touch don't overlap. With `allowInverse`, mirrored rectangles count like others.
bool Overlaps(const engine::CanvasRect& a, const engine::CanvasRect& b, bool allowInverse = false);

}   // namespace RectTransformExtensions

}   // namespace game
