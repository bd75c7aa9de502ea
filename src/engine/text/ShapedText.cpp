/*
 * Turns a text into characters, runs of one face and direction, and glyphs with their advances.
 * Read works in a fixed order: tags, directions, line breaks, clusters, then a face for each
 * character, and last the glyphs. ChooseFace and Shape look up marks through the cells, so a
 * cell's stretch must be set before either is called. Missing characters may be replaced in the
 * text itself, which keeps its length, so indices stay valid.
 */
#include "engine/text/ShapedText.h"

#include <unicode/uchar.h>

#include "engine/base/Lasting.h"
#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"
#include "engine/text/Font.h"
#include "engine/text/MissingGlyphReporter.h"
#include "engine/text/TextFlow.h"
#include "engine/text/scripts/ArabicTextDisplay.h"
#include "engine/text/scripts/Clusters.h"

namespace engine {

namespace {

// Format characters such as joiners count as marks too, but none below 0x300, where a soft hyphen
// would be one.
bool IsMark(char32_t code) { return code >= 0x300 && (U_GET_GC_MASK(UChar32(code)) & (U_GC_M_MASK | U_GC_CF_MASK)); }

bool HasInk(char32_t code) { return !u_hasBinaryProperty(UChar32(code), UCHAR_DEFAULT_IGNORABLE_CODE_POINT); }

// In UTF-8, the combining marks begin with one of these two bytes.
bool MayCompose(std::string_view text) { return text.find_first_of("\xcc\xcd") != text.npos; }

}   // namespace

void ShapedText::Read(std::string_view text, const TextStyle& style) {
    font = style.font ? style.font : Font::Default();
    bold = style.bold;
    italic = style.italic;
    // Texts without tags are typed by players. They keep their characters, which the cursor counts.
    if (style.tags && MayCompose(text)) tagged.Read(ArabicTextDisplay::Composed(text), style);
    else tagged.Read(text, style);
    // The view stays valid through Read, as ChooseFace replaces characters in place and adds none.
    std::u32string_view characters(tagged.characters.data(), tagged.characters.size());
    runsFromTheRight = style.rightToLeft || ArabicTextDisplay::ContainsArabic(characters);
    FindDirections(tagged.characters, runsFromTheRight, levels);
    static std::vector<bool> breaks;
    FindLineBreaks(tagged.characters, breaks);
    if (runsFromTheRight) KeepUnitsWithAmounts(tagged.characters, breaks);

    bool isJapanese = TextLanguage() == "ja";
    int count = int(tagged.characters.size()), stretch = 0;
    cells.assign(count, {});
    // Each character of a cluster gets the same end, by which BeginsCluster finds where the next
    // one starts.
    for (int first = 0, end; first < count; first = end) {
        end = int(NextCluster(characters, size_t(first)));
        for (int i = first; i < end; ++i) cells[i].clusterEnd = end;
    }
    runs.clear();
    const FontFace* before = nullptr;
    for (int i = 0; i < count; ++i) {
        while (stretch + 1 < int(tagged.stretches.size()) && tagged.stretches[stretch + 1].first <= i) ++stretch;
        // ChooseFace reads this cell's marks below, so the stretch is set first.
        cells[i].stretch = stretch;
        cells[i].canBreak = breaks[i];
        cells[i].splitsWord = isJapanese && breaks[i] && SplitsJapaneseWord(characters, size_t(i));

        const FontFace* face = ChooseFace(i, before, text);
        uint8_t level = levels.empty() ? 0 : levels[i];
        // A character without a face begins a run of its own, so two sprites in a row stay apart,
        // and Shape can take the sprite from the first character.
        if (runs.empty() || !face || runs.back().face != face || runs.back().level != level) {
            runs.push_back({.first = i, .face = face, .level = level});
        }
        runs.back().end = i + 1;
        // After a sprite or a line end this is null, so a space there is given a face by its own
        // marks.
        before = face;
    }
    glyphs.clear();
    for (Run& run : runs) Shape(run);
}

const Font& ShapedText::FontOf(const TextMarks& marks) const { return marks.font ? *marks.font : *font; }

const FontFace& ShapedText::FaceOf(const TextMarks& marks) const {
    return FontOf(marks).Face(bold || marks.bold, italic || marks.italic);
}

const FontFace* ShapedText::FaceFor(char32_t code, const TextMarks& marks) const {
    return FontOf(marks).FaceFor(code, bold || marks.bold, italic || marks.italic);
}

bool ShapedText::IsSpace(int character) const {
    char32_t code = (*this)[character];
    return code == ' ' || code == '\n' || code == 0x2003 || code == 0x3000 || code == 0x200b;
}

const FontFace* ShapedText::ChooseFace(int character, const FontFace* before, std::string_view source) {
    char32_t& code = tagged.characters[character];
    const TextMarks& marks = MarksAt(character);
    if (code == '\n' || code == TaggedText::SPRITE) return nullptr;
    // Printable ASCII skips the search through the lenders and takes the face of its marks. Spaces
    // go on, to stay with the word before them.
    if (FontFace::IsPlain(code) && code != ' ') return &FaceOf(marks);

    // Spaces, marks and joiners stay with the letters before them.
    if (before && (code == ' ' || IsMark(code)) && (before->Has(code) || !HasInk(code))) return before;
    if (const FontFace* face = FaceFor(code, marks)) return face;
    MissingGlyphReporter::OnMissingCharacter(code, FontOf(marks).Name(), source);
    if (HasInk(code)) code = MissingGlyphReporter::RendersAsSpace(code) ? ' ' : '?';
    return &FaceOf(marks);
}

void ShapedText::Shape(Run& run) {
    run.firstGlyph = int(glyphs.size());
    std::span<const char32_t> codes = tagged.characters;
    int count = run.end - run.first;
    if (const Sprite* sprite = MarksAt(run.first).sprite) {
        // A sprite of 64 by 32 has shape 2 and takes 1.2 * 2 + 2 * 0.15 = 2.7. One without height
        // counts as square.
        float shape = sprite->size.y > 0 ? sprite->size.x / sprite->size.y : 1;
        glyphs.push_back({.character = run.first, .advance = SPRITE_HEIGHT * shape + 2 * SPRITE_GAP});
    } else if (run.face && !run.ReadsLeft() &&
               std::ranges::all_of(codes.subspan(run.first, count), FontFace::IsPlain)) {
        run.face->ShapePlain(codes, run.first, count, glyphs);
    } else if (run.face) {
        run.face->Shape(codes, run.first, count, run.ReadsLeft(), glyphs);
    }
    run.endGlyph = int(glyphs.size());
    for (const ShapedGlyph& glyph : std::span(glyphs).subspan(run.firstGlyph)) {
        // Several glyphs can stand for one character, so their advances add up. In a ligature the
        // sum goes to its first character, and the others keep 0.
        cells[glyph.character].advance += glyph.advance;
    }
}

}   // namespace engine
