#pragma once

#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Window.h"

// Counts how often the picture flashes. A flash is a change of brightness by a tenth of white and back, in a quarter of
// any area a third as wide and high as the picture. More than three in a second can cause seizures (WCAG 2.3.1).
class Flashes {
public:
    static constexpr int LOOKS_A_SECOND = 30;

    void Look() {
        drawer.Draw(frame);
        std::vector<uint8_t> pixels = frame.ReadPixels();
        std::array<float, size_t(COLUMNS * ROWS)> light{};
        for (size_t i = 0; i < pixels.size() / 4; ++i) {
            auto part = [&](size_t color) { return std::pow(float(pixels[4 * i + color]) / 255, 2.2f); };
            light[i / (COLUMNS * SPOT) / SPOT * COLUMNS + i % (COLUMNS * SPOT) / SPOT] +=
                (0.21f * part(0) + 0.72f * part(1) + 0.07f * part(2)) / (SPOT * SPOT);
        }
        changes.emplace_back();
        for (size_t i = 0; i < light.size(); ++i) changes.back()[i] = spots[i].Follow(light[i]);
    }

    double MostInASecond() const {
        double most = 0;
        for (int top = 0; top <= ROWS - ROWS / 3; top += 2)
            for (int left = 0; left <= COLUMNS - COLUMNS / 3; left += 2) most = std::max(most, MostIn(left, top));
        return most;
    }

private:
    static constexpr int COLUMNS = 64, ROWS = 48, SPOT = 5;   // spots, and the pixels along a side of one

    struct Spot {
        float darkest = 1, brightest = 0;   // since the last change
        int way = 0;                        // of that

        int Follow(float light) {
            constexpr float LEAST = 0.1f;
            darkest = std::min(darkest, light);
            brightest = std::max(brightest, light);
            int change = way <= 0 && light >= darkest + LEAST ? 1 : way >= 0 && light <= brightest - LEAST ? -1 : 0;
            if (change != 0) darkest = brightest = light, way = change;
            return change;
        }
    };

    // Half a flash is over once a quarter of the spots have changed together, the other way than before.
    double MostIn(int left, int top) const {
        constexpr int TOGETHER = 5;   // looks
        std::vector<int> halves;
        int way = 0, most = 0;
        for (int look = 0; look < std::ssize(changes); ++look) {
            int sum = 0;
            for (int i = std::max(look - TOGETHER, halves.empty() ? -1 : halves.back()) + 1; i <= look; ++i)
                for (int y = top; y < top + ROWS / 3; ++y)
                    for (int x = left; x < left + COLUMNS / 3; ++x) sum += changes[size_t(i)][size_t(y * COLUMNS + x)];
            if (std::abs(sum) < ROWS / 3 * (COLUMNS / 3) / 4 || sum * way > 0) continue;
            way = sum;
            halves.push_back(look);
            most = std::max(most,
                            int(std::ranges::count_if(halves, [&](int half) { return half > look - LOOKS_A_SECOND; })));
        }
        return most / 2.0;
    }

    std::unique_ptr<engine::Window> window =
        engine::Window::Open({.width = COLUMNS * SPOT, .height = ROWS * SPOT, .isHidden = true});
    engine::FrameDrawer drawer;
    engine::RenderTarget frame{COLUMNS * SPOT, ROWS* SPOT, engine::PixelFormat::Color, false};
    std::array<Spot, size_t(COLUMNS* ROWS)> spots;
    std::vector<std::array<int, size_t(COLUMNS* ROWS)>> changes;
};
