#pragma once

#include "engine/base/Vector.h"

namespace game {

// The layout of the screens. Only the window's shape decides which one is used.
enum class GameOrientation : int { Unset, Landscape, Portrait };

// A window that is a little higher than wide still has room for a panel at its side.
constexpr bool IsLandscapeViewport(float width, float height) { return width > 0.85f * height; }
constexpr GameOrientation OrientationOf(float width, float height) {
    return IsLandscapeViewport(width, height) ? GameOrientation::Landscape : GameOrientation::Portrait;
}

// The room that layouts may count on in a window of this size, in units of the UI.
engine::Vector2 ReferenceResolution(GameOrientation orientation, float width, float height);

// The size for which a canvas in a window of this size is laid out: the look is measured for 1280 by 720.
struct CanvasReference {
    engine::Vector2 resolution;
    float match;   // 0: the canvas is as wide as the reference, 1: as high
};
CanvasReference CanvasReferenceFor(GameOrientation orientation, float width, float height);

}   // namespace game
