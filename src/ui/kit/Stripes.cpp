/*
 * Fills a bar with a darker ground and draws slanting stripes over it, which Scroll moves along.
 */
#include "ui/kit/Stripes.h"

using namespace engine;

namespace game {

void Stripes::Scroll(float stripes) {
    // The pattern repeats after one stripe, so the fraction is enough: 0.75 moved by 0.5 becomes
    // 0.25.
    offset = glm::fract(offset + stripes);
    MarkChanged();
}

void Stripes::Draw(Painter& painter) {
    constexpr int COUNT = 8;
    Rect area = rect().Area();
    float step = area.Width() / COUNT;
    painter.Add({.rect = area, .color = GetColor().Times(0.8f)});
    // Starts at -1 so that a stripe slides in from the left: at offset 0.75 its foot spans -0.25
    // to 0.25 steps.
    for (int i = -1; i <= COUNT; ++i) {
        painter.Add({.origin = {area.min.x + (float(i) + offset) * step, area.min.y, 0},
                     .up = {0.6f, 1, 0},
                     .rect = {{0, 0}, {step / 2, area.Height()}},
                     .color = GetColor()});
    }
}

}   // namespace game
