#include "ui/kit/SmallWidgets.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScreenFitting.h"

using namespace engine;

namespace game {

// -- A number on a badge

void Indicator::OnFixedStep() {
    int count = counter ? counter() : 0;
    SceneObject& badge = object().Child(0);
    badge.SetActive(count > 0);
    if (count > 0) text.UpdateText(*badge.GetInChildren<Label>(Inactive::Include), count);
}

Indicator& AddIndicator(SceneObject& on, std::function<int()> counter) {
    BuildScope building;
    // The keeper stays; what it shows comes and goes.
    SceneObject& keeper = AddRect(on, "indicator").PlaceAt(TOP_RIGHT, {-7, -8}, {0, 0}).object();
    keeper.Add<LayoutElement>().SetIgnored(true);
    Label& label = Look::AddChip(keeper, "", Look::DANGER);
    RectOf(*label.object().Parent()).SetAnchors(CENTER).SetPivot(CENTER);
    label.object().Parent()->Add<SizeFitter>();
    // Small and on the corner itself, so that among tabs it is clear whose it is.
    label.object().Parent()->Get<PileLayout>()->SetPadding({.left = 6, .right = 6, .top = 1, .bottom = 1});
    return keeper.Add<Indicator>([&](Indicator& indicator) { indicator.counter = std::move(counter); });
}

// -- A name for the mouse

void HoverName::OnPointerEnter(PointerEvent&) {
    waiting = CallLater(*this, 0.35_s, [this] { Show(); }).InRealTime();
}

void HoverName::Show() {
    std::string name = text();
    if (sign || name.empty()) return;
    // Below what stands high on the screen, above the rest, and over everything that is there.
    CanvasRect& own = RectOf(object());
    Rect place = own.AreaOnCanvas(), screen = own.canvas()->rect().Area();
    float end = place.Center().y > screen.Height() / 2 ? 0 : 1;
    CanvasRect& rect = AddRect(object(), "name").SetAnchors({0, end}).SetPivot({0, 1 - end});
    sign = rect.object();
    sign->Add<Canvas>([&](Canvas& canvas) { canvas.SetOrder(own.canvas()->Order() + 1); });
    sign->Add<LayoutElement>().SetIgnored(true);
    sign->Add<PileLayout>();
    sign->Add<SizeFitter>();
    CanvasGroup& group = sign->Add<CanvasGroup>();
    group.SetBlocksPointer(false);
    group.SetAlpha(0);
    Look::AddChip(*sign, name, Look::GLASS);

    constexpr float GAP = 10;
    float left = std::max(std::min(place.min.x, screen.Width() - GAP - rect.Width()), GAP);
    rect.SetAnchoredPosition({left - place.min.x, end == 0 ? -GAP : GAP});
    FadeTo(group, 1, 0.15_s).InRealTime();
}

void HoverName::Hide() {
    waiting.Cancel();
    if (sign) sign->Destroy();
    sign = nullptr;
}

void AddHoverName(SceneObject& part, std::function<std::string()> text) {
    part.Add<HoverName>([&](HoverName& name) { name.text = std::move(text); });
}

void AddHoverName(SceneObject& part, const std::string& term) {
    AddHoverName(part, [term] { return term; });
}

// -- Over the world

void OverlayTracker::OnAfterFrame() {
    Camera* camera = Camera::Main();
    CanvasRect& rect = RectOf(object());
    if (!camera || !target || !rect.Parent()) return;
    Vector3 point = camera->WorldToScreen(target->WorldPosition() + worldOffset);
    // What is behind the viewer has no place on the screen.
    constexpr Vector2 OUT_OF_SIGHT{0, 9999};
    Vector2 place = point.z > 0 ? rect.Parent()->ToLocal(Vector2(point)) + offset : OUT_OF_SIGHT;
    object().SetPosition({place, 0});
}

// -- Breathing

Tween Breathe(CanvasGroup& group, float from, float to, Duration duration) {
    group.SetAlpha(from);
    return FadeTo(group, to, duration).Ease(InOutSine).PingPong().InRealTime();
}

// -- Two places

void ReparentOnOrientationChange::OnEnable() {
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation) { Place(); });
}

void ReparentOnOrientationChange::OnDisable() { UIManager::OnOrientationChanged.Disconnect(this); }

void ReparentOnOrientationChange::Place() {
    auto& container = UIManager::Orientation() == GameOrientation::Landscape ? landscapeContainer : portraitContainer;
    if (container && object().Parent() != &container->object()) ReparentRect(*container, RectOf(object()));
}

}   // namespace game
