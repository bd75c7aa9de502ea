#pragma once

#include "engine/motion/Tween.h"

namespace engine {
class CanvasGroup;
}

namespace game {

// The place from which a panel comes and to which it goes.
enum class ScreenEdge : int { Top, Bottom, Left, Right, Foreground, Background };

// The ways in which panels come and go. All animations run on real time: the game may stand still meanwhile.
namespace SharedAnimations {

constexpr engine::Duration DefaultAnimDuration = engine::Duration::Seconds(0.2);
constexpr float DefaultDistance = 50;

// Moves an object a short way into its place while it appears, or out of it while it fades. The object stands on a
// canvas; without a canvas group it moves and doesn't fade.
void AnimateFrom(ScreenEdge edge, engine::SceneObject& object, engine::Duration duration = DefaultAnimDuration,
                 float distance = DefaultDistance, engine::Easing ease = engine::OutQuad);
void AnimateTo(ScreenEdge edge, engine::SceneObject& object, engine::Duration duration = DefaultAnimDuration,
               float distance = DefaultDistance, engine::Easing ease = engine::OutQuad);

// From the start, the group takes no pointers; it is destroyed once it has faded.
void FadeOutAndDestroy(engine::CanvasGroup& group, engine::Duration duration);

// Shakes an object that can't do what was asked: a tile that is too dear, or a button that ignores a stray press.
engine::Tween Refuse(engine::SceneObject& object);

// Lets a button grow and shrink for ever. This marks the button that the player should press.
void CandyButton(engine::SceneObject& object);

}   // namespace SharedAnimations

}   // namespace game
