/*
 * Wraps one HarfBuzz font and gives its measures, shapes and outlines in sizes of the font. Shape
 * runs HarfBuzz on a part of a text, while ShapePlain adds up advances and kerning from a table
 * that Shape itself fills on demand. Outline lets HarfBuzz draw into an OutlineDrawing, which
 * turns curves into edges. The buffer, the text language and the counter of faces are shared by
 * all faces, and the caches change inside const methods.
 */
#include "engine/text/FontFace.h"

#include <hb-ot.h>

#include "engine/base/Log.h"

namespace engine {

namespace {

// Numbers are not given again after a face is gone, so they can serve as keys, as in GlyphAtlas.
uint32_t faces = 0;
std::string textLanguage = "en";

// Text is shaped in one buffer, which keeps its memory.
hb_buffer_t* Buffer() {
    // Every call empties this same buffer, so results must be copied out before the next call.
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    return buffer;
}

// Whether a script needs no ligatures, as Latin and its relatives. Without ligatures, each character is a glyph that
// can move alone.
bool IsLoose(hb_script_t script) {
    // Digits and punctuation alone give HarfBuzz no script to guess, which leaves it invalid; they
    // count as loose too.
    return script == HB_SCRIPT_LATIN || script == HB_SCRIPT_GREEK || script == HB_SCRIPT_CYRILLIC ||
           script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INVALID;
}

// Collects the edges that HarfBuzz draws, curves cut into straight pieces.
struct OutlineDrawing {
    float size, tolerance;
    std::vector<FontFace::Edge> edges;
    Vector2 pen{0, 0};

    void LineTo(Vector2 to) {
        // An edge without length has no direction and adds nothing to the outline, so it is left
        // out.
        if (to != pen) edges.push_back({pen, to});
        pen = to;
    }
    void CurveTo(Vector2 a, Vector2 b, Vector2 to) {
        Vector2 from = pen;
        // The larger second difference of the control points limits how far the curve leaves its
        // chords: 0.75 * bend / pieces² at most. With a bend of 0.1 and a tolerance of 0.05 / 64,
        // the root of 96 is about 9.8, so 10 pieces are drawn. A straight curve has a bend of 0
        // and still needs one piece to reach its end.
        float bend = std::max(glm::length(from - 2.0f * a + b), glm::length(a - 2.0f * b + to));
        int pieces = std::clamp(static_cast<int>(std::ceil(std::sqrt(0.75f * bend / tolerance))), 1, 32);
        for (int i = 1; i <= pieces; ++i) {
            float t = float(i) / pieces, u = 1 - t;
            // At the last piece u is 0, so the pen lands exactly on the end of the curve and the
            // next edge joins without a gap.
            LineTo(u * u * u * from + 3 * u * u * t * a + 3 * u * t * t * b + t * t * t * to);
        }
    }
};

// The functions hold no state of their own; the drawing comes in as `data`. Quadratic curves need
// no function here, since HarfBuzz passes them on as cubic ones, and it draws the line that closes
// a contour itself.
hb_draw_funcs_t* DrawFunctions() {
    static hb_draw_funcs_t* functions = [] {
        auto* f = hb_draw_funcs_create();
        hb_draw_funcs_set_move_to_func(
            f,
            [](hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x, float y, void*) {
                auto& drawing = *static_cast<OutlineDrawing*>(data);
                drawing.pen = Vector2(x, y) / drawing.size;
            },
            nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(
            f,
            [](hb_draw_funcs_t*, void* data, hb_draw_state_t*, float x, float y, void*) {
                auto& drawing = *static_cast<OutlineDrawing*>(data);
                drawing.LineTo(Vector2(x, y) / drawing.size);
            },
            nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(
            f,
            [](hb_draw_funcs_t*, void* data, hb_draw_state_t*, float ax, float ay, float bx, float by, float x, float y,
               void*) {
                auto& drawing = *static_cast<OutlineDrawing*>(data);
                drawing.CurveTo(Vector2(ax, ay) / drawing.size, Vector2(bx, by) / drawing.size,
                                Vector2(x, y) / drawing.size);
            },
            nullptr, nullptr);
        return f;
    }();
    return functions;
}

}   // namespace

// Glyphs and advances of the printable characters of ASCII, and how much each pair of them moves together.
struct FontFace::PlainGlyphs {
    std::array<uint32_t, PLAIN> glyphs;
    std::array<float, PLAIN> advances;
    std::array<float, PLAIN * PLAIN> kerning;   // NaN until the pair is first used
};

FontFace::FontFace(const std::filesystem::path& file, int index, const std::vector<std::string>& featureNames,
                   bool tall)
    : number(faces++), tall(tall) {
    hb_blob_t* blob = hb_blob_create_from_file_or_fail(file.c_str());
    if (!blob) LogError("The font {} can't be read; its texts show no letters", file.string());
    // An empty blob still gives a valid face, so a failed file needs no separate path below.
    hb_face_t* face = hb_face_create(blob ? blob : hb_blob_get_empty(), index);
    font = hb_font_create(face);
    size = float(hb_face_get_upem(face));
    // With the scale equal to the units per em, HarfBuzz answers in font units, and dividing by
    // size gives sizes of the font: 500 of 1000 units is 0.5.
    hb_font_set_scale(font, int(size), int(size));
    // The file itself tells whether it slants, so an upright face that stands in for an italic one
    // is not italic.
    italic = hb_style_get_value(font, HB_STYLE_TAG_SLANT_ANGLE) != 0;
    // The font keeps its own reference to the face, and the face to the blob, so both can be let
    // go here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);

    for (const std::string& name : featureNames) {
        hb_feature_t feature;
        if (hb_feature_from_string(name.c_str(), int(name.size()), &feature)) features.push_back(feature);
    }
    auto measure = [&](hb_ot_metrics_tag_t tag) {
        hb_position_t value = 0;
        hb_ot_metrics_get_position_with_fallback(font, tag, &value);
        return float(value) / size;
    };
    ascent = measure(HB_OT_METRICS_TAG_HORIZONTAL_ASCENDER);
    descent = measure(HB_OT_METRICS_TAG_HORIZONTAL_DESCENDER);
    // Limits for fonts that ask for room for piles of marks, which no everyday text has. With that room, panels would
    // grow out of the window.
    constexpr float HIGHEST = 1.05f, DEEPEST = -0.35f;
    // An ascent of 1.3 becomes 1.05 and a descent of -0.5 becomes -0.35; values within the limits
    // stay.
    if (tall) ascent = std::min(ascent, HIGHEST), descent = std::max(descent, DEEPEST);
    underlinePlace = measure(HB_OT_METRICS_TAG_UNDERLINE_OFFSET);
    underlineWidth = measure(HB_OT_METRICS_TAG_UNDERLINE_SIZE);
    capitalHeight = measure(HB_OT_METRICS_TAG_CAP_HEIGHT);
}

FontFace::~FontFace() { hb_font_destroy(font); }

// Glyph 0 is the font's sign for a missing character, so 0 can also mean that there is none, which
// Has relies on.
uint32_t FontFace::GlyphOf(char32_t code) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(font, code, &glyph) ? glyph : 0;
}

const Rect& FontFace::Ink(uint32_t glyph) const {
    // The empty entry goes in first, so glyphs without ink are remembered as well and HarfBuzz is
    // asked once.
    auto [found, isNew] = inks.try_emplace(glyph);
    hb_glyph_extents_t extents;
    if (isNew && hb_font_get_glyph_extents(font, glyph, &extents) && extents.width && extents.height) {
        // HarfBuzz measures from the top with a negative height: a bearing of 700 and a height of
        // -710 put the lower edge at -10.
        Vector2 corner(extents.x_bearing, extents.y_bearing + extents.height);
        found->second = Rect::Of(corner / size, Vector2(extents.width, -extents.height) / size);
    }
    return found->second;
}

void FontFace::Shape(std::span<const char32_t> text, int first, int count, bool rightToLeft,
                     std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = Buffer();
    // The whole text goes in, with only a part to be shaped, so letters at the ends of the part
    // can join with their neighbours. Clusters then count from the start of the text, as
    // ShapedGlyph::character needs.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), first, count);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string(textLanguage.c_str(), int(textLanguage.size())));
    // Fills in only what is still unset, here the script, and so must come before the script is
    // read.
    hb_buffer_guess_segment_properties(buffer);

    static std::vector<hb_feature_t> wanted;
    wanted = features;
    if (IsLoose(hb_buffer_get_script(buffer))) {
        for (hb_tag_t tag : {HB_TAG('l', 'i', 'g', 'a'), HB_TAG('c', 'a', 'l', 't')}) {
            // For the same tag HarfBuzz lets the later entry win, so these zeros also override a
            // font's own features.
            wanted.push_back({tag, 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END});
        }
    }
    hb_shape(font, buffer, wanted.data(), unsigned(wanted.size()));

    unsigned length = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &length);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &length);
    for (unsigned i = 0; i < length; ++i) {
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster), float(places[i].x_advance) / size,
                          Vector2(places[i].x_offset, places[i].y_offset) / size});
    }
}

FontFace::PlainGlyphs& FontFace::Plain() const {
    if (plain) return *plain;
    plain = std::make_unique<PlainGlyphs>();
    plain->kerning.fill(std::numeric_limits<float>::quiet_NaN());
    std::vector<ShapedGlyph> glyphs;
    for (int i = 0; i < PLAIN; ++i) {
        char32_t code = ' ' + i;
        glyphs.clear();
        Shape({&code, 1}, 0, 1, false, glyphs);
        plain->glyphs[i] = glyphs.empty() ? 0 : glyphs[0].glyph;
        plain->advances[i] = glyphs.empty() ? 0 : glyphs[0].advance;
    }
    return *plain;
}

void FontFace::ShapePlain(std::span<const char32_t> text, int first, int count,
                          std::vector<ShapedGlyph>& glyphs) const {
    PlainGlyphs& table = Plain();
    for (int i = first; i < first + count; ++i) {
        int code = int(text[i] - ' ');
        float advance = table.advances[code];
        // The last character gets no kerning, since the pair would reach beyond this part.
        if (i + 1 < first + count) {
            int next = int(text[i + 1] - ' ');
            // The first character picks the row: "AV" is at 33 * 95 + 54 = 3189. Characters must
            // pass IsPlain, or the index leaves the table.
            float& kerning = table.kerning[code * PLAIN + next];
            if (std::isnan(kerning)) {
                std::vector<ShapedGlyph> pair;
                Shape(text.subspan(i, 2), 0, 2, false, pair);
                // Kerning is the width of the pair less both single advances: 1.1 for two letters
                // of 0.6 gives -0.1. All of it goes to the first letter's advance.
                kerning = -table.advances[code] - table.advances[next];
                for (const ShapedGlyph& glyph : pair) kerning += glyph.advance;
            }
            advance += kerning;
        }
        glyphs.push_back({table.glyphs[code], i, advance, {0, 0}});
    }
}

ShapedGlyph FontFace::ShapeOne(char32_t code) const {
    static std::vector<ShapedGlyph> glyphs;
    glyphs.clear();
    IsPlain(code) ? ShapePlain({&code, 1}, 0, 1, glyphs) : Shape({&code, 1}, 0, 1, false, glyphs);
    return glyphs.empty() ? ShapedGlyph() : glyphs.front();
}

std::vector<FontFace::Edge> FontFace::Outline(uint32_t glyph, float tolerance) const {
    OutlineDrawing drawing{size, tolerance, {}};
    hb_font_get_glyph_shape(font, glyph, DrawFunctions(), &drawing);
    // A member is not moved out by a plain return, so the move saves a copy of the edges.
    return std::move(drawing.edges);
}

void SetTextLanguage(std::string_view code) { textLanguage = code; }

const std::string& TextLanguage() { return textLanguage; }

}   // namespace engine
