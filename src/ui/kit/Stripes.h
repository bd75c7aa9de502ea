#pragma once

#include "engine/canvas/Graphic.h"

namespace game {

// Slanting stripes that run through a bar. Whoever shows them clips them to the bar.
class Stripes final : public engine::Graphic {
public:
    void Scroll(float stripes);
    void Draw(engine::Painter& painter) override;

private:
    float offset = 0;
};

}   // namespace game
