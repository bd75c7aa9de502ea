/*
 * Starts tweens that bring canvas objects in and out, shake them or let them pulse. A panel either
 * slides or changes its size: a side of the screen gives an offset, while the foreground and the
 * background give none, and that zero offset selects the scaling branch. A fade runs beside the
 * movement with the same duration and easing.
 */
#include "ui/kit/SharedAnimations.h"

#include "engine/canvas/Canvas.h"

using namespace engine;

namespace game::SharedAnimations {

namespace {

constexpr float CLOSER = 1.25f, FARTHER = 0.5f;   // the sizes of a panel in front of the screen and behind it

Vector2 OffsetTowards(ScreenEdge edge, float distance) {
    switch (edge) {
        case ScreenEdge::Top: return {0, distance};
        case ScreenEdge::Bottom: return {0, -distance};
        case ScreenEdge::Left: return {-distance, 0};
        case ScreenEdge::Right: return {distance, 0};
        default: return {0, 0};
    }
}

float SizeTowards(ScreenEdge edge) {
    return edge == ScreenEdge::Foreground ? CLOSER : edge == ScreenEdge::Background ? FARTHER : 1;
}

void Fade(SceneObject& object, float alpha, Duration duration, Easing ease) {
    if (auto* group = object.Get<CanvasGroup>()) FadeTo(*group, alpha, duration).Ease(ease).InRealTime();
}

}   // namespace

// The object must stand at its final place when this is called, since that place is read first and
// becomes the goal. At a y of 100, Top with a distance of 50 starts it at 150.
void AnimateFrom(ScreenEdge edge, SceneObject& object, Duration duration, float distance, Easing ease) {
    CanvasRect& rect = RectOf(object);
    Vector2 place = rect.AnchoredPosition();
    if (Vector2 offset = OffsetTowards(edge, distance); offset != Vector2(0)) {
        rect.SetAnchoredPosition(place + offset);
        MoveAnchoredTo(rect, place, duration).Ease(ease).InRealTime();
    } else {
        object.SetScale(SizeTowards(edge));
        ScaleTo(object, 1, duration).Ease(ease).InRealTime();
    }
    if (auto* group = object.Get<CanvasGroup>()) group->SetAlpha(0);
    Fade(object, 1, duration, ease);
}

// Works from the size that the object has: at scale 2, Background ends at 1. Nothing is put back
// here afterwards.
void AnimateTo(ScreenEdge edge, SceneObject& object, Duration duration, float distance, Easing ease) {
    CanvasRect& rect = RectOf(object);
    if (Vector2 offset = OffsetTowards(edge, distance); offset != Vector2(0)) {
        MoveAnchoredTo(rect, rect.AnchoredPosition() + offset, duration).Ease(ease).InRealTime();
    } else {
        ScaleTo(object, object.Scale() * SizeTowards(edge), duration).Ease(ease).InRealTime();
    }
    Fade(object, 0, duration, ease);
}

void FadeOutAndDestroy(CanvasGroup& group, Duration duration) {
    FadeTo(group, 0, duration)
        .Delay(0.2_s)
        .InRealTime()
        .OnStart([&group] {
            group.SetInteractable(false);
            group.SetBlocksPointer(false);
        })
        .Then([&group] { group.object().Destroy(); });
}

Tween Refuse(SceneObject& object) {
    constexpr float TURN = 0.16f, REACH = 8;   // in radians; a wide button turns less, and stays below the hand
    const CanvasRect* rect = object.Get<CanvasRect>();
    float arm = rect ? std::max(rect->Area().max.x, -rect->Area().min.x) : 0;
    // Up to an arm of 50 the full 0.16 applies; at 200 the turn is 8 / 200 = 0.04. The lower bound
    // of 1 prevents a division by zero.
    float turn = std::min(TURN, REACH / std::max(arm, 1.f));
    return Drive(object, 0.35_s,
                 [&object, turn](float t) {
                     object.SetRotation(glm::angleAxis(turn * std::sin(t * 18.85f) * (1 - t), Vector3(0, 0, 1)));
                 })
        .InRealTime();
}

void CandyButton(SceneObject& object) {
    // The two axes are out of step, which makes the movement soft.
    auto breathe = [&object](int axis, Duration delay) {
        float size = object.Scale()[axis];
        DriveValue(object, size, size * 1.06f, 0.8_s,
                   [&object, axis](float now) {
                       // The scale is read anew at each step, since the other axis has its own
                       // tween, whose progress an older copy would undo.
                       glm::vec3 scale = object.Scale();
                       scale[axis] = now;
                       object.SetScale(scale);
                   })
            .Ease(InSine)
            .PingPong()
            .Delay(delay)
            .InRealTime();
    };
    breathe(0, 0.4_s);
    breathe(1, {});
}

}   // namespace game::SharedAnimations
