#include "engine/render/Screen.h"

#include "engine/base/Lasting.h"

namespace engine {

namespace {
std::vector<ScreenLayer*> layers;
}

Screen& screen() {
    static Lasting<Screen> screen;
    return screen;
}

void Screen::Resize(int newWidth, int newHeight, float newDensity) {
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
    density = newDensity;
    safeArea = {{0, 0}, {float(width), float(height)}};
}

ScreenLayer::ScreenLayer(int order) : order(order) { layers.push_back(this); }

ScreenLayer::~ScreenLayer() { std::erase(layers, this); }

std::vector<ScreenLayer*> ScreenLayer::InOrder() {
    std::vector<ScreenLayer*> sorted = layers;
    std::ranges::stable_sort(sorted, {}, &ScreenLayer::order);
    return sorted;
}

}   // namespace engine
