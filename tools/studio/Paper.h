#pragma once

#include <cairo.h>

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace studio {

// A picture in the making. What is drawn later lies on top.
class Paper {
public:
    Paper(int width, int height);
    engine::Rect Whole() const;

    // A pool of light in the dark.
    void DrawBackdrop(const engine::Rect& area, const engine::Color& middle, const engine::Color& edge);
    bool DrawSvg(const std::filesystem::path& file);   // over the whole; false if it can't be read
    // Red, green, blue and opacity as the renderer leaves them, scaled to the area.
    void DrawPixels(const engine::Rect& area, std::vector<uint8_t> pixels, int width, int height);
    void DrawText(engine::Vector2 place, const std::string& text);

    std::string Png() const;

private:
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen;
};

}   // namespace studio
