#pragma once

#include "engine/render/Window.h"

namespace game {

// Draws the window's surfaces without the world behind them.
class DrawnSurfaces {
public:
    // Fails the test for each picture and text of the open panel, or else of the HUD, without which the window would
    // look the same.
    void ExpectToShowAll() const;

private:
    std::unique_ptr<engine::Window> window = engine::Window::Open({.isHidden = true});
};

}   // namespace game
