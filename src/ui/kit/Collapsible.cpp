/*
 * Builds a section whose heading opens and closes a clipped window over its body. A press runs
 * SetCollapsed, which drives the open part between 0 and 1, and ShowOpen turns each value on the
 * way into heights. The arrow turns in a tween of its own.
 */
#include "ui/kit/Collapsible.h"

#include "engine/motion/Turns.h"
#include "text/Localization.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// The arrow lies while the part is closed, and points to the name.
static Quaternion ArrowOf(bool isCollapsed) {
    float side = localization().RunsFromTheRight() ? -90 : 90;
    return Euler({0, 0, isCollapsed ? side : 0});
}

Collapsible& Collapsible::Add(SceneObject& parent, const std::string& term, const std::string& valueText) {
    SceneObject& column = Look::AddColumn(parent, "section", 0);
    auto& section = column.Add<Collapsible>();
    auto toggle = [&section] { section.SetCollapsed(!section.isCollapsed); };
    UIButtonBase& button = Look::AddRowButton(column, term, toggle);
    button.takesDoubleClickAsOne = true;
    SceneObject& heading = button.object().Child(0);
    heading.Get<Image>()->SetStyle(Look::RowGlass());
    section.arrow = Look::AddIcon(heading, FindSprite("ui/icons/down"), 12, Look::NOTE).object();
    // A preferred width of 0 with a flexible share lets the name take just the room that is left,
    // which pushes the value to the far end.
    Look::AddName(heading, term).object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    section.value = Look::AddPlain(heading, Look::TEXT_SIZE, Look::HIGHLIGHT, true);
    section.value->SetText(valueText);
    Look::RunAsRead(heading);

    // The body keeps its height, and the window shows the part of the body that is open.
    SceneObject& window = Look::AddColumn(column, "window", 0);
    window.Add<Clip>();
    section.window = window.Add<LayoutElement>().SetMin({-1, 0});
    section.body = Look::AddColumn(window, "body", 6);
    section.body->Get<VerticalLayout>()->SetPadding({.left = 16, .top = 8, .bottom = 4});
    section.ShowOpen(0);
    auto turnArrow = [&section] { section.arrow->SetRotation(ArrowOf(section.isCollapsed)); };
    localization().OnLanguageChanged.Connect(&section, turnArrow);
    turnArrow();
    return section;
}

void Collapsible::SetCollapsed(bool collapsed, Duration duration) {
    isCollapsed = collapsed;
    // Starts from the part that is open now, so a press in the middle of a movement turns it back
    // without a jump.
    moving = DriveValue(*this, open, collapsed ? 0 : 1, duration, [this](float part) { ShowOpen(part); }).InRealTime();
    turning =
        RotateTo(*arrow, ArrowOf(collapsed), 0.3_s).Ease(collapsed ? Easing(InQuad) : Easing(OutBack)).InRealTime();
    // A duration of zero must show the end state at once, and the arrow's 0.3 seconds don't depend
    // on it, so both tweens are finished by hand.
    if (duration > Duration()) return;
    moving.Finish();
    turning.Finish();
}

// Sets the window's height for an open part from 0 to 1. With a body of 200 and a part of 0.25,
// the body keeps its 200 while the window shows 50. At 0 the window is switched off. At 1 both
// heights are unset, so the layout sizes them by their content and the body can grow while open.
void Collapsible::ShowOpen(float part) {
    open = part;
    window->object().SetActive(part > 0);
    float height = part > 0 ? RectOf(*body).PreferredHeight() : 0;
    body->GetOrAdd<LayoutElement>().SetMin({-1, part < 1 ? height : LayoutElement::UNSET});
    window->SetPreferredHeight(part < 1 ? height * part : LayoutElement::UNSET);
}

}   // namespace game
