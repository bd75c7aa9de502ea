#pragma once

#include "engine/base/Vector.h"

namespace game::AITreeGen {

// Which part of a canvas is seen. Points of the window are measured from its upper left corner.
struct PanZoom {
    static constexpr float ZOOM_MIN = 0.5f, ZOOM_MAX = 5, ZOOM_SPEED = 0.1f;

    engine::Vector2 position{0, 0};   // the canvas's origin in the window
    float scale = 1;

    engine::Vector2 UIToPanZoomPoint(engine::Vector2 point) const { return (point - position) / scale; }

    // What is under the pointer stays there, unless the zoom reaches one of its limits.
    void ZoomOut(float notches, engine::Vector2 pointer) {
        engine::Vector2 below = UIToPanZoomPoint(pointer);
        scale = std::clamp(scale - notches * ZOOM_SPEED, ZOOM_MIN, ZOOM_MAX);
        if (scale > ZOOM_MIN && scale < ZOOM_MAX) position += notches * ZOOM_SPEED * below;
    }

    bool operator==(const PanZoom&) const = default;
};

}   // namespace game::AITreeGen
