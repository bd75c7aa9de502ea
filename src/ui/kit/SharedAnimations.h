#pragma once

#include "engine/motion/Tween.h"

namespace engine {
class CanvasGroup;
}

namespace game {

// Where a panel comes from and where it goes.
enum class ScreenEdge : int { Top, Bottom, Left, Right, Foreground, Background };

// How panels come and go. All of it runs on real time: the game may stand still meanwhile.
namespace SharedAnimations {

constexpr engine::Duration DefaultAnimDuration = engine::Duration::Seconds(0.2);

// A short way to its place while it appears, and away from it while it fades. The object stands on a canvas; without a
// canvas group it moves and doesn't fade.
void AnimateFrom(ScreenEdge edge, engine::SceneObject& object, engine::Duration duration = DefaultAnimDuration);
void AnimateTo(ScreenEdge edge, engine::SceneObject& object, engine::Duration duration = DefaultAnimDuration);

// Takes no pointers from the start, and is destroyed when nothing of it is left to see.
void FadeOutAndDestroy(engine::CanvasGroup& group, engine::Duration duration);

// Breathes for ever, for the one thing that wants to be pressed.
void CandyButton(engine::SceneObject& object);

}   // namespace SharedAnimations

}   // namespace game
