#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/ScrollView.h"

// The game's scroll views. A drag belongs to one view from its start to its end: a list leaves a sideways drag to its
// pager, and a drag past the list's end to the HUD's panel. Look::AddList makes the lists.
namespace Quill::UI {

// A scroll view that callers can keep from being pulled far over its ends.
class QuillUIScrollRect : public engine::ScrollView {
public:
    engine::Vector2 CalcViewBoundsSize() const { return View().Size(); }
    void KillVelocity() { StopMovement(); }

    // How far a list is scrolled down from its top. SetOffset doesn't put the list beyond its ends.
    float Offset() const { return Content().AnchoredPosition().y; }
    void SetOffset(float offset);
    // The offset at which the part's top is at the top of the view.
    float OffsetOf(const engine::CanvasRect& part) const;

    // --- For tests and tools

    void SetElasticOverrideSetting(bool bSetEnable, float setThreshold, bool bSetEnableInertiaClamp);

protected:
    void SetContentPosition(engine::Vector2 position) override;

private:
    std::optional<float> elasticThreshold;
    bool clampsInertia = false;
};

}   // namespace Quill::UI

namespace game {

class TabStrip;
class SimpleTab;

// Passes drags for which this view has no use on to the view that it stands on.
class ScrollRectEx : public Quill::UI::QuillUIScrollRect {
public:
    bool specialDragParentCase = false;   // also passes on sideways drags that this view can't follow any further

    void OnBeginDrag(engine::PointerEvent& event) override;

protected:
    virtual bool CanNotDragFurther(const engine::PointerEvent&) const { return false; }
    // Whether this view has kept the drag.
    bool Has(const engine::PointerEvent& event) const { return event.dragged == &object(); }
};

// A list of the dashboard. In portrait, a drag past one of its ends moves the HUD's panel.
class ScrollRectDashboard : public ScrollRectEx {
public:
    bool IsDraggingAtEnd(const engine::PointerEvent& event) const;

    void OnBeginDrag(engine::PointerEvent& event) override;

    // --- For tests and tools

    void ForceToTopOfRect() { SetOffset(0); }
};

// A list that is a page of a pager. The tabs fade while it is dragged upwards.
class ChildVScrollRect final : public ScrollRectDashboard {
public:
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
};

// A panel that comes in from one side, over a backdrop that darkens with it.
class SliderRect final : public engine::Component {
public:
    enum class Direction { Left, Right };   // the direction in which the panel moves when it comes

    Direction slideInDir = Direction::Left;
    float distance = 450;   // how far from its place the panel is while it is away
    engine::Duration loadDuration = engine::Duration::Seconds(0.3), unloadDuration = loadDuration;
    engine::Easing loadEase = engine::InOutExpo, unloadEase = engine::OutExpo;
    engine::Ref<engine::CanvasRect> panel;
    engine::Ref<engine::Image> bg;
    engine::Color dark{0, 0, 0, 0.9f};
    bool buttonsReadyForPlayerTouch = false;
    engine::Event<> OnSlideOut;

    void SlideIn();
    void SlideOut();   // the panel's object is destroyed soon after

    // The side on which the panel rests, along x.
    float Side() const { return slideInDir == Direction::Left ? 1 : -1; }
    float Away() const { return panel->AnchoredPosition().x * Side(); }
    void SetAway(float away) { panel->SetAnchoredPosition({away * Side(), panel->AnchoredPosition().y}); }

    void OnCreate() override;
    void OnFrame() override;

private:
    engine::Tween sliding;
    bool isLeaving = false;
};

// How fast the wheel scrolls all lists, as a preference of this machine.
class ScrollPreferencesSystem {
public:
    static constexpr float DefaultScrollRate = 1;
    inline static engine::Event<float> Listeners;

    static float CurrentScrollRate();
    static void SetCurrentScrollRate(float rate);
};

// Makes the scroll view beside it follow the player's scroll rate.
class ScrollSensitivity final : public engine::Component {
public:
    // The effect of the wheel on a pager: it scrolls freely, not at all, or from page to page.
    enum class HorizontalScrollFixMode { Disabled, ZeroScrollSpeed, FixScrolling_Experimental };

    float customScrollRate = 1;
    // If both are false, the mode below has no effect.
    bool autoApplyDefaultScrollFixes = true, optIn_HorizontalScrollFix = false;
    HorizontalScrollFixMode horizontalScrollFixMode = HorizontalScrollFixMode::Disabled;

    HorizontalScrollFixMode CurrentHorizontalScrollFixMode() const;
    float Sensitivity() const;   // 10 at the default rate

    void OnStart() override;

private:
    void SyncScrollRate();
};

// Pages side by side, each as wide as the view, named by a strip of tabs.
class ParentHScrollRect final : public ScrollRectEx {
public:
    engine::Ref<TabStrip> strip;           // null for pages without tabs
    engine::Ref<SliderRect> hSliderRect;   // holds the pager; a drag past the outermost page pushes it away
    bool disableAutohideTabs = false;
    float snapThreshold = 0.25f;   // the part of a page that a slow drag must cover
    float swipeThreshold = 3;      // how far a swipe goes at least in its last frame
    float autohideTabSpeed = 0.01f;
    ScrollSensitivity::HorizontalScrollFixMode horizontalScrollFixMode{};
    engine::Event<int> OnSnap;   // raised with the page to which the pager goes

    // Adds a list as the last page, and a tab for it if there is a strip. Returns the column for its rows.
    engine::SceneObject& AddPage(const std::string& tabID, const std::string& term, const engine::Sprite* icon = {});
    void EnforceDimensions();   // called after pages came or went by other ways
    int PageCount() const { return int(Content().object().Children().size()); }

    int CurrentPage() const { return idx; }
    int GetIdx() const;                                  // the page that is nearest to the view
    int GetIdx(SliderRect::Direction direction) const;   // the page to go to after a slow drag

    void SnapToIdx(int newIdx);
    void SetIdxImmediate(int newIdx);

    void UnhideTabs();
    void OnVScroll(float delta);

    void OnCreate() override;
    void OnEnable() override { UnhideTabs(); }
    void OnFrame() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnScroll(engine::PointerEvent& event) override;

    // --- For tests and tools

    void ScrollToTabByID(std::string_view id);   // goes to the first page for an id that no tab has

private:
    bool CanNotDragFurther(const engine::PointerEvent& event) const override;
    float Place() const;   // the place of the view, in pages from the first
    void BeginGesture();
    float LastStep() const;
    void EndGesture(float lastStep, float whole, float swipe);
    bool MoveSlider(float step);
    bool ReleaseSlider(float swipeOut);
    void Snap(int page, engine::Duration duration, engine::Easing ease);

    int idx = 0;
    float step = 0, stepBefore = 0;        // how far the drag went in this frame and in the one before
    float wheelStart = 0, wheelLast = 0;   // the content's place at the first and the last notch of a turn
    double scrollTimer = 0;                // how long until the wheel's turn counts as ended
    engine::Tween snapping, unhiding;
};

// A pager that fills its parent, with a strip of tabs above the pages.
ParentHScrollRect& AddPager(engine::SceneObject& parent, std::string name, bool hasTabs = true);

}   // namespace game
