/*
 * Scrolls lists, pages and a panel that slides in from the side, and sets how far the mouse wheel
 * moves them. A list may hand a drag it has no use for to its parents; the pager moves the panel
 * instead of its pages once these end on the panel's side. BeginGesture, the steps summed in
 * OnDrag, and EndGesture make up one drag, which ends in Snap. The pager keeps its current page in
 * idx, and resizing puts the contents back to it. The wheel's rate is shared and cached, and a
 * change goes to its listeners.
 */
#include "ui/kit/ScrollViews.h"

#include "core/PlayerPrefsUtil.h"
#include "presentation/audio/AudioController.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/kit/Look.h"
#include "ui/kit/TabStrip.h"

using namespace engine;

namespace Quill::UI {

void QuillUIScrollRect::SetElasticOverrideSetting(bool bSetEnable, float setThreshold, bool bSetEnableInertiaClamp) {
    elasticThreshold = bSetEnable ? std::optional(setThreshold) : std::nullopt;
    clampsInertia = bSetEnableInertiaClamp;
}

// With 500 units of rows in a view of 300 and a threshold of 20, y stays between -20 and 220.
// Velocity can be dropped at the limit, or inertia would go on pushing against it.
void QuillUIScrollRect::SetContentPosition(Vector2 position) {
    if (elasticThreshold) {
        // A list moves up to show more, a row moves to the left.
        Vector2 hidden = glm::max(ContentBounds().Size() - CalcViewBoundsSize(), Vector2(0)), asked = position;
        if (horizontal) position.x = std::clamp(position.x, -hidden.x - *elasticThreshold, *elasticThreshold);
        if (vertical) position.y = std::clamp(position.y, -*elasticThreshold, hidden.y + *elasticThreshold);
        if (clampsInertia && position != asked) KillVelocity();
    }
    ScrollView::SetContentPosition(position);
}

// Velocity goes first, or a glide that is still running would carry the list away from the offset.
// Contents lower than the view stay at 0.
void QuillUIScrollRect::SetOffset(float offset) {
    KillVelocity();
    SetContentPosition({0, std::clamp(offset, 0.0f, std::max(Content().Height() - View().Height(), 0.0f))});
}

// Sums positions up to the content, so the part must lie below it in the tree, and scaling isn't
// counted. A part at y -120 whose top is 15 above that gives 105 under an edge at 0.
float QuillUIScrollRect::OffsetOf(const CanvasRect& part) const {
    float top = part.Area().max.y;
    for (const SceneObject* on = &part.object(); on && on != &Content().object(); on = on->Parent())
        top += on->Position().y;
    return Content().Area().max.y - top;
}

}   // namespace Quill::UI

namespace game {

static Vector2 WayOf(const PointerEvent& event) { return event.position - event.pressPosition; }

// -- Lists

void ScrollRectEx::OnBeginDrag(PointerEvent& event) {
    Vector2 way = glm::abs(WayOf(event));
    if (specialDragParentCase && way.x > way.y && CanNotDragFurther(event) && PassDragOn(event, object())) return;
    ScrollView::OnBeginDrag(event);
}

bool ScrollRectDashboard::IsDraggingAtEnd(const PointerEvent& event) const {
    if (!object().GetInParents<SlideDragHandle>()) return false;   // only the portrait panel has a drag handle
    float place = NormalizedPosition().y, way = WayOf(event).y;
    // 1 is the top and 0 the bottom: pulling down at the top or up at the bottom counts, and a
    // list that fits its view counts either way.
    return !CanScroll(1) || (place > 0.999f && way < 0) || (place < 0.001f && way > 0);
}

void ScrollRectDashboard::OnBeginDrag(PointerEvent& event) {
    if (!IsDraggingAtEnd(event) || !PassDragOn(event, object())) ScrollRectEx::OnBeginDrag(event);
}

void ChildVScrollRect::OnBeginDrag(PointerEvent& event) {
    ScrollRectDashboard::OnBeginDrag(event);
    // OnDrag leaves the tabs alone in a list that can't scroll, so they are brought back here.
    // Both methods need a pager among the parents.
    if (!CanScroll(1)) object().GetInParents<ParentHScrollRect>()->UnhideTabs();
}

void ChildVScrollRect::OnDrag(PointerEvent& event) {
    if (CanScroll(1)) object().GetInParents<ParentHScrollRect>()->OnVScroll(event.delta.y);
    ScrollView::OnDrag(event);
}

// -- A panel from the side

void SliderRect::OnCreate() {
    SetAway(distance);
    OnFrame();
}

void SliderRect::SlideIn() {
    if (isLeaving) return;
    AudioController::getSingleton().PlaySfx("pause"_sound);
    sliding = MoveAnchoredXTo(*panel, 0, loadDuration).Ease(loadEase).InRealTime();
    CallLater(*this, 0.5_s, [this] { buttonsReadyForPlayerTouch = true; }).InRealTime();
}

void SliderRect::SlideOut() {
    // Only the first call goes on: a second would raise the event and destroy the object again.
    // SlideIn does nothing from here on.
    if (std::exchange(isLeaving, true)) return;
    AudioController::getSingleton().PlaySfx("unpause"_sound);
    sliding = MoveAnchoredXTo(*panel, distance * Side(), unloadDuration).Ease(unloadEase).InRealTime();
    // This timer doesn't follow unloadDuration: a slide longer than 0.6 seconds would be cut off.
    CallLater(*this, 0.6_s, [this] { object().Destroy(); }).InRealTime();
    OnSlideOut.Raise();
}

void SliderRect::OnFrame() {
    if (bg) bg->SetColor(dark.Faded(1 - std::clamp(Away() / distance, 0.0f, 1.0f)));
}

// -- The wheel

static constexpr std::string_view kScrollRateId = "pref_scrollrate";
static Lasting<std::optional<float>> scrollRate;

// Reads the stored rate once and keeps it. A rate that is zero, negative or not finite is logged
// and replaced by the default in the cache, while the stored one stays as it is.
float ScrollPreferencesSystem::CurrentScrollRate() {
    if (!*scrollRate) {
        float stored = PlayerPrefsUtil::GetFloat(kScrollRateId, DefaultScrollRate);
        bool isSound = stored > 0 && std::isfinite(stored);
        if (!isSound) LogError("loaded scrollRate <= 0: {}", stored);
        *scrollRate = isSound ? stored : DefaultScrollRate;
    }
    return **scrollRate;
}

void ScrollPreferencesSystem::SetCurrentScrollRate(float rate) {
    if (rate == CurrentScrollRate()) return;
    *scrollRate = rate;
    PlayerPrefsUtil::SetFloat(kScrollRateId, rate);
    Listeners.Raise(rate);
}

ScrollSensitivity::HorizontalScrollFixMode ScrollSensitivity::CurrentHorizontalScrollFixMode() const {
    return autoApplyDefaultScrollFixes || optIn_HorizontalScrollFix ? horizontalScrollFixMode
                                                                    : HorizontalScrollFixMode::Disabled;
}

float ScrollSensitivity::Sensitivity() const {
    if (CurrentHorizontalScrollFixMode() == HorizontalScrollFixMode::ZeroScrollSpeed && Get<ParentHScrollRect>())
        return 0;
    return customScrollRate * ScrollPreferencesSystem::CurrentScrollRate() * 10;
}

void ScrollSensitivity::OnStart() {
    if (!Get<ScrollView>()) {
        LogError("ScrollSensitivity on \"{}\" is useless without a scroll view. Can it be removed?", object().name);
        return SetEnabled(false);
    }
    // The pager gets a copy of the mode at the start; a later change here doesn't reach its
    // OnScroll.
    if (auto* pager = Get<ParentHScrollRect>()) pager->horizontalScrollFixMode = CurrentHorizontalScrollFixMode();
    ScrollPreferencesSystem::Listeners.Connect(this, [this](float) { SyncScrollRate(); });
    SyncScrollRate();
}

void ScrollSensitivity::SyncScrollRate() {
    constexpr float UNITS_A_NOTCH = 6;   // how far a notch scrolls at a sensitivity of 1
    // A custom rate of 1 and a player's rate of 0.5 give a sensitivity of 5, so 30 units a notch.
    Get<ScrollView>()->wheelStep = Sensitivity() * UNITS_A_NOTCH;
}

// -- The pager

ParentHScrollRect& AddPager(SceneObject& parent, std::string name, bool hasTabs) {
    BuildScope building;
    SceneObject& frame = AddRect(parent, std::move(name)).object();
    TabStrip* strip = hasTabs ? &AddTabStrip(frame) : nullptr;
    // The bars of the pages' lists stand in the margin on the right.
    SceneObject& view = AddRect(frame, "view").Fill({.right = -16, .top = strip ? TabStrip::ROOM : 0}).object();
    view.Add<TouchArea>();
    view.Add<Clip>();
    CanvasRect& content = AddRect(view, "pages").SetPivot(TOP_LEFT);
    view.Add<ScrollSensitivity>([](ScrollSensitivity& wheel) {
        wheel.horizontalScrollFixMode = ScrollSensitivity::HorizontalScrollFixMode::ZeroScrollSpeed;
    });
    return view.Add<ParentHScrollRect>([&](ParentHScrollRect& pager) {
        pager.horizontal = true;
        pager.vertical = pager.inertia = false;
        pager.strip = strip;
        pager.SetContent(content);
    });
}

SceneObject& ParentHScrollRect::AddPage(const std::string& tabID, const std::string& term, const Sprite* icon) {
    // PageCount is read before the list is added, so it is the new page's index: the third page
    // gets 2. Tabs and pages must keep the same order, as EndGesture looks up tabs by page.
    if (strip) strip->AddTab(tabID, term, icon, [this, page = PageCount()] { SnapToIdx(page); });
    SceneObject& rows = Look::AddList(Content().object(), tabID + " page");
    EnforceDimensions();
    return rows;
}

void ParentHScrollRect::EnforceDimensions() {
    float count = float(std::max(PageCount(), 1)), place = 0;
    Content().SetAnchors(BOTTOM_LEFT, {count, 1}).SetSizeDelta({0, 0});
    for (const auto& page : Content().object().Children()) {
        RectOf(*page).Fill({.right = 16}).SetAnchors({place / count, 0}, {(place + 1) / count, 1});
        ++place;
    }
    if (IsActive()) SetContentPosition({-float(idx) * View().Width(), 0});
}

void ParentHScrollRect::OnCreate() {
    View().OnResized.Connect(this, [this] {
        // A running snap began from a place measured at the old width, so it is dropped for a jump
        // to its page, which idx holds already.
        snapping.Cancel();
        SetContentPosition({-float(idx) * View().Width(), 0});
    });
}

// Measured in pages, with fractions on the way: contents at -600 in a view 400 wide are at 1.5.
float ParentHScrollRect::Place() const {
    float width = std::trunc(View().Width());
    return width > 0 ? -Content().AnchoredPosition().x / width : 0;
}

int ParentHScrollRect::GetIdx() const { return int(Place() + 0.5f); }

int ParentHScrollRect::GetIdx(SliderRect::Direction direction) const {
    // Right is where the hand goes, towards lower pages. At a threshold of 0.2, coming from page
    // 2, place 1.9 gives ceil(1.1) = 2 and place 1.7 gives ceil(0.9) = 1.
    float rest = 1 - snapThreshold;
    return int(direction == SliderRect::Direction::Right ? std::ceil(Place() - rest) : std::floor(Place() + rest));
}

void ParentHScrollRect::Snap(int page, Duration duration, Easing ease) {
    StopMovement();
    idx = std::clamp(page, 0, std::max(PageCount() - 1, 0));
    OnSnap.Raise(idx);
    snapping = Drive(*this, duration, [this, from = Content().AnchoredPosition().x](float t) {
        SetContentPosition({std::lerp(from, -float(idx) * View().Width(), t), 0});
    });
    snapping.Ease(ease).InRealTime();
    if (duration == Duration()) snapping.Finish();
}

void ParentHScrollRect::SnapToIdx(int newIdx) {
    if (SlideDragHandle::isDragging || PageCount() == 0) return;
    UnhideTabs();
    Snap(newIdx, 0.3_s, OutQuad);
}

void ParentHScrollRect::ScrollToTabByID(std::string_view id) { SnapToIdx(strip ? strip->IndexOf(id) : 0); }

void ParentHScrollRect::SetIdxImmediate(int newIdx) {
    UnhideTabs();
    Snap(newIdx, {}, Linear);
}

void ParentHScrollRect::OnFrame() {
    stepBefore = std::exchange(step, 0);
    // A wheel gives no sign that its gesture is over, so a tenth of a second without a notch ends
    // it.
    if (scrollTimer > 0 && (scrollTimer -= clocks().RealDeltaTime()) <= 0)
        EndGesture(wheelLast - wheelStart, wheelLast - wheelStart, 0);
    if (strip) strip->ShowPlace(Place());
}

// -- The pager under the player's hand

bool ParentHScrollRect::CanNotDragFurther(const PointerEvent& event) const {
    return WayOf(event).x < 0 && idx + 1 >= PageCount();
}

void ParentHScrollRect::BeginGesture() {
    snapping.Cancel();
    // Counts from the page nearest to the view, which may differ from the target of the snap just
    // cancelled.
    idx = GetIdx();
    step = stepBefore = 0;
    UnhideTabs();
}

void ParentHScrollRect::OnBeginDrag(PointerEvent& event) {
    ScrollRectEx::OnBeginDrag(event);
    if (Has(event)) BeginGesture();
}

void ParentHScrollRect::OnDrag(PointerEvent& event) {
    // Drops a wheel gesture that is still open, whose snap would pull against the hand.
    scrollTimer = 0;
    step += event.delta.x;
    // The step stays in pointer units for the swipe, while the panel needs canvas units: 30 at a
    // scale of 2 are 15.
    if (!MoveSlider(event.delta.x / View().canvas()->ScaleFactor())) ScrollView::OnDrag(event);
}

// How far the drag went in its last frame or in the one before, whichever is more: the player may have let go early in
// the last.
float ParentHScrollRect::LastStep() const { return std::abs(step) > std::abs(stepBefore) ? step : stepBefore; }

void ParentHScrollRect::OnEndDrag(PointerEvent& event) {
    ScrollView::OnEndDrag(event);
    EndGesture(LastStep(), WayOf(event).x, swipeThreshold);
}

void ParentHScrollRect::OnScroll(PointerEvent& event) {
    bool isFixed = horizontalScrollFixMode == ScrollSensitivity::HorizontalScrollFixMode::FixScrolling_Experimental;
    if (isFixed && event.wheel == Vector2(0)) {
        LogError("HScroll: delta was zero!");
    } else if (isFixed) {
        wheelLast = Content().AnchoredPosition().x;
        if (scrollTimer <= 0) {
            wheelStart = wheelLast;
            BeginGesture();
        }
        scrollTimer = 0.1;
    }
    ScrollView::OnScroll(event);
}

void ParentHScrollRect::EndGesture(float lastStep, float whole, float swipe) {
    scrollTimer = 0;
    if (PageCount() == 0) return LogWarning("No child scrolls, aborting");
    int swiped = lastStep > swipe ? 1 : lastStep < -swipe ? -1 : 0;
    // A swipe to the right goes back: from page 2, a last step of 15 over a threshold of 10 leads
    // to page 1. Without a swipe, the distance dragged decides.
    int page = idx - swiped;
    if (swiped == 0) page = GetIdx(whole >= 0 ? SliderRect::Direction::Right : SliderRect::Direction::Left);
    // A drag that went on to move the panel ends on the page in view, not on the one where it began.
    if (hSliderRect && ReleaseSlider(float(swiped) * hSliderRect->Side())) page = GetIdx();
    page = std::clamp(page, 0, PageCount() - 1);
    // The player hasn't met a page whose tab is hidden.
    while (strip && page > 0 && !strip->tabs[size_t(page)]->object().IsActive()) --page;
    Snap(page, 0.2_s, OutExpo);
}

// Lets the panel follow the hand once the pages have no further to go on its side.
bool ParentHScrollRect::MoveSlider(float step) {
    if (!hSliderRect) return false;
    float beyond = hSliderRect->Side() > 0 ? -Place() : Place() - float(PageCount() - 1);
    float outwards = step * hSliderRect->Side();
    // At side 1 the first page is the end: on page 1 in a view of 400, the product is -400 and the
    // pages move. At the end the panel moves outwards, and inwards until it is back.
    if (beyond * View().Width() < -1 || (outwards < 0 && hSliderRect->Away() <= 0)) return false;
    hSliderRect->SetAway(std::clamp(hSliderRect->Away() + outwards, 0.0f, View().Width()));
    return true;
}

// Lets the panel slide in or out after a drag. False if the drag hasn't moved the panel.
bool ParentHScrollRect::ReleaseSlider(float swipeOut) {
    if (hSliderRect->Away() <= 1) return false;
    // A swipe decides by its direction; without one, in a view of 400, a panel 210 away leaves and
    // one 190 away returns.
    if (swipeOut > 0 || (swipeOut == 0 && hSliderRect->Away() > View().Width() / 2)) {
        hSliderRect->SlideOut();
    } else {
        hSliderRect->SlideIn();
    }
    return true;
}

// -- The pager's tabs

void ParentHScrollRect::OnVScroll(float delta) {
    if (!strip || disableAutohideTabs) return;
    auto& group = strip->object().GetOrAdd<CanvasGroup>();
    // At a speed of 0.01, a drag of 10 upwards takes 0.1 off the alpha, and one downwards gives it
    // back. Below 0.2 the tabs take no presses.
    group.SetAlpha(group.Alpha() - autohideTabSpeed * delta);
    group.SetInteractable(group.Alpha() >= 0.2f);
}

void ParentHScrollRect::UnhideTabs() {
    if (!strip || unhiding.IsRunning()) return;
    auto& group = strip->object().GetOrAdd<CanvasGroup>();
    // The tabs can be pressed from the start of the fade, not from its end.
    group.SetInteractable(true);
    if (group.Alpha() < 1) unhiding = FadeTo(group, 1, 0.25_s).InRealTime();
}

}   // namespace game
