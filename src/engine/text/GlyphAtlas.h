#pragma once

#include "engine/base/Vector.h"

namespace engine {

class FontFace;
class Texture;

// The pictures of all glyphs in use, on the pages of one texture. Each texel holds how far the edge of the glyph is:
// 0.5 on the edge, 1 at DEPTH texels inside, 0 at DEPTH texels outside. So one picture is sharp at every size, and
// outlines and glows come from the same texels. A glyph never changes its place.
class GlyphAtlas {
public:
    static constexpr int EM = 64;       // texels to the size of a font
    static constexpr int DEPTH = 10;    // texels around a glyph, and the reach of its distances
    static constexpr int PAGE = 2048;   // texels to the side of a page

    struct Glyph {
        Rect uv;      // on its page, from the upper left corner
        Rect place;   // around the origin of the glyph, in sizes of the font, y upwards; empty for glyphs without ink
        int page = 0;
    };

    GlyphAtlas();
    ~GlyphAtlas();

    const Glyph& Find(const FontFace& face, uint32_t glyph);
    const Texture& Pages() const { return *pages; }

private:
    struct Corner {
        int x, y;
    };
    Corner Reserve(int width, int height);

    // Glyphs stand in rows; a row is as high as its first glyph needs, and takes others that are not much lower.
    struct Row {
        int y, height, used;
    };

    std::unordered_map<uint64_t, Glyph> glyphs;
    std::unique_ptr<Texture> pages;
    std::vector<Row> rows;
};

GlyphAtlas& glyphAtlas();

}   // namespace engine
