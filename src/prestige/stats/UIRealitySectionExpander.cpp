/*
 * Adds a lock, an unfolding of the rows and scrolling to a Collapsible. A press on the heading
 * goes to OnButton_ExpandPanel, which respects the lock, changes the state through SetExpanded and
 * then scrolls. Other callers use SetExpanded directly and get no scrolling. Listeners of
 * OnExpandOrShrink hear of real changes only.
 */
#include "prestige/stats/UIRealitySectionExpander.h"

#include "ui/kit/Collapsible.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"

using namespace engine;

namespace game {

UIRealitySectionExpander& UIRealitySectionExpander::AddTo(SceneObject& list, const std::string& term) {
    Collapsible& section = Collapsible::Add(list, term, "");
    return section.object().Add<UIRealitySectionExpander>([&](UIRealitySectionExpander& expander) {
        expander.section = section;
        section.object().Child(0).Get<UIButtonBase>()->onButtonDown = [&expander] { expander.OnButton_ExpandPanel(); };
    });
}

SceneObject& UIRealitySectionExpander::Body() const { return *section->body; }
Label& UIRealitySectionExpander::Title() const { return *object().GetInChildren<Label>(Inactive::Include); }
Label& UIRealitySectionExpander::Value() const { return *section->value; }
bool UIRealitySectionExpander::IsExpanded() const { return !section->IsCollapsed(); }

void UIRealitySectionExpander::SetLocked(bool locked) {
    isLocked = locked;
    object().Child(0).Get<UIButtonBase>()->isDisabled = locked;   // neither sinks nor sounds, but can be read
    Title().SetColor(locked ? Look::NOTE : Look::TEXT);
    // Unlocking later doesn't open the section again.
    if (locked) SetExpanded(false);
}

void UIRealitySectionExpander::SetExpanded(bool expanded, bool atOnce) {
    // Callers may repeat a state freely, as SetLocked does when it is called on a timer.
    if (expanded == IsExpanded()) return;
    scrolling.Cancel();
    section->SetCollapsed(!expanded, atOnce ? 0_s : 0.25_s);
    if (expanded && !atOnce) UnfoldRows();
    OnExpandOrShrink.Raise(expanded);
}

// The rows unfold one after the other.
void UIRealitySectionExpander::UnfoldRows() {
    // Brings rows that are still unfolding to full height before they are flattened again.
    for (Tween& row : unfolding) row.Finish();
    unfolding.clear();
    for (const auto& row : Body().Children()) {
        row->SetScale({1, 0, 1});
        // Each row starts 0.05 s after the one before: the third begins at 0.1 s and is done at
        // 0.35 s.
        unfolding.push_back(
            ScaleTo(*row, 1, 0.25_s).Delay(0.05_s * double(unfolding.size())).Ease(OutQuad).InRealTime());
    }
}

void UIRealitySectionExpander::OnButton_ExpandPanel() {
    if (isLocked) return;
    SetExpanded(!IsExpanded());
    if (IsExpanded()) ScrollToVisible();
}

// Scrolls far enough to show the section's end, but never past its heading.
void UIRealitySectionExpander::ScrollToVisible() {
    auto* scroll = object().GetInParents<Quill::UI::QuillUIScrollRect>();
    if (!scroll) return;
    scrolling = Drive(*this, 0.75_s,
                      [this, scroll, from = scroll->Offset()](float t) {
                          if (scroll->IsGliding()) return scrolling.Cancel();   // the mark has moved on
                          // Measured at every step, since the section is still growing while it
                          // unfolds.
                          const CanvasRect& own = RectOf(object());
                          float top = scroll->OffsetOf(own), missing = top + own.Height() - scroll->View().Height();
                          // In a view 600 high, a section at 300 with a height of 500 needs an
                          // offset of 200. With a height of 900 it would need 600, which is cut to
                          // 300 to keep the heading in sight. The outer max prevents scrolling
                          // backwards.
                          scroll->SetOffset(std::lerp(from, std::max(from, std::min(top, missing)), t));
                      })
                    .Ease(OutCubic)
                    .InRealTime();
}

}   // namespace game
