#include "engine/canvas/CanvasRect.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"
#include "engine/render/Screen.h"

namespace engine {

CanvasRect& RectOf(SceneObject& object) { return object.GetOrAdd<CanvasRect>(); }

CanvasRect& AddRect(SceneObject& parent, std::string name) {
    return parent.AddChild(std::move(name)).Add<CanvasRect>();
}
CanvasRect& AddRect(Component& parent, std::string name) { return AddRect(parent.object(), std::move(name)); }

// -- Anchors

CanvasRect& CanvasRect::SetAnchors(Vector2 min, Vector2 max) {
    if (anchorMin == min && anchorMax == max) return *this;
    anchorMin = min;
    anchorMax = max;
    MarkLayout();
    return *this;
}

CanvasRect& CanvasRect::SetPivot(Vector2 value) {
    if (pivot == value) return *this;
    pivot = value;
    // The drawing and the children are measured from the pivot, so both have to be made anew.
    isResized = {true, true};
    MarkLayout();
    MarkPlace();
    return *this;
}

CanvasRect& CanvasRect::SetAnchoredPosition(Vector2 position) {
    if (anchoredPosition == position) return *this;
    anchoredPosition = position;
    laidPosition = hook + anchoredPosition;
    object().SetPosition({laidPosition, object().Position().z});
    return *this;
}

CanvasRect& CanvasRect::SetSizeDelta(Vector2 delta) {
    if (sizeDelta == delta) return *this;
    sizeDelta = delta;
    MarkLayout();
    return *this;
}

CanvasRect& CanvasRect::PlaceAt(Vector2 corner, Vector2 position, Vector2 size) {
    return SetAnchors(corner).SetPivot(corner).SetAnchoredPosition(position).SetSizeDelta(size);
}

CanvasRect& CanvasRect::Fill(const Margins& margins) {
    Vector2 lower{margins.left, margins.bottom}, upper{margins.right, margins.top};
    return SetAnchors({0, 0}, {1, 1})
        .SetSizeDelta(-margins.Size())
        .SetAnchoredPosition(lower * (1.0f - pivot) - upper * pivot);
}

CanvasRect& CanvasRect::SetSize(Vector2 value) { return SetSizeDelta(sizeDelta + value - Size()); }
CanvasRect& CanvasRect::SetWidth(float width) { return SetSizeDelta({sizeDelta.x + width - Width(), sizeDelta.y}); }
CanvasRect& CanvasRect::SetHeight(float height) { return SetSizeDelta({sizeDelta.x, sizeDelta.y + height - Height()}); }

// -- Size and place

Vector2 CanvasRect::Size() const {
    if (home) {
        home->LayOut();
        return size;
    }
    // A hidden rectangle is not laid out: its size is the one that its anchors give.
    CanvasRect* above = object().Parent() ? object().Parent()->Get<CanvasRect>() : nullptr;
    const Canvas* bottom = above ? nullptr : object().Get<Canvas>();
    if (bottom && bottom->space == Canvas::Space::Screen) return bottom->FromScreen({screen().width, screen().height});
    return (above ? above->Size() : Vector2(0)) * (anchorMax - anchorMin) + sizeDelta;
}

Vector2 CanvasRect::AnchoredPosition() const {
    if (home) home->LayOut();   // a layout may decide the place
    return anchoredPosition;
}

Vector2 CanvasRect::SizeDelta() const {
    if (home) home->LayOut();
    return sizeDelta;
}

Rect CanvasRect::Area() const {
    Vector2 now = Size();
    return Rect::Of(-pivot * now, now);
}

Rect CanvasRect::AreaOnCanvas() const {
    if (!home) return Area();
    home->PlaceAll();
    return AreaIn(inherited.place);
}

Rect CanvasRect::AreaIn(const Matrix& place) const {
    Rect area = Rect::Of(-pivot * size, size);
    Vector2 center = Vector2(place * Vector4(area.Center(), 0, 1));
    Vector2 reach = glm::abs(Vector2(place[0])) * size.x + glm::abs(Vector2(place[1])) * size.y;
    return Rect::Around(center, reach);
}

Rect CanvasRect::AreaOnScreen() const {
    Rect area = Area();
    Vector2 low(std::numeric_limits<float>::max()), high(-low);
    for (Vector2 corner : {area.min, area.max, Vector2(area.min.x, area.max.y), Vector2(area.max.x, area.min.y)}) {
        Vector2 point = ToScreen(corner);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low, high};
}

Vector2 CanvasRect::ToLocal(Vector2 screenPoint) const {
    if (!home) return screenPoint;
    home->PlaceAll();
    return Vector2(glm::inverse(inherited.place) * Vector4(home->FromScreen(screenPoint), 0, 1));
}

Vector2 CanvasRect::ToScreen(Vector2 localPoint) const {
    if (!home) return localPoint;
    home->PlaceAll();
    return home->ToScreen(Vector3(inherited.place * Vector4(localPoint, 0, 1)));
}

// -- Neighbours

void CanvasRect::OnEnable() {
    SceneObject* above = object().Parent();
    CanvasRect* newParent = above ? above->Get<CanvasRect>() : nullptr;
    // Plain objects between a canvas and what stands on it become rectangles, too.
    if (!newParent && above && above->GetInParents<Canvas>(Inactive::Include)) newParent = &RectOf(*above);
    childrenChanged = partsChanged = placeChanged = true;
    isResized = {true, true};
    TakePosition();
    Join(newParent && newParent->IsActive() ? newParent : nullptr);
}

void CanvasRect::OnDisable() {
    if (parent) parent->MarkChildren();
    Children();   // the old list may name children that are gone, and lack new ones
    for (CanvasRect* child : std::exchange(children, {})) child->Join(nullptr);
    childrenChanged = true;
    parent = nullptr;
    home = nullptr;
}

void CanvasRect::OnParentChanged() {
    if (!IsActive() || (parent && &parent->object() == object().Parent())) return;
    Vector3 position = object().Position();
    if (parent) parent->MarkChildren();
    OnEnable();
    if (!std::exchange(keepsPlace, false)) return;
    Size();   // lays out the new parent first; then the object is moved back to its old place
    object().SetPosition(position);
}

void CanvasRect::OnChildrenChanged() { MarkChildren(); }

void CanvasRect::OnMoved() {
    if (!parent && home) return;   // objects on a canvas move with it
    if (parent && &parent->object() != object().Parent()) keepsPlace = true;
    TakePosition();
}

void CanvasRect::TakePosition() {
    Vector2 position(object().Position());
    if (position != laidPosition) anchoredPosition = position - hook;
    laidPosition = position;
    MarkPlace();
}

void CanvasRect::Join(CanvasRect* newParent) {
    Canvas* newHome = GetParts().canvas ? parts.canvas : newParent ? newParent->home : nullptr;
    if (std::exchange(parent, newParent) != newParent && parent) parent->MarkChildren();
    Canvas* before = std::exchange(home, newHome);
    if (before == home) return;
    if (before) before->MarkOrder();
    if (home) home->MarkOrder();
    for (CanvasRect* child : Children()) child->Join(this);
}

const std::vector<CanvasRect*>& CanvasRect::Children() const {
    if (!std::exchange(childrenChanged, false)) return children;
    children.clear();
    for (auto& child : object().Children()) {
        CanvasRect* rect = child->IsActiveInScene() ? child->Get<CanvasRect>() : nullptr;
        if (!rect || !rect->IsActive()) continue;
        children.push_back(rect);
        rect->Join(const_cast<CanvasRect*>(this));
    }
    return children;
}

const CanvasRect::Parts& CanvasRect::GetParts() const {
    if (!std::exchange(partsChanged, false)) return parts;
    parts = {};
    for (auto& component : object().Components()) {
        if (!component->IsActive()) continue;
        if (auto* part = dynamic_cast<CanvasPart*>(component.get())) part->JoinParts(parts);
    }
    return parts;
}

// -- Changes. The parents of a marked rectangle are always marked, too, so only the first change has to go up to them.

void CanvasRect::MarkParts() {
    partsChanged = true;
    if (home) home->MarkOrder();
    MarkLayout();
    MarkPlace();
}

void CanvasRect::MarkChildren() {
    childrenChanged = true;
    if (home) home->MarkOrder();
    MarkLayout();
    MarkDrawing();
}

void CanvasRect::MarkWanted() {
    isMeasured = {false, false};
    if (GetParts().fitter || (parent && parent->GetParts().layout)) MarkLayout();
}

void CanvasRect::MarkLayout() {
    auto mark = [](CanvasRect& rect) {
        bool isNews = !rect.layoutChanged || rect.isMeasured[0] || rect.isMeasured[1];
        rect.layoutChanged = true;
        rect.isMeasured = {false, false};
        return isNews;
    };
    mark(*this);
    for (CanvasRect* above = parent; above && mark(*above); above = above->parent) {
    }
}

void CanvasRect::MarkPlace() {
    placeChanged = true;
    MarkDrawing();
}

void CanvasRect::MarkDrawing() {
    drawingChanged = true;
    for (CanvasRect* above = parent; above && !above->drawingChanged; above = above->parent)
        above->drawingChanged = true;
}

// -- Layout

LayoutSize CanvasRect::Wanted(int axis) const {
    if (home) home->LayOut();   // heights depend on widths
    return Measure(axis);
}

LayoutSize CanvasRect::Measure(int axis) const {
    if (isMeasured[axis]) return wanted[axis];
    GetParts();
    LayoutSize size;
    const LayoutElement* element = parts.element;
    bool isFixed = element && element->Preferred()[axis] >= 0 && element->Min()[axis] >= 0;
    if (parts.layout && !isFixed) size = parts.layout->Measure(axis);
    if (!element || element->Preferred()[axis] < 0) {
        for (Graphic* graphic : parts.graphics) {
            float natural = axis == 0 ? graphic->NaturalSize().x : graphic->NaturalHeight(this->size.x);
            size.preferred = std::max(size.preferred, natural);
        }
    }
    if (element) {
        if (element->Min()[axis] >= 0) size.min = element->Min()[axis];
        if (element->Preferred()[axis] >= 0) size.preferred = element->Preferred()[axis];
        if (element->Flexible()[axis] >= 0) size.flexible = element->Flexible()[axis];
    }
    size.preferred = std::max(size.preferred, size.min);
    isMeasured[axis] = true;
    return wanted[axis] = size;
}

float CanvasRect::OwnSize(int axis) const {
    const SizeFitter* fitter = GetParts().fitter;
    if (fitter && fitter->Fits(axis)) return Measure(axis).preferred;
    float space = parent ? parent->size[axis] : 0;
    return space * (anchorMax[axis] - anchorMin[axis]) + sizeDelta[axis];
}

void CanvasRect::Resolve(int axis) {
    float space = parent->size[axis], stretch = anchorMax[axis] - anchorMin[axis];
    float newSize = std::exchange(isDriven[axis], false) ? space * stretch + sizeDelta[axis] : OwnSize(axis);
    sizeDelta[axis] = newSize - space * stretch;
    hook[axis] = (anchorMin[axis] + stretch * pivot[axis] - parent->pivot[axis]) * space;
    if (newSize != size[axis]) {
        size[axis] = newSize;
        isResized[axis] = true;
        if (axis == 0) isMeasured[1] = false;   // at another width, texts have other lines and another height
    }
}

void CanvasRect::LayOut(int axis) {
    if (!layoutChanged && !isResized[0] && !isResized[1]) return;
    if (GetParts().layout) parts.layout->ArrangeOrHold(axis);
    for (CanvasRect* child : Children()) child->Resolve(axis);
    for (CanvasRect* child : children) child->LayOut(axis);
    if (axis == 0) return;

    for (CanvasRect* child : children) {
        Vector2 position = child->hook + child->anchoredPosition;
        if (position == child->laidPosition) continue;
        child->laidPosition = position;
        child->object().SetPosition({child->laidPosition, child->object().Position().z});
    }
    if (isResized[0] || isResized[1]) {
        for (Graphic* graphic : parts.graphics) graphic->MarkChanged();
        if (parts.clip) MarkPlace();
        if (OnResized.HasListeners()) home->NoteResized(*this);
    }
    isResized = {false, false};
    layoutChanged = false;
}

void CanvasRect::CopyLookTo(SceneObject& copy) const {
    Vector2 now = SizeDelta();
    copy.Add<CanvasRect>([&](CanvasRect& rect) {
        rect.anchorMin = anchorMin;
        rect.anchorMax = anchorMax;
        rect.pivot = pivot;
        rect.anchoredPosition = anchoredPosition;
        rect.sizeDelta = now;
        rect.hook = hook;
        rect.laidPosition = Vector2(copy.Position());
    });
}

// -- Parts

CanvasRect& CanvasPart::rect() const {
    if (!ownRect) ownRect = &RectOf(object());
    return *ownRect;
}

void CanvasPart::MarkWanted() { rect().MarkWanted(); }
void CanvasPart::MarkLayout() { rect().MarkLayout(); }
void CanvasPart::MarkPlace() { rect().MarkPlace(); }
void CanvasPart::MarkDrawing() { rect().MarkDrawing(); }

// -- Motion

Tween MoveAnchoredTo(CanvasRect& rect, Vector2 position, Duration duration) {
    return DriveTo(
        rect, position, duration, [&rect] { return rect.AnchoredPosition(); },
        [&rect](Vector2 now) { rect.SetAnchoredPosition(now); });
}

Tween MoveAnchoredXTo(CanvasRect& rect, float x, Duration duration) {
    return DriveTo(
        rect, x, duration, [&rect] { return rect.AnchoredPosition().x; },
        [&rect](float now) { rect.SetAnchoredPosition({now, rect.AnchoredPosition().y}); });
}

Tween MoveAnchoredYTo(CanvasRect& rect, float y, Duration duration) {
    return DriveTo(
        rect, y, duration, [&rect] { return rect.AnchoredPosition().y; },
        [&rect](float now) { rect.SetAnchoredPosition({rect.AnchoredPosition().x, now}); });
}

Tween SizeDeltaTo(CanvasRect& rect, Vector2 delta, Duration duration) {
    return DriveTo(
        rect, delta, duration, [&rect] { return rect.SizeDelta(); }, [&rect](Vector2 now) { rect.SetSizeDelta(now); });
}

}   // namespace engine
