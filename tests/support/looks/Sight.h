/*
 * Tells whether things in the world can be seen, by drawing it with and without them and comparing
 * the pixels. The renderers of the things are switched off for the second picture and on again
 * after it. The layers of the screen are hidden for both, so nothing of the interface counts. Both
 * pictures have to be taken at the same moment of the game, or other changes would count as well.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/render/Camera.h"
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

    // Whether this thing shows in the middle of the picture, and isn't only black or white there.
    bool Shows(const engine::SceneObject& thing) {
        Pixels with = Look();
        Pixels without = LookWithout({&thing});
        int seen = 0, white = 0;
        // A pixel counts if a colour changes by more than 6 and it lies in the columns 17 to 47 of
        // the 64, in any row.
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
        // At least 13 such pixels have to be brighter than 30. Of 20, at most 9 may be nearly
        // white.
        return seen > 12 && white < seen / 2;
    }

    // A single differing byte is enough here, unlike in `Shows`.
    bool ShowsAnyOf(const std::vector<const engine::SceneObject*>& things) { return Look() != LookWithout(things); }

    // Fails the test if one of these things stands in the picture, but doesn't show there.
    void ExpectToShowEach(const std::vector<const engine::SceneObject*>& things) {
        const engine::Camera& camera = *engine::Camera::Main();
        Pixels with = Look(), without = LookWithout(things);
        for (const engine::SceneObject* thing : things) {
            engine::Vector3 seen = camera.WorldToScreen(thing->WorldPosition());
            // Scales the place from the camera's picture to the small one. Its rows begin at the
            // top, hence the turn of y below: a height of 0 is row 35.
            engine::Vector2 place = engine::Vector2(seen) / camera.PictureSize() * engine::Vector2(WIDTH, HEIGHT);
            int x = int(place.x), y = HEIGHT - 1 - int(place.y), change = 0;
            // What is behind the camera or within two pixels of the edge isn't asked. This also
            // keeps the 3 x 3 pixels around the place inside the picture.
            if (seen.z < 0 || x < 2 || x > WIDTH - 3 || y < 2 || y > HEIGHT - 3) continue;
            for (int row = y - 1; row <= y + 1; ++row)
                for (auto at = size_t(4 * (row * WIDTH + x - 1)), end = at + 12; at < end; ++at)
                    change = std::max(change, std::abs(with[at] - without[at]));
            EXPECT_GT(change, 6) << thing->name << " can't be seen";
        }
    }

private:
    Pixels LookWithout(const std::vector<const engine::SceneObject*>& things) {
        std::vector<engine::Renderer*> parts;
        // Only parts that are switched on are noted, so one that was off before stays off
        // afterwards.
        for (const engine::SceneObject* thing : things)
            for (engine::Renderer* part : thing->GetAllInChildren<engine::Renderer>())
                if (part->IsEnabled()) parts.push_back(part);
        for (engine::Renderer* part : parts) part->SetEnabled(false);
        Pixels without = Look();
        for (engine::Renderer* part : parts) part->SetEnabled(true);
        return without;
    }
    Pixels Look() {
        // Only the visible layers are noted, hidden and shown again; the others stay as they were.
        std::vector<engine::ScreenLayer*> layers = engine::ScreenLayer::InOrder();
        std::erase_if(layers, [](const engine::ScreenLayer* layer) { return !layer->isVisible; });
        for (engine::ScreenLayer* layer : layers) layer->isVisible = false;
        engine::RenderTarget frame(WIDTH, HEIGHT, engine::PixelFormat::Color, false);
        drawer.Draw(frame);
        for (engine::ScreenLayer* layer : layers) layer->isVisible = true;
        return frame.ReadPixels();
    }

    // Declared before the drawer, so the window opens first and closes last.
    std::unique_ptr<engine::Window> window = engine::Window::Open({.width = WIDTH, .height = HEIGHT, .isHidden = true});
    engine::FrameDrawer drawer;
};
