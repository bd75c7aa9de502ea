/*
 * Wraps a cairo image and the pen that draws on it, and turns the result into a PNG. Backdrops,
 * SVG drawings, rendered frames and text all go through the same pen straight onto the surface, so
 * the order of the calls decides what covers what. Frames need their bytes rearranged before cairo
 * can blend them over what is already there.
 */
#include "studio/Paper.h"

#include <librsvg/rsvg.h>

using namespace engine;

namespace studio {

Paper::Paper(int width, int height)
    : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy),
      pen(cairo_create(surface.get()), cairo_destroy) {}

Rect Paper::Whole() const {
    return {{0, 0}, {cairo_image_surface_get_width(surface.get()), cairo_image_surface_get_height(surface.get())}};
}

void Paper::DrawBackdrop(const Rect& area, const Color& middle, const Color& edge) {
    Vector2 center = area.Center();
    // With half the diagonal as its radius, the pool reaches the edge colour just at the corners.
    cairo_pattern_t* pool =
        cairo_pattern_create_radial(center.x, center.y, 0, center.x, center.y, glm::length(area.Size()) / 2);
    // Eighths are exact as floats, so the loop does reach 1 and makes nine stops. They imitate a
    // smooth curve, as cairo itself blends linearly between stops.
    for (float place = 0; place <= 1; place += 0.125f) {
        Color color = Mix(middle, edge, glm::smoothstep(0.f, 1.f, place));
        cairo_pattern_add_color_stop_rgba(pool, place, color.r, color.g, color.b, color.a);
    }
    cairo_set_source(pen.get(), pool);
    cairo_rectangle(pen.get(), area.min.x, area.min.y, area.Width(), area.Height());
    cairo_fill(pen.get());
    cairo_pattern_destroy(pool);
}

bool Paper::DrawSvg(const std::filesystem::path& file) {
    RsvgHandle* drawing = rsvg_handle_new_from_file(file.c_str(), nullptr);
    if (!drawing) return false;
    RsvgRectangle whole{0, 0, Whole().Width(), Whole().Height()};
    // The drawing is fitted to the whole paper, whatever its own size. A failure here also answers
    // false, like a file that can't be read.
    bool isDrawn = rsvg_handle_render_document(drawing, pen.get(), &whole, nullptr);
    g_object_unref(drawing);
    return isDrawn;
}

void Paper::DrawPixels(const Rect& area, std::vector<uint8_t> pixels, int width, int height) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        // Cairo wants blue first on little-endian machines, with colours already multiplied by
        // opacity. A glow of 40, 200, 90 with opacity 0 becomes 90, 200, 40 with opacity 200.
        std::swap(pixels[i], pixels[i + 2]);
        // Light that spreads beyond a thing has no opacity of its own, and no colour can be brighter than that.
        pixels[i + 3] = *std::max_element(&pixels[i], &pixels[i] + 4);
    }
    // Cairo borrows these bytes without copying them. The picture must be painted, and released by
    // the pen in cairo_restore, before the vector goes away.
    cairo_surface_t* picture =
        cairo_image_surface_create_for_data(pixels.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4);
    cairo_save(pen.get());
    cairo_translate(pen.get(), area.min.x, area.min.y);
    cairo_scale(pen.get(), area.Width() / double(width), area.Height() / double(height));
    cairo_set_source_surface(pen.get(), picture, 0, 0);
    cairo_paint(pen.get());
    cairo_restore(pen.get());
    cairo_surface_destroy(picture);
}

void Paper::DrawText(Vector2 place, const std::string& text) {
    cairo_select_font_face(pen.get(), "Inter", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(pen.get(), 12);
    cairo_set_source_rgb(pen.get(), 0.8, 0.85, 0.88);
    cairo_move_to(pen.get(), place.x, place.y);
    cairo_show_text(pen.get(), text.c_str());
}

std::string Paper::Png() const {
    std::string bytes;
    auto append = [](void* to, const unsigned char* more, unsigned count) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(more), count);
        return CAIRO_STATUS_SUCCESS;
    };
    cairo_surface_write_to_png_stream(surface.get(), append, &bytes);
    return bytes;
}

}   // namespace studio
