/*
 * Draws a glyph's distance field when it is first asked for and then finds it again by face and
 * glyph number. Find measures the ink, moves the outline into texels, takes room from Reserve and
 * writes the picture. Reserve fills only the last page, row by row.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/render/Texture.h"
#include "engine/text/DistanceField.h"
#include "engine/text/FontFace.h"

namespace engine {

GlyphAtlas::GlyphAtlas() : pages(std::make_unique<Texture>(PAGE, PAGE, PixelFormat::Gray)) {
    // No smaller copies: distances are right at every size, and mixed ones would wear thin strokes away.
    pages->shrinks = false;
}

GlyphAtlas::~GlyphAtlas() = default;

const GlyphAtlas::Glyph& GlyphAtlas::Find(const FontFace& face, uint32_t number) {
    auto [found, isNew] = glyphs.try_emplace(uint64_t(face.Number()) << 32 | number);
    Glyph& glyph = found->second;
    if (!isNew) return glyph;

    const Rect& ink = face.Ink(number);
    // The entry stays in the map with an empty place, so glyphs without ink are not measured
    // again.
    if (ink.IsEmpty()) return glyph;
    // Whole texels plus the reach of the distances: ink from 0.05 to 0.5 covers 3.2 to 32 texels,
    // so the picture runs from -7 to 42.
    Vector2 corner = glm::floor(ink.min * float(EM)) - float(DEPTH);
    Vector2 size = glm::ceil(ink.max * float(EM)) + float(DEPTH) - corner;
    int width = std::min(int(size.x), PAGE), height = std::min(int(size.y), PAGE);

    std::vector<FontFace::Edge> edges = face.Outline(number, 0.05f / EM);
    for (FontFace::Edge& edge : edges) edge = {edge.from * float(EM) - corner, edge.to * float(EM) - corner};
    Corner place = Reserve(width, height);
    // Reserve may have added a page, so the last layer is read only after it.
    pages->Write(place.x, place.y, width, height, DistanceField(edges, width, height, DEPTH).data(),
                 pages->Layers() - 1);

    glyph.page = pages->Layers() - 1;
    glyph.uv = Rect::Of(Vector2(place.x, place.y) / float(PAGE), Vector2(width, height) / float(PAGE));
    glyph.place = Rect::Of(corner / float(EM), Vector2(width, height) / float(EM));
    return glyph;
}

GlyphAtlas::Corner GlyphAtlas::Reserve(int width, int height) {
    for (Row& row : rows) {
        // A row 50 high takes glyphs from 40 to 50, so little height is wasted.
        if (row.used + width <= PAGE && height <= row.height && height * 5 >= row.height * 4) {
            return {std::exchange(row.used, row.used + width), row.y};
        }
    }
    int y = rows.empty() ? 0 : rows.back().y + rows.back().height;
    if (y + height > PAGE) {
        pages->AddLayer();
        rows.clear();
        y = 0;
    }
    // A little room lets glyphs in that are slightly higher.
    int room = std::min(height + 3, PAGE - y);
    rows.push_back({y, room, width});
    return {0, y};
}

GlyphAtlas& glyphAtlas() {
    static GlyphAtlas atlas;
    return atlas;
}

}   // namespace engine
