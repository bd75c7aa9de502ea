/*
 * Turns keys and controller input into focus and presses on the newest panel that isn't closing.
 * In each frame OnFrame first drops what belonged to another panel or to the mouse, then reads
 * moves, then presses, so a press already acts on the control that a move in the same frame has
 * reached. Moves go through Move or Step to Focus, which lets go of a held control and draws the
 * ring. Controls are collected afresh for each step, so nothing here has to follow changes in the
 * panel.
 */
#include "ui/panels/PanelKeys.h"

#include "engine/base/Clocks.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/DropDown.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/input/Input.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

constexpr double REPEAT_AFTER = 0.4, REPEAT_EVERY = 0.12;   // seconds, as keyboards do it

// Everything that can be used now, in reading order: of an open list, or else of the panel.
std::vector<Control*> ControlsOf(const UIBasePanel& panel) {
    SceneObject* scope = panel.panel.Get();
    // An open list narrows the search to itself, so the focus can't wander to the panel behind it.
    for (DropDown* choice : scope->GetAllInChildren<DropDown>()) {
        if (choice->IsOpen()) scope = choice->List();
    }
    std::vector<Control*> controls = scope->GetAllInChildren<Control>();
    // The list's own object is left out, since it only holds the choices. Without a rect on a
    // canvas a control has no place to sort by.
    std::erase_if(controls, [&](Control* control) {
        const auto* rect = control->Get<CanvasRect>();
        return &control->object() == scope || !control->IsInteractable() || !rect || !rect->canvas();
    });
    std::ranges::stable_sort(controls, [](Control* a, Control* b) {
        Vector2 first = RectOf(a->object()).AreaOnCanvas().Center(),
                second = RectOf(b->object()).AreaOnCanvas().Center();
        bool isOneLine = std::abs(first.y - second.y) < 12;
        return isOneLine ? first.x < second.x : first.y > second.y;
    });
    return controls;
}

template <class Handler>
void Send(Control& control, void (Handler::*call)(PointerEvent&)) {
    PointerEvent event;
    // The size is read again in each round, because a handler may add components while it is
    // called.
    for (size_t i = 0; i < control.object().Components().size(); ++i) {
        if (auto* handler = dynamic_cast<Handler*>(control.object().Components()[i].get())) (handler->*call)(event);
    }
}

Vector2 SteeringOfController() {
    const Input& hands = input();
    auto side = [&](ControllerButton more, ControllerButton less, ControllerAxis axis) {
        // Cross and stick add up, and opposite buttons cancel out. A stick at 0.6 gives 1, one at
        // 0.4 gives 0.
        float way = float(hands.IsDown(more)) - float(hands.IsDown(less)) + hands.Axis(axis);
        return std::abs(way) > 0.5f ? std::copysign(1.0f, way) : 0.0f;
    };
    Vector2 way{side(ControllerButton::Right, ControllerButton::Left, ControllerAxis::LeftX),
                side(ControllerButton::Up, ControllerButton::Down, ControllerAxis::LeftY)};
    // Up and down win over a diagonal, so that Move gets a way of length 1 along one axis, as its
    // dot product needs.
    return way.y != 0 ? Vector2(0, way.y) : way;
}

}   // namespace

void PanelKeys::OnFrame() {
    UIBasePanel* panel = UIBasePanel::ActivePanel();
    // What was chosen or held on one panel isn't meant for the next, nor for the old one while it fades.
    bool isAnotherPanel = std::exchange(lastPanel, panel) != panel;
    // Focus alone wouldn't do: without a focus, the held control may be the panel's main one, and
    // Focus(nullptr) returns before it lets go.
    if (isAnotherPanel) LetGo();
    bool isMouseUsed = std::ranges::any_of(input().Events(), [](const InputEvent& event) {
        return event.kind == InputEvent::PointerMove || event.kind == InputEvent::PointerDown;
    });
    if (isMouseUsed || isAnotherPanel || !panel || !panel->panel) Focus(nullptr);
    // While the player types, the keys belong to the text field.
    bool isFree = Get<Canvas>()->takesPointers && !pointers().Selected();
    if (!panel || !panel->panel || !panel->ButtonsReact() || !isFree) return;
    ReadMoves(*panel);
    ReadPress(*panel);
    if (input().WasPressed(ControllerButton::East)) panel->GoBack();
}

// -- From one to the next

void PanelKeys::ReadMoves(const UIBasePanel& panel) {
    for (const InputEvent& event : input().Events()) {
        if (event.kind != InputEvent::KeyDown) continue;
        switch (event.key) {
            case Key::Left: Move(panel, {-1, 0}); break;
            case Key::Right: Move(panel, {1, 0}); break;
            case Key::Up: Move(panel, {0, 1}); break;
            case Key::Down: Move(panel, {0, -1}); break;
            case Key::Tab: Step(panel, event.withShift ? -1 : 1); break;
            default: break;
        }
    }
    Vector2 way = SteeringOfController();
    untilRepeat -= clocks().RealDeltaTime();
    // The way is stored before the early return, so that letting go is noticed and the same way
    // counts as new next time. A held cross moves at 0 s, at about 0.4 s, then about every 0.12 s.
    bool isNew = std::exchange(steered, way) != way;
    if (way == Vector2(0) || (!isNew && untilRepeat > 0)) return;
    untilRepeat = isNew ? REPEAT_AFTER : REPEAT_EVERY;
    Move(panel, way);
}

void PanelKeys::Move(const UIBasePanel& panel, Vector2 way) {
    // The first move only picks a place to start: the main control, or else the first one.
    if (!focused) return Step(panel, 0);
    if (auto* slider = dynamic_cast<Slider*>(focused.Get()); slider && way.x != 0) {
        float before = slider->Value();
        // One press moves a slider by a twentieth of its range, so by 5 from 0 to 100. If the
        // value stays as it was, as at the end of the range, the focus moves on instead.
        slider->SetValue(before + way.x * (slider->Max() - slider->Min()) / 20);
        if (slider->Value() != before) return;
    }
    Vector2 start = RectOf(focused->object()).AreaOnCanvas().Center();
    Control* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (Control* control : ControlsOf(panel)) {
        Vector2 there = RectOf(control->object()).AreaOnCanvas().Center() - start;
        // The distance is split into the part along the way and the part across it. The focused
        // control has 0 for both, so it never finds itself.
        float along = glm::dot(there, way), aside = glm::length(there - along * way);
        // A line above or below is a line, wherever its things stand; to the side only what stands beside it counts.
        bool isThere = way.x != 0 ? aside < 12 && along > 0 : along >= 12;
        // Up and down, the way along counts four times. A control 50 above and 30 aside scores 230
        // and beats one 60 straight above, with 240.
        float distance = way.x != 0 ? along : along * 4 + aside;
        if (!isThere || distance >= least) continue;
        least = distance;
        nearest = control;
    }
    if (nearest) Focus(nearest);
}

void PanelKeys::Step(const UIBasePanel& panel, int by) {
    std::vector<Control*> controls = ControlsOf(panel);
    if (controls.empty()) return;
    // The focused control may be missing here, because it is gone, can't be used now or lies
    // outside a list that has opened. Then the step starts anew.
    auto now = std::ranges::find(controls, focused.Get());
    if (now == controls.end()) {
        Control* main = panel.MainControl();
        bool isThere = main && std::ranges::find(controls, main) != controls.end();
        return Focus(isThere ? main : controls.front());
    }
    int count = int(controls.size());
    // Adding the count keeps the sum from going below 0: one step back from the first of five is
    // (0 - 1 + 5) % 5 = 4, the last.
    Focus(controls[size_t((int(now - controls.begin()) + by + count) % count)]);
}

void PanelKeys::Focus(Control* control) {
    // Must come before LetGo, or focusing the same control again would break off a press.
    if (focused == control) return;
    LetGo();
    focused = control;
    if (ring) ring->object().Destroy();
    if (!control) return;

    SceneObject& object = control->object();
    // Looked up before the ring is added, since the ring is an Image below the same object.
    const Image* face = object.GetInChildren<Image>();
    ring = AddRect(object, "ring").object().Add<Image>();
    ring->SetStyle({.top = CLEAR,
                    .bottom = CLEAR,
                    .radius = face ? std::clamp(face->Style().radius, 6.0f, Look::BUTTON_RADIUS) : Look::CHIP_RADIUS,
                    .border = Look::LIFE,
                    .borderWidth = 2,
                    .glow = Look::LIFE.WithAlpha(0.25f),
                    .glowWidth = 8});
    // The ring lies over the control and would otherwise catch the pointer meant for it. The
    // layout ignores it, too, so the control keeps its size.
    ring->takesPointer = false;
    ring->object().Add<LayoutElement>().SetIgnored(true);
    ForParents<ScrollView>(object, [&](ScrollView& list) { list.Show(RectOf(object), 0.15_s); });
}

// -- Pressing

void PanelKeys::LetGo() {
    // Cleared before the handler runs, so that whatever it sets off finds nothing held.
    if (held) Send(*std::exchange(held, nullptr), &PointerUpHandler::OnPointerUp);
}

void PanelKeys::ReadPress(const UIBasePanel& panel) {
    const Input& hands = input();
    // Space taps the world again and again: it must not answer a question that has just come up.
    bool isPressed = hands.WasPressed(Key::Enter) || hands.WasPressed(Key::PadEnter) ||
                     hands.WasPressed(ControllerButton::South) || (focused && hands.WasPressed(Key::Space));
    bool isDown = hands.IsDown(Key::Enter) || hands.IsDown(Key::PadEnter) || hands.IsDown(Key::Space) ||
                  hands.IsDown(ControllerButton::South);
    if (isPressed) {
        Control* pressed = focused ? focused.Get() : panel.MainControl();
        if (!pressed || !pressed->IsInteractable()) return;
        held = pressed;
        Send(*pressed, &PointerDownHandler::OnPointerDown);
    } else if (held && !isDown) {
        // The release may destroy the control, so a Ref keeps watch and the click is sent only if
        // it still exists. The click comes last, as with a mouse.
        Ref<Control> pressed = std::exchange(held, nullptr);
        Send(*pressed, &PointerUpHandler::OnPointerUp);
        if (pressed) Send(*pressed, &PointerClickHandler::OnPointerClick);
    }
}

}   // namespace game
