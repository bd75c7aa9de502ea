#include "engine/text/TextLayout.h"

#include <unicode/uchar.h>

#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Shape.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextFlow.h"
#include "engine/text/TextTags.h"

namespace engine {

namespace {

constexpr float SPRITE_HEIGHT = 1.2f;   // of a sprite in a text, in sizes of the font
constexpr float SLANT = 0.2f;           // of italic letters where the font has none of its own
constexpr float ROUNDING = 0.01f;       // a text that was given its preferred width fits it

bool IsSpace(char32_t code) { return code == ' ' || code == 0x2003 || code == 0x3000 || code == 0x200b; }

// Marks and joiners stay with the letter before them.
bool Continues(char32_t code) {
    if (code < 0x300) return false;
    int type = u_charType(UChar32(code));
    return type == U_NON_SPACING_MARK || type == U_ENCLOSING_MARK || type == U_COMBINING_SPACING_MARK || type == U_FORMAT_CHAR;
}

void ReportMissing(char32_t code) {
    static std::unordered_set<char32_t> reported;
    if (reported.insert(code).second) LogWarning("No font has the character U+{:04X}; it is drawn as ?", uint32_t(code));
}

// Whether two styles differ only in how letters are painted.
bool LooksDiffer(const TextStyle& a, TextStyle b) {
    b.color = a.color, b.outline = a.outline, b.outlineWidth = a.outlineWidth;
    b.glow = a.glow, b.glowWidth = a.glowWidth, b.glowOffset = a.glowOffset;
    return a == b;
}

// Whether two styles give the same letters, wherever those stand.
bool LettersAgree(const TextStyle& a, const TextStyle& b) {
    return a.font == b.font && a.bold == b.bold && a.italic == b.italic && a.upperCase == b.upperCase && a.tags == b.tags &&
           a.rightToLeft == b.rightToLeft;
}

}   // namespace

// The work is done in three steps, and each is done again only when something before it has changed: reading turns the
// text into glyphs, placing breaks them into lines in the box, drawing makes shapes of them.
struct TextLayout::Content {
    enum Step { None, Read, Placed, Drawn };

    // Characters that follow each other in one face and one direction.
    struct Run {
        int first, end;
        const FontFace* face;   // none for a sprite or the end of a line
        uint8_t level;
        int firstGlyph, endGlyph;
    };
    struct Cell {
        float advance = 0;   // in sizes of the font; 0 for what belongs to the character before
        int stretch = 0;
    };
    // A letter or sprite in its place.
    struct Mark {
        const FontFace* face;
        uint32_t glyph;
        int character;
        Vector2 origin;
        float size;
    };
    struct Change {
        std::optional<Color> color;
        bool hidden = false;
        Vector2 moved{0, 0};
    };

    std::string text;
    TextStyle style;
    Rect box;
    Preprocessor preprocessor;
    int revealed = ALL;
    Step done = None;

    TaggedText tagged;
    std::vector<Cell> cells;
    std::vector<Run> runs;
    std::vector<ShapedGlyph> glyphs;
    std::vector<uint8_t> levels;
    std::vector<bool> breaks;
    std::optional<Vector2> preferred;
    std::optional<std::pair<float, float>> preferredHeight;   // with the width for which it was asked

    float size = 0;                 // of the font, after shrinking to fit
    std::vector<float> sizes;       // of each stretch
    std::vector<TextLine> lines;
    std::vector<TextCharacter> characters;
    std::vector<Mark> marks;
    std::vector<Change> changes;    // none until there is one

    std::vector<Shape> shapes;

    const TextMarks& MarksAt(int character) const { return tagged.stretches[cells[character].stretch].marks; }
    const Font& FontOf(const TextMarks& marks) const {
        return marks.font ? *marks.font : style.font ? *style.font : *Font::Default();
    }
    const FontFace& FaceOf(const TextMarks& marks) const {
        return FontOf(marks).Face(style.bold || marks.bold, style.italic || marks.italic);
    }

    void ReadText();
    const FontFace* ChooseFace(int character, const FontFace* before);
    void ShapeRun(Run& run);

    struct Extent {
        float width = 0, height = 0;
        bool cutsWords = false;
    };
    struct Ellipsis {
        const FontFace* face = nullptr;
        ShapedGlyph glyph;
        int character = -1;   // the first that is left out; the ellipsis stands for it
    };
    void SetSize(float newSize);
    float WidthOf(int character) const;
    Extent Wrap(float width, std::vector<TextLine>& lines) const;
    TextLine LineAfter(const TextLine* before, int first, int end, float width) const;
    Vector2 Measure(float width);
    float LargestSizeThatFits();
    void Place();
    Ellipsis Shorten();
    void PlaceLine(TextLine& line, const Ellipsis* ellipsis);
    float PlaceRun(const Run& run, int first, int end, Vector2 pen);
    void PlaceMark(const FontFace* face, uint32_t glyph, int character, Vector2 origin, float markSize);

    void Draw();
    void DrawMark(const Mark& mark, bool glowing);
    void DrawUnderlines();
    bool IsVisible(int character) const;
    Color ColorOf(int character) const;

    void Need(Step step) {
        if (done < Read && step >= Read) ReadText();
        if (done < Placed && step >= Placed) Place();
        if (done < Drawn && step >= Drawn) Draw();
        done = std::max(done, step);
    }
    void ForgetSizes() { preferred.reset(), preferredHeight.reset(); }
    void Redo(Step step) { done = std::min(done, Step(step - 1)); }
    Change& ChangeOf(int character) {
        Need(Placed);
        Redo(Drawn);
        changes.resize(characters.size() + 1);   // one more takes what is meant for no character
        return changes[std::clamp(character, 0, int(characters.size()))];
    }
};

// Reading

void TextLayout::Content::ReadText() {
    tagged.Read(preprocessor ? preprocessor(text) : text, style);
    std::span<char32_t> codes = tagged.characters;
    int count = int(codes.size());
    FindLineBreaks(codes, breaks);
    FindDirections(codes, style.rightToLeft, levels);

    cells.assign(count, {});
    runs.clear();
    glyphs.clear();
    ForgetSizes();
    int stretch = 0;
    const FontFace* before = nullptr;
    for (int i = 0; i < count; ++i) {
        while (stretch + 1 < int(tagged.stretches.size()) && tagged.stretches[stretch + 1].first <= i) ++stretch;
        cells[i].stretch = stretch;
        bool isLetter = codes[i] != '\n' && codes[i] != TaggedText::SPRITE;
        const FontFace* face = isLetter ? ChooseFace(i, before) : nullptr;
        uint8_t level = levels.empty() ? 0 : levels[i];
        if (runs.empty() || !face || runs.back().face != face || runs.back().level != level) {
            runs.push_back({i, i, face, level, 0, 0});
        }
        runs.back().end = i + 1;
        before = face;
    }
    for (Run& run : runs) ShapeRun(run);
}

const FontFace* TextLayout::Content::ChooseFace(int character, const FontFace* before) {
    char32_t& code = tagged.characters[character];
    const TextMarks& marks = MarksAt(character);
    const FontFace& own = FaceOf(marks);
    if (FontFace::IsPlain(code) && code != ' ') return &own;
    if (before && (Continues(code) || code == ' ') && (before->Has(code) || u_charType(UChar32(code)) == U_FORMAT_CHAR)) return before;
    const FontFace* face = FontOf(marks).FaceFor(code, style.bold || marks.bold, style.italic || marks.italic);
    if (!face && !u_hasBinaryProperty(UChar32(code), UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) {
        ReportMissing(code);
        code = '?';
    }
    return face ? face : &own;
}

void TextLayout::Content::ShapeRun(Run& run) {
    run.firstGlyph = int(glyphs.size());
    std::span<const char32_t> codes = tagged.characters;
    if (run.face) {
        bool isPlain = run.level % 2 == 0 && std::all_of(codes.begin() + run.first, codes.begin() + run.end, FontFace::IsPlain);
        if (isPlain) run.face->ShapePlain(codes, run.first, run.end - run.first, glyphs);
        else run.face->Shape(codes, run.first, run.end - run.first, run.level % 2, glyphs);
    } else if (const Sprite* sprite = MarksAt(run.first).sprite) {
        float shape = sprite->size.y > 0 ? sprite->size.x / sprite->size.y : 1;
        glyphs.push_back({0, run.first, SPRITE_HEIGHT * shape, {0, 0}});
    }
    run.endGlyph = int(glyphs.size());
    for (int i = run.firstGlyph; i < run.endGlyph; ++i) cells[glyphs[i].character].advance += glyphs[i].advance;
}

// Placing

void TextLayout::Content::SetSize(float newSize) {
    size = newSize;
    sizes.clear();
    for (const auto& [first, marks] : tagged.stretches) {
        bool isLess = marks.size.unit == TagLength::Points && marks.size.value < 0;
        sizes.push_back(std::clamp(isLess ? size + marks.size.value : marks.size.Of(size, size), 0.0f, 1000.0f));
    }
}

float TextLayout::Content::WidthOf(int character) const {
    const Cell& cell = cells[character];
    return cell.advance ? (cell.advance + style.characterSpacing / 100) * sizes[cell.stretch] : 0;
}

// Breaks the text into lines, the first of which has its top at 0.
TextLayout::Content::Extent TextLayout::Content::Wrap(float width, std::vector<TextLine>& into) const {
    into.clear();
    Extent extent;
    std::span<const char32_t> codes = tagged.characters;
    int count = int(codes.size());
    int first = 0, lastBreak = 0;
    float pen = 0, inked = 0, inkedAtBreak = 0;   // spaces at the end of a line take no room
    auto endLine = [&](int end, float lineWidth) {
        into.push_back(LineAfter(into.empty() ? nullptr : &into.back(), first, end, lineWidth));
        extent.width = std::max(extent.width, lineWidth);
        first = lastBreak = end;
        pen = inked = 0;
    };
    for (int i = 0; i < count; ++i) {
        if (codes[i] == '\n') {
            endLine(i + 1, inked);
            continue;
        }
        if (breaks[i] && i > first && !(MarksAt(i).unbroken && MarksAt(i - 1).unbroken)) {
            lastBreak = i;
            inkedAtBreak = inked;
        }
        float own = WidthOf(i);
        if (IsSpace(codes[i])) {
            pen += own;
            continue;
        }
        if (pen + own > width + ROUNDING && i > first && own > 0) {
            bool cuts = lastBreak == first;
            extent.cutsWords |= cuts;
            int end = cuts ? i : lastBreak;
            endLine(end, cuts ? inked : inkedAtBreak);
            i = end - 1;
            continue;
        }
        pen += own;
        inked = pen;
    }
    endLine(count, inked);
    extent.height = -into.back().bottom;
    return extent;
}

TextLine TextLayout::Content::LineAfter(const TextLine* before, int first, int end, float width) const {
    // An empty line is as high as the text before it.
    int firstStretch = first < end ? cells[first].stretch : cells.empty() ? 0 : cells.back().stretch;
    int lastStretch = first < end ? cells[end - 1].stretch : firstStretch;
    float ascent = 0, descent = 0;
    auto makeRoom = [&](const FontFace& face, float own) {
        ascent = std::max(ascent, face.Ascent() * own);
        descent = std::min(descent, face.Descent() * own);
    };
    for (int i = firstStretch; i <= lastStretch; ++i) makeRoom(FaceOf(tagged.stretches[i].marks), sizes[i]);
    for (const Run& run : runs) {
        if (run.face && run.face->IsTall() && run.first < end && run.end > first) makeRoom(*run.face, sizes[cells[run.first].stretch]);
    }

    float baseline = -ascent;
    if (before) {
        float natural = ascent - (before->bottom - before->baseline) + style.lineSpacing / 100 * size;
        const TagLength& tag = MarksAt(first - 1).lineHeight;
        const FontFace& face = FaceOf({});
        bool isPercent = tag.unit == TagLength::Percent;
        baseline = before->baseline - tag.Of(isPercent ? (face.Ascent() - face.Descent()) * size : size, natural);
    }
    return {first, end - first, 0, width, baseline, baseline + ascent, baseline + descent};
}

// How much room the text takes at its full size.
Vector2 TextLayout::Content::Measure(float width) {
    static std::vector<TextLine> measured;
    float shown = size;
    SetSize(std::max(style.size, style.largestSize));
    Extent extent = Wrap(width, measured);
    SetSize(shown);
    return {extent.width, extent.height};
}

float TextLayout::Content::LargestSizeThatFits() {
    constexpr float STEP = 0.5f;
    float width = style.wraps ? box.Width() : std::numeric_limits<float>::infinity();
    auto fits = [&](float tried) {
        SetSize(tried);
        Extent extent = Wrap(width, lines);
        return !extent.cutsWords && extent.width <= box.Width() + ROUNDING && extent.height <= box.Height() + ROUNDING;
    };
    if (fits(style.largestSize)) return style.largestSize;
    int low = 0, high = int((style.largestSize - style.smallestSize) / STEP);
    while (low < high) {
        int middle = (low + high + 1) / 2;
        if (fits(style.smallestSize + float(middle) * STEP)) low = middle;
        else high = middle - 1;
    }
    return style.smallestSize + float(low) * STEP;
}

void TextLayout::Content::Place() {
    bool shrinks = style.smallestSize > 0 && style.largestSize > style.smallestSize;
    SetSize(shrinks ? LargestSizeThatFits() : style.size);
    bool wraps = style.wraps && box.Width() > 0;
    Wrap(wraps ? box.Width() : std::numeric_limits<float>::infinity(), lines);
    Ellipsis ellipsis;
    if (style.overflow == TextOverflow::Ellipsis) ellipsis = Shorten();

    float height = -lines.back().bottom;
    float top = style.anchor == TextAnchor::Top      ? box.max.y
                : style.anchor == TextAnchor::Bottom ? box.min.y + height
                                                     : box.Center().y + height / 2;
    characters.assign(cells.size(), {});
    for (size_t i = 0; i < cells.size(); ++i) characters[i].code = tagged.characters[i];
    marks.clear();
    changes.clear();
    for (TextLine& line : lines) {
        line.top += top, line.baseline += top, line.bottom += top;
        bool isLast = &line == &lines.back();
        PlaceLine(line, isLast && ellipsis.character >= 0 ? &ellipsis : nullptr);
    }
}

// Ends a text that is too large for its box with "…" in the last line that fits.
TextLayout::Content::Ellipsis TextLayout::Content::Shorten() {
    size_t fitting = 1;
    while (fitting < lines.size() && -lines[fitting].bottom <= box.Height() + ROUNDING) ++fitting;
    TextLine& line = lines[fitting - 1];
    if (fitting == lines.size() && line.width <= box.Width() + ROUNDING) return {};
    lines.resize(fitting);

    constexpr char32_t code = U'…';
    Ellipsis ellipsis{FontOf({}).FaceFor(code, style.bold, style.italic), {}, line.first};
    if (!ellipsis.face) ellipsis.face = &FaceOf({});
    std::vector<ShapedGlyph> shaped;
    ellipsis.face->Shape({&code, 1}, 0, 1, false, shaped);
    if (!shaped.empty()) ellipsis.glyph = shaped[0];

    float room = box.Width() - ellipsis.glyph.advance * size, pen = 0;
    line.width = 0;
    for (int i = line.first; i < line.first + line.count && pen + WidthOf(i) <= room; ++i) {
        pen += WidthOf(i);
        if (IsSpace(tagged.characters[i]) || tagged.characters[i] == '\n') continue;
        ellipsis.character = std::min(i + 1, int(cells.size()) - 1);
        line.width = pen;
    }
    line.width += ellipsis.glyph.advance * size;
    return ellipsis;
}

void TextLayout::Content::PlaceLine(TextLine& line, const Ellipsis* ellipsis) {
    int number = int(&line - lines.data()), end = line.first + line.count;
    for (int i = line.first; i < end; ++i) characters[i].line = number;

    TextAlign align = line.count ? MarksAt(line.first).align.value_or(style.align) : style.align;
    float free = box.Width() - line.width;
    line.left = box.min.x + (align == TextAlign::Left ? 0 : align == TextAlign::Right ? free : free / 2);

    int inkEnd = ellipsis ? ellipsis->character : end;
    while (inkEnd > line.first && (IsSpace(tagged.characters[inkEnd - 1]) || tagged.characters[inkEnd - 1] == '\n')) --inkEnd;
    bool endsLeft = !levels.empty() && line.count > 0 && levels[std::min(inkEnd, end - 1)] % 2;
    Vector2 pen(line.left, line.baseline);
    if (ellipsis) {
        float width = ellipsis->glyph.advance * size;
        characters[ellipsis->character].code = U'…';
        Vector2 origin(endsLeft ? line.left : line.left + line.width - width, line.baseline);
        PlaceMark(ellipsis->face, ellipsis->glyph.glyph, ellipsis->character, origin, size);
        if (endsLeft) pen.x += width;
    }

    static std::vector<const Run*> parts;
    static std::vector<uint8_t> partLevels;
    static std::vector<int> order;
    parts.clear();
    partLevels.clear();
    auto run = std::partition_point(runs.begin(), runs.end(), [&](const Run& r) { return r.end <= line.first; });
    for (; run != runs.end() && run->first < inkEnd; ++run) {
        parts.push_back(&*run);
        partLevels.push_back(run->level);
    }
    OrderParts(partLevels, order);
    for (int index : order) {
        pen.x = PlaceRun(*parts[index], std::max(parts[index]->first, line.first), std::min(parts[index]->end, inkEnd), pen);
    }
    if (ellipsis) return;

    // Spaces at the end hang over the edge, where a cursor finds them.
    if (endsLeft) pen.x = line.left;
    for (int i = inkEnd; i < end; ++i) {
        if (endsLeft) pen.x -= WidthOf(i);
        characters[i].origin = pen;
        if (!endsLeft) pen.x += WidthOf(i);
    }
}

float TextLayout::Content::PlaceRun(const Run& run, int first, int end, Vector2 pen) {
    bool rightToLeft = run.level % 2;
    auto glyph = glyphs.begin() + run.firstGlyph, last = glyphs.begin() + run.endGlyph;
    glyph = std::partition_point(glyph, last, [&](const ShapedGlyph& g) {
        return rightToLeft ? g.character >= end : g.character < first;
    });
    for (; glyph != last && glyph->character >= first && glyph->character < end; ++glyph) {
        int character = glyph->character;
        const TextMarks& mark = MarksAt(character);
        float own = sizes[cells[character].stretch];
        Vector2 origin = pen + glyph->offset * own + Vector2(0, mark.raise.Of(own, 0));
        PlaceMark(run.face, glyph->glyph, character, origin, own);
        pen.x += glyph->advance * own;
        if (glyph->advance) pen.x += style.characterSpacing / 100 * own;
    }
    // What is drawn together with the character before it, such as an accent or half of a ligature, shares its place.
    for (int i = first + 1; i < end; ++i) {
        if (cells[i].advance || characters[i].visible) continue;
        TextCharacter& character = characters[i];
        character.origin = characters[i - 1].origin;
        character.place = characters[i - 1].place;
        character.visible = characters[i - 1].visible;
    }
    return pen.x;
}

void TextLayout::Content::PlaceMark(const FontFace* face, uint32_t glyph, int index, Vector2 origin, float markSize) {
    TextCharacter& character = characters[index];
    Rect ink;
    if (face) {
        ink = face->Ink(glyph);
    } else {
        float middle = FaceOf({}).CapitalHeight() / 2;
        ink = {{0, middle - SPRITE_HEIGHT / 2}, {cells[index].advance, middle + SPRITE_HEIGHT / 2}};
    }
    if (!character.visible) character.origin = origin;
    if (ink.IsEmpty()) return;

    ink = {origin + ink.min * markSize, origin + ink.max * markSize};
    character.place = character.visible ? Rect{glm::min(character.place.min, ink.min), glm::max(character.place.max, ink.max)} : ink;
    character.visible = true;
    marks.push_back({face, glyph, index, origin, markSize});
}

// Drawing

bool TextLayout::Content::IsVisible(int character) const {
    return character < revealed && !(character < int(changes.size()) && changes[character].hidden);
}

Color TextLayout::Content::ColorOf(int character) const {
    if (character < int(changes.size()) && changes[character].color) return *changes[character].color;
    const std::optional<Color>& tag = MarksAt(character).color;
    return tag ? tag->Faded(style.color.a) : style.color;
}

void TextLayout::Content::Draw() {
    shapes.clear();
    if (style.glowWidth > 0) {
        for (const Mark& mark : marks) DrawMark(mark, true);
    }
    DrawUnderlines();
    for (const Mark& mark : marks) DrawMark(mark, false);
}

void TextLayout::Content::DrawMark(const Mark& mark, bool glowing) {
    if (!IsVisible(mark.character)) return;
    Shape shape;
    shape.origin = Vector3(mark.origin, 0);
    if (mark.character < int(changes.size())) shape.origin += Vector3(changes[mark.character].moved, 0);
    Color color = ColorOf(mark.character);

    if (!mark.face) {
        if (glowing) return;
        const Sprite& sprite = *MarksAt(mark.character).sprite;
        const Rect& place = characters[mark.character].place;
        shape.rect = {place.min - mark.origin, place.max - mark.origin};
        shape.uv = sprite.uv;
        shape.texture = sprite.texture ? sprite.texture->Id() : 0;
        shape.layer = uint16_t(sprite.page);
        shape.color = shape.bottom = MarksAt(mark.character).tinted ? color : sprite.color.Faded(style.color.a);
        shapes.push_back(shape);
        return;
    }

    const GlyphAtlas::Glyph& glyph = glyphAtlas().Find(*mark.face, mark.glyph);
    const TextMarks& marksHere = MarksAt(mark.character);
    if ((style.italic || marksHere.italic) && !mark.face->IsItalic()) shape.up.x = SLANT;
    shape.kind = ShapeKind::Glyph;
    shape.rect = {glyph.place.min * mark.size, glyph.place.max * mark.size};
    shape.uv = glyph.uv;
    shape.texture = glyphAtlas().Pages().Id();
    shape.layer = uint16_t(glyph.page);
    shape.field = 2.0f * GlyphAtlas::DEPTH / GlyphAtlas::EM * mark.size;
    if (glowing) {
        shape.color = shape.bottom = CLEAR;
        shape.glow = style.glow.Faded(color.a);
        shape.glowWidth = std::min(style.glowWidth, shape.field / 2);   // as far as the picture of the glyph reaches
        shape.origin += Vector3(style.glowOffset, 0);
    } else {
        shape.color = shape.bottom = color;
        shape.border = style.outline.Faded(color.a);
        shape.borderWidth = style.outlineWidth;
    }
    shapes.push_back(shape);
}

void TextLayout::Content::DrawUnderlines() {
    auto isUnderlined = [&](int i) { return (style.underline || MarksAt(i).underline) && IsVisible(i); };
    for (const TextLine& line : lines) {
        int end = line.first + line.count;
        while (end > line.first && !characters[end - 1].visible) --end;
        for (int i = line.first; i < end; ++i) {
            if (!isUnderlined(i)) continue;
            // One line under all that follows in the same size and colour.
            int first = i;
            float left = characters[i].origin.x, right = left;
            for (; i < end && isUnderlined(i) && cells[i].stretch == cells[first].stretch; ++i) {
                left = std::min(left, characters[i].origin.x);
                right = std::max(right, characters[i].origin.x + WidthOf(i));
            }
            float own = sizes[cells[first].stretch];
            const FontFace& face = FaceOf(MarksAt(first));
            Shape shape;
            float middle = characters[first].origin.y + face.UnderlinePlace() * own, width = face.UnderlineWidth() * own;
            shape.rect = {{left, middle - width / 2}, {right, middle + width / 2}};
            shape.color = shape.bottom = ColorOf(first);
            shapes.push_back(shape);
            --i;
        }
    }
}

// What others see

TextLayout::TextLayout() : content(std::make_unique<Content>()) {}
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

bool TextLayout::SetText(std::string_view text) {
    if (content->text == text) return false;
    content->text = text;
    content->Redo(Content::Read);
    return true;
}

bool TextLayout::SetStyle(const TextStyle& style) {
    if (content->style == style) return false;
    Content::Step step = LooksDiffer(content->style, style)    ? Content::Drawn
                         : LettersAgree(content->style, style) ? Content::Placed
                                                               : Content::Read;
    if (step == Content::Placed) content->ForgetSizes();
    content->style = style;
    content->Redo(step);
    return true;
}

bool TextLayout::SetBox(const Rect& box) {
    if (content->box == box) return false;
    content->box = box;
    content->Redo(Content::Placed);
    return true;
}

void TextLayout::SetPreprocessor(Preprocessor preprocessor) {
    content->preprocessor = std::move(preprocessor);
    content->Redo(Content::Read);
}

const std::string& TextLayout::Text() const { return content->text; }
const TextStyle& TextLayout::Style() const { return content->style; }
const Rect& TextLayout::Box() const { return content->box; }

Vector2 TextLayout::PreferredSize() {
    content->Need(Content::Read);
    if (!content->preferred) content->preferred = content->Measure(std::numeric_limits<float>::infinity());
    return *content->preferred;
}

float TextLayout::PreferredHeight(float width) {
    Vector2 size = PreferredSize();
    if (size.x <= width || !content->style.wraps) return size.y;
    auto& known = content->preferredHeight;
    if (!known || known->first != width) known = {width, content->Measure(width).y};
    return known->second;
}

Rect TextLayout::Bounds() {
    content->Need(Content::Placed);
    std::optional<Rect> bounds;
    for (int i = 0; i < int(content->characters.size()); ++i) {
        const TextCharacter& character = content->characters[i];
        if (!character.visible || !content->IsVisible(i)) continue;
        bounds = bounds ? Rect{glm::min(bounds->min, character.place.min), glm::max(bounds->max, character.place.max)} : character.place;
    }
    return bounds.value_or(Rect());
}

float TextLayout::FontSize() {
    content->Need(Content::Placed);
    return content->size;
}

std::span<const TextLine> TextLayout::Lines() {
    content->Need(Content::Placed);
    return content->lines;
}

std::span<const TextCharacter> TextLayout::Characters() {
    content->Need(Content::Placed);
    return content->characters;
}

std::span<const Shape> TextLayout::Shapes() {
    content->Need(Content::Drawn);
    return content->shapes;
}

bool TextLayout::Reveal(int characters) {
    if (content->revealed == characters) return false;
    content->revealed = characters;
    content->Redo(Content::Drawn);
    return true;
}

void TextLayout::SetColor(int character, const Color& color) { content->ChangeOf(character).color = color; }
void TextLayout::SetVisible(int character, bool visible) { content->ChangeOf(character).hidden = !visible; }
void TextLayout::Move(int character, Vector2 by) { content->ChangeOf(character).moved += by; }

void TextLayout::Replace(int character, char32_t code) {
    content->Need(Content::Placed);
    for (Content::Mark& mark : content->marks) {
        if (mark.character != character || !mark.face) continue;
        mark.glyph = mark.face->GlyphOf(code);
        content->Redo(Content::Drawn);
    }
}

}   // namespace engine
