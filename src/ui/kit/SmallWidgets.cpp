#include "ui/kit/SmallWidgets.h"

#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "presentation/effects/light/Pulses.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// -- A number on a badge

void Indicator::OnFrame() {
    int count = counter ? counter() : 0;
    SceneObject& badge = object().Child(0);
    badge.SetActive(count > 0);
    if (count <= 0) return;
    text.UpdateText(*badge.GetInChildren<Label>(Inactive::Include), count);
    if (bool isCall = hasPrizes && hasPrizes(); isShownAsCall != isCall) Show(isCall);
}

void Indicator::Show(bool asCall) {
    isShownAsCall = asCall;
    SceneObject& badge = object().Child(0);
    Image& face = *badge.Get<Image>();
    ImageStyle style = face.Style();
    style.top = asCall ? Look::HIGHLIGHT : Look::GLASS;
    style.bottom = asCall ? Look::HIGHLIGHT.Times(0.85f) : Look::GLASS;
    face.SetStyle(style);
    badge.GetInChildren<Label>(Inactive::Include)->SetColor(asCall ? Look::NIGHT : Look::TEXT);
    PulseOutline& glow = *badge.Get<PulseOutline>();
    asCall ? glow.Show() : glow.Hide();
}

Indicator& AddIndicator(SceneObject& on, std::function<int()> counter, std::function<bool()> hasPrizes) {
    BuildScope building;
    // The badge's parent is always active, since it has to look whether the badge is needed again.
    SceneObject& keeper = AddRect(on, "indicator").PlaceAt(TOP_RIGHT, {-7, -8}, {0, 0}).object();
    keeper.Add<LayoutElement>().SetIgnored(true);
    Label& label = Look::AddChip(keeper, "", Look::GLASS);
    SceneObject& badge = *label.object().Parent();
    RectOf(badge).SetAnchors(CENTER).SetPivot(CENTER);
    badge.Add<SizeFitter>();
    // The badge is small and sits on the corner itself, so that among tabs the player sees to which one it belongs.
    badge.Get<PileLayout>()->SetPadding({.left = 6, .right = 6, .top = 1, .bottom = 1});
    ImageStyle style = badge.Get<Image>()->Style();
    style.border = Look::HIGHLIGHT;
    style.glowWidth = 8;
    badge.Get<Image>()->SetStyle(style);
    badge.Add<PulseOutline>();
    return keeper.Add<Indicator>([&](Indicator& indicator) {
        indicator.counter = std::move(counter);
        indicator.hasPrizes = std::move(hasPrizes);
    });
}

std::function<int()> CountNowAndThen(std::function<int()> count) {
    return [count = std::move(count), last = 0, at = -1.0]() mutable {
        double now = std::floor(clocks().RealTime() * 2);
        return std::exchange(at, now) == now ? last : last = count();
    };
}

// -- A name for the mouse

void HoverName::OnPointerEnter(PointerEvent&) {
    waiting = CallLater(*this, 0.35_s, [this] { Show(); }).InRealTime();
}

// How far below this button's top the button right above ends; 0 if there is no such button.
static float HeightOfButtonAbove(const CanvasRect& own) {
    PointerHit above = pointers().Pick(own.ToScreen(own.Area().Center() + Vector2(0, own.Height())));
    Button* button = above.isOnCanvas ? above.object->GetInParents<Button>() : nullptr;
    return button ? RectOf(button->object()).AreaOnCanvas().max.y - own.AreaOnCanvas().max.y : 0;
}

void HoverName::Show() {
    std::string name = text();
    if (sign || name.empty()) return;
    // The name stands beside a picture in a strip along the edge, below any other in the upper half of the screen, and
    // above one in the lower half, where it leaves missions readable.
    CanvasRect& own = RectOf(object());
    Rect place = own.AreaOnCanvas(), screen = own.canvas()->rect().Area();
    bool isInStrip = own.Parent() && own.Parent()->Height() > own.Height() && own.Parent()->Width() < 2 * own.Width();
    float end = place.Center().y > screen.Height() / 2 ? 0 : 1;
    CanvasRect& rect = AddRect(object(), "name").SetAnchors({0, end}).SetPivot({0, 1 - end});
    if (isInStrip) rect.SetAnchors(RIGHT).SetPivot(LEFT);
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
    rect.SetAnchoredPosition(isInStrip ? Vector2(GAP, 0)
                                       : Vector2(left - place.min.x, end == 0 ? -GAP : GAP + HeightOfButtonAbove(own)));
    // A clip around the picture would cut the name off.
    if (auto* clip = object().GetInParents<Clip>()) sign->SetParent(clip->object().Parent(), Place::Keep);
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

// -- Marks over the world

void OverlayTracker::OnAfterFrame() {
    Camera* camera = Camera::Main();
    CanvasRect& rect = RectOf(object());
    if (!camera || !target || !rect.Parent()) return;
    Vector3 away = worldOffsetRelativeToCam ? camera->object().WorldRotation() * worldOffset : worldOffset;
    Vector3 point = camera->WorldToScreen(target->WorldPosition() + away);
    // Things behind the viewer have no place on the screen.
    constexpr Vector2 OUT_OF_SIGHT{0, 9999};
    Vector2 place = point.z > 0 ? rect.Parent()->ToLocal(Vector2(point)) + offset : OUT_OF_SIGHT;
    object().SetPosition({place, 0});
}

// -- Groups that breathe

Tween Breathe(CanvasGroup& group, float from, float to, Duration duration) {
    group.SetAlpha(from);
    return FadeTo(group, to, duration).Ease(InOutSine).PingPong().InRealTime();
}

// -- Moving to another parent

void ReparentRect(CanvasRect& parent, CanvasRect& rect) {
    rect.object().SetParent(&parent.object(), Place::Drop);
    rect.object().SetRotation({1, 0, 0, 0});
    rect.Fill();
}

}   // namespace game
