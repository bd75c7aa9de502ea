/*
 * Applies the settings of a state to buttons, pictures, layout sizes and rectangles. The widgets
 * share one path: Init checks the states, looks for components where the widget needs them and
 * goes on to the base class, and HandleStateChange finds the new state's mapping and writes its
 * values. Optional settings left empty keep what an earlier state wrote: a button that state 1
 * disables stays disabled in state 2 unless that state enables it.
 */
#include "gallery/widgets/StatefulWidgets.h"

namespace Quill::UI::Stateful {

using engine::Vector2;

// -- Buttons

void StatefulButtonBase::Init() {
    CheckStates(states);
    FindLocalComponentIfNeeded(button);
    FindLocalComponentIfNeeded(image);
    StatefulBehavior::Init();
}

bool StatefulButtonBase::HandleStateChange(int, int newState, const std::string&, bool) {
    const StateMapping* mapping = FindState(newState, states);
    // An ignored state counts as handled and changes nothing; a state without a mapping returns
    // false.
    if (!mapping || mapping->ignoreState) return mapping != nullptr;
    if (button && mapping->buttonCanInteract) button->SetInteractable(*mapping->buttonCanInteract);
    if (image && mapping->setImageColor) image->SetColor(*mapping->setImageColor);
    if (image && mapping->shadowColor) {
        // Works on a copy of the whole style, so that its other values survive the new glow.
        engine::ImageStyle style = image->Style();
        style.glow = *mapping->shadowColor;
        image->SetStyle(style);
    }
    return true;
}

// -- Pictures

void StatefulImageTinter::Init() {
    CheckStates(states);
    // Without states or pictures the tinter fails here, before the base class's Init runs.
    if (states.empty()) return FailInit("No valid states!");
    if (!FindLocalComponentIfNeeded(targets)) return FailInit("No valid target(s)");
    StatefulBehavior::Init();
}

bool StatefulImageTinter::HandleStateChange(int, int newState, const std::string&, bool) {
    const StateMapping* mapping = FindState(newState, states);
    if (!mapping || mapping->ignoreState) return mapping != nullptr;
    for (const engine::Ref<engine::Image>& target : targets) {
        if (target) target->SetColor(mapping->setColor);
    }
    return true;
}

// -- Sizes

void StatefulLayoutElement::Init() {
    CheckStates(states);
    FindLocalComponentIfNeeded(layoutElement);
    if (!layoutElement) return FailInit("unable to find the LayoutElement component");
    StatefulBehavior::Init();
}

bool StatefulLayoutElement::HandleStateChange(int, int newState, const std::string&, bool) {
    const StateMapping* mapping = FindState(newState, states);
    // Follows one alias only: if 3 points to 2 and 2 to 1, state 3 takes the values written at 2.
    // An alias to a state without a mapping ends as unhandled.
    if (mapping && !mapping->ignoreState && mapping->aliasedState) mapping = FindState(*mapping->aliasedState, states);
    if (!mapping || mapping->ignoreState) return mapping != nullptr;
    if (!layoutElement) return true;
    // Fills an unset side from the present size: (100, 40) with only a width of 120 becomes (120,
    // 40).
    auto changed = [](Vector2 size, const Size& to) {
        return Vector2(to.width.value_or(size.x), to.height.value_or(size.y));
    };
    if (mapping->ignoreLayout) layoutElement->SetIgnored(*mapping->ignoreLayout);
    layoutElement->SetMin(changed(layoutElement->Min(), mapping->min));
    layoutElement->SetPreferred(changed(layoutElement->Preferred(), mapping->preferred));
    layoutElement->SetFlexible(changed(layoutElement->Flexible(), mapping->flexible));
    return true;
}

// -- Places

static Vector2 PartOfWay(Vector2 from, Vector2 to, Vector2 part) {
    // Each axis goes its own part of the way: from 100 to 200, a part of 0.25 gives 125, and 2
    // counts as 1.
    return from + (to - from) * glm::clamp(part, 0.0f, 1.0f);
}

// Moves the left and the upper edge; the other two edges stay.
static void MoveTopLeft(engine::CanvasRect& rect, Vector2 to, Vector2 part) {
    // A rectangle at (0, 0), sized (100, 50) with its pivot in the middle, has the corners (-50,
    // -25) and (50, 25). Moved fully to (-70, 45), it becomes (120, 70) in size and stands at
    // (-10, 10), with its right edge still at 50 and its lower edge at -25.
    Vector2 lower = rect.AnchoredPosition() - rect.SizeDelta() * rect.Pivot();
    Vector2 upper = lower + rect.SizeDelta();
    Vector2 corner = PartOfWay({lower.x, upper.y}, to, part);
    lower.x = corner.x;
    upper.y = corner.y;
    rect.SetSizeDelta(upper - lower).SetAnchoredPosition(lower + (upper - lower) * rect.Pivot());
}

void StatefulRectTransforms::Init() {
    CheckStates(states);
    StatefulBehavior::Init();
}

bool StatefulRectTransforms::HandleStateChange(int, int newState, const std::string&, bool) {
    const StateMapping* mapping = FindState(newState, states);
    if (!mapping || mapping->ignoreState) return mapping != nullptr;
    for (const StateChild& effect : mapping->effects) {
        if (!effect.targetTransform) continue;
        engine::SceneObject& target = effect.targetTransform->object();
        // `setPosition` has two meanings: here a corner in anchored coordinates, below the
        // object's own position.
        if (effect.setPosition && effect.modifyTopLeft) {
            MoveTopLeft(*effect.targetTransform, *effect.setPosition, effect.positionMask);
        } else if (effect.setPosition) {
            Vector2 place = PartOfWay(Vector2(target.Position()), *effect.setPosition, effect.positionMask);
            target.SetPosition({place, target.Position().z});
        }
        // Comes after the move, so that an object switched on here is already in its place.
        if (effect.setGameObjectActive) target.SetActive(*effect.setGameObjectActive);
    }
    return true;
}

}   // namespace Quill::UI::Stateful
