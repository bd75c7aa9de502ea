#include "engine/canvas/SplitView.h"

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"

namespace engine {

class SplitView::Divider final : public Component, public DragHandler {
public:
    void OnDrag(PointerEvent& event) override {
        if (event.IsPrimary()) object().Parent()->Get<SplitView>()->DragTo(event.position);
    }
};

SplitView& SplitView::AddTo(SceneObject& parent, std::string name, Side fixedSide, float width) {
    SceneObject& object = AddRect(parent, std::move(name)).object();
    SplitView& view = object.Add<SplitView>();
    view.fixedSide = fixedSide;
    view.otherPane = AddRect(object, "other pane");
    view.fixedPane = AddRect(object, "fixed pane");
    view.divider = AddRect(object, object.name + " divider");
    view.divider->object().Add<TouchArea>();
    view.divider->object().Add<Divider>();
    view.SetWidth(width);
    return view;
}

void SplitView::SetWidth(float newWidth) {
    width = newWidth;
    Arrange();
}

void SplitView::SetCollapsed(bool collapsed) {
    FixedPane().SetActive(!collapsed);
    divider->object().SetActive(!collapsed);
    Arrange();
}

void SplitView::DragTo(Vector2 screenPoint) {
    const CanvasRect& whole = RectOf(object());
    Rect area = whole.Area();
    float x = whole.ToLocal(screenPoint).x, wanted = fixedSide == Side::Left ? x - area.min.x : area.max.x - x;
    SetWidth(std::max(std::min(wanted, area.Width() - leastWidth), leastWidth));
}

void SplitView::Arrange() {
    constexpr float GRIP = 8;
    bool isLeft = fixedSide == Side::Left;
    float edge = isLeft ? 0 : 1, taken = IsCollapsed() ? 0 : width;
    fixedPane->SetAnchors({edge, 0}, {edge, 1}).SetPivot({edge, 0.5f}).SetSizeDelta({width, 0});
    otherPane->Fill(isLeft ? Margins{.left = taken} : Margins{.right = taken});
    divider->SetAnchors({edge, 0}, {edge, 1}).SetSizeDelta({GRIP, 0}).SetAnchoredPosition({isLeft ? width : -width, 0});
}

}   // namespace engine
