#include "engine/canvas/DropDown.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"

namespace engine {

void DropDown::SetOptions(std::vector<std::string> newOptions) {
    options = std::move(newOptions);
    SetValueSilently(value);
}

void DropDown::SetValueSilently(int newValue) {
    value = options.empty() ? -1 : std::clamp(newValue, 0, int(options.size()) - 1);
    if (caption) caption->SetText(value < 0 ? std::string() : options[size_t(value)]);
}

void DropDown::SetValue(int newValue) {
    int before = value;
    SetValueSilently(newValue);
    if (value != before) OnChanged.Raise(value);
}

void DropDown::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && IsInteractable()) IsOpen() ? Close() : Open();
}

void DropDown::Open() {
    CanvasRect& own = RectOf(object());
    if (IsOpen() || !own.canvas() || !makeList || !makeRow) return;
    SceneObject* bottom = &own.object();
    while (bottom->Parent() && bottom->Parent()->Get<CanvasRect>()) bottom = bottom->Parent();

    SceneObject& above = AddRect(*bottom, object().name + " list").object();
    layer = above;
    above.Add<Canvas>([&](Canvas& canvas) { canvas.SetOrder(own.canvas()->Order() + 1); });
    above.Add<TouchArea>();
    above.Add<Button>().OnClick.Connect(this, [this] { Close(); });
    SceneObject& list = makeList(above);
    for (int i = 0; i < int(options.size()); ++i) {
        SceneObject& row = makeRow(list, options[size_t(i)], i == value);
        row.GetOrAdd<Button>().OnClick.Connect(this, [this, i] {
            Close();
            SetValue(i);
        });
    }
    PlaceList(RectOf(list));
}

void DropDown::PlaceList(CanvasRect& list) {
    CanvasRect& own = RectOf(object());
    Rect area = own.AreaOnCanvas();
    float height = list.Height(), gap = 4;
    bool isBelow = area.min.y - gap - height >= 0 || area.min.y > list.Parent()->Height() - area.max.y;
    Vector2 corner{area.min.x, isBelow ? area.min.y - gap : area.max.y + gap};
    list.SetAnchors(BOTTOM_LEFT).SetPivot(isBelow ? TOP_LEFT : BOTTOM_LEFT).SetAnchoredPosition(corner);
    list.SetWidth(std::max(area.Width(), list.PreferredWidth()));
}

void DropDown::Close() {
    if (!layer) return;
    layer->SetActive(false);   // what lies below can be pressed at once
    layer->Destroy();
    layer = nullptr;
}

void DropDown::OnDisable() {
    Control::OnDisable();
    Close();
}

}   // namespace engine
