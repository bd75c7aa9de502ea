#pragma once

#include <gtest/gtest.h>

#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneObject.h"

// Draws the world as the player sees it, small and without the HUD.
class Sight {
public:
    static constexpr int WIDTH = 64, HEIGHT = 36;   // in pixels
    using Pixels = std::vector<uint8_t>;

    // Fails the test if this thing doesn't show in the middle of the picture, or is only black or white there.
    void ExpectToShow(const engine::SceneObject& thing, std::string_view name) {
        Pixels with = Look();
        std::vector<engine::Renderer*> parts = thing.GetAllInChildren<engine::Renderer>();
        std::erase_if(parts, [](const engine::Renderer* part) { return !part->IsEnabled(); });
        for (engine::Renderer* part : parts) part->SetEnabled(false);
        Pixels without = Look();
        for (engine::Renderer* part : parts) part->SetEnabled(true);
        int seen = 0, white = 0;
        for (int i = 0; i < WIDTH * HEIGHT; ++i) {
            int change = 0, darkest = 255, brightest = 0;
            for (auto at = size_t(4 * i); at < size_t(4 * i + 3); ++at) {
                change = std::max(change, std::abs(with[at] - without[at]));
                darkest = std::min(darkest, int(with[at]));
                brightest = std::max(brightest, int(with[at]));
            }
            if (change <= 6 || std::abs(i % WIDTH - WIDTH / 2) >= WIDTH / 4) continue;
            seen += brightest > 30;
            white += darkest > 250;
        }
        EXPECT_GT(seen, 4) << name << " can't be seen";   // much of it may be hidden by what walks past
        EXPECT_LT(white, seen / 2) << name << " is lost in its light";
    }

private:
    Pixels Look() {
        std::vector<engine::ScreenLayer*> layers = engine::ScreenLayer::InOrder();
        std::erase_if(layers, [](const engine::ScreenLayer* layer) { return !layer->isVisible; });
        for (engine::ScreenLayer* layer : layers) layer->isVisible = false;
        engine::RenderTarget frame(WIDTH, HEIGHT, engine::PixelFormat::Color, false);
        drawer.Draw(frame);
        for (engine::ScreenLayer* layer : layers) layer->isVisible = true;
        return frame.ReadPixels();
    }

    std::unique_ptr<engine::Window> window = engine::Window::Open({.width = WIDTH, .height = HEIGHT, .isHidden = true});
    engine::FrameDrawer drawer;
};
