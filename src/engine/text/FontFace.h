#pragma once

#include "engine/base/Vector.h"

struct hb_font_t;
struct hb_feature_t;

namespace engine {

// A glyph in its place in a run. Lengths are in sizes of the font.
struct ShapedGlyph {
    uint32_t glyph = 0;
    int character = 0;   // the first character of the text for which the glyph stands
    float advance = 0;
    Vector2 offset{0, 0};
};

// The letters of one file: one weight and slant of a font. It turns characters into glyphs, gives their measures and
// outlines, and needs neither sizes nor pixels: all lengths are in sizes of the font, y upwards.
class FontFace {
public:
    // A file that can't be read is logged and gives a face without glyphs.
    FontFace(const std::filesystem::path& file, int index, const std::vector<std::string>& features, bool tall);
    ~FontFace();
    FontFace(const FontFace&) = delete;

    uint32_t Number() const { return number; }   // counts all faces from 0
    bool IsTall() const { return tall; }
    bool IsItalic() const { return italic; }
    float Ascent() const { return ascent; }
    float Descent() const { return descent; }   // below 0
    float UnderlinePlace() const { return underlinePlace; }
    float UnderlineWidth() const { return underlineWidth; }
    float CapitalHeight() const { return capitalHeight; }

    bool Has(char32_t code) const { return GlyphOf(code) != 0; }
    uint32_t GlyphOf(char32_t code) const;
    const Rect& Ink(uint32_t glyph) const;   // what the glyph covers around its origin

    // Adds the glyphs for a part of a text that is in one script and one direction, from left to right.
    void Shape(std::span<const char32_t> text, int first, int count, bool rightToLeft,
               std::vector<ShapedGlyph>& glyphs) const;

    // Adds the glyphs for printable characters of ASCII, for which a table is enough.
    void ShapePlain(std::span<const char32_t> text, int first, int count, std::vector<ShapedGlyph>& glyphs) const;
    ShapedGlyph ShapeOne(char32_t code) const;
    static bool IsPlain(char32_t code) { return code >= ' ' && code <= '~'; }

    struct Edge {
        Vector2 from, to;
    };
    // The outline as straight edges that are off the curves by no more than the tolerance. The ink is the area that
    // they wind around.
    std::vector<Edge> Outline(uint32_t glyph, float tolerance) const;

private:
    static constexpr int PLAIN = '~' - ' ' + 1;
    struct PlainGlyphs;
    PlainGlyphs& Plain() const;

    uint32_t number;
    bool tall, italic;
    hb_font_t* font;
    std::vector<hb_feature_t> features;
    float size = 1;   // font units to the size of the font
    float ascent = 0, descent = 0, underlinePlace = 0, underlineWidth = 0, capitalHeight = 0;
    mutable std::unique_ptr<PlainGlyphs> plain;
    mutable std::unordered_map<uint32_t, Rect> inks;
};

// The language whose forms letters take where languages share them (Chinese and Japanese), and by whose rules lines
// break.
void SetTextLanguage(std::string_view code);
const std::string& TextLanguage();

}   // namespace engine
