#include "engine/text/TextLayout.h"

#include "engine/pictures/Sprite.h"
#include "engine/render/Shape.h"
#include "engine/render/Texture.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextFlow.h"
#include "engine/text/scripts/ArabicTextDisplay.h"

namespace engine {

namespace {

constexpr float UNLIMITED = std::numeric_limits<float>::infinity();
constexpr float SLANT = 0.2f;       // the slant of italic letters in fonts without an italic face
constexpr float ROUNDING = 0.01f;   // a tolerance, so that a text fits its own preferred width
constexpr float SIZE_STEP = 0.5f;   // the steps in which a text shrinks to fit

Rect Union(const Rect& a, const Rect& b) { return {glm::min(a.min, b.min), glm::max(a.max, b.max)}; }

bool HasSameLetters(const TextStyle& a, const TextStyle& b) {
    return a.font == b.font && a.bold == b.bold && a.italic == b.italic && a.upperCase == b.upperCase &&
           a.tags == b.tags && a.rightToLeft == b.rightToLeft;
}

// Whether two styles differ at most in how the letters are painted.
bool HasSamePlaces(const TextStyle& a, TextStyle b) {
    b.color = a.color;
    b.outline = a.outline;
    b.outlineWidth = a.outlineWidth;
    b.glow = a.glow;
    b.glowWidth = a.glowWidth;
    b.glowOffset = a.glowOffset;
    b.underline = a.underline;
    return a == b;
}

}   // namespace

// The work has three steps, and each is done again only when something before it has changed: shaping turns the text
// into glyphs, placing breaks them into lines in the box, drawing makes shapes of them.
struct TextLayout::Content {
    enum Step { Nothing, Shaped, Placed, Drawn };

    // A letter or sprite in its place.
    struct Mark {
        const FontFace* face;   // none for a sprite
        uint32_t glyph;
        int character;
        Vector2 origin;
        float size;
    };
    // The changes that were made to a single character.
    struct Change {
        std::optional<Color> color;
        bool hidden = false;
        Vector2 moved{0, 0};
    };
    struct Extent {
        float width = 0, height = 0;
        bool cutsWords = false;
        int splitWords = 0;   // those that go on in the next line where Japanese allows it
    };
    // Ends a text that is too large.
    struct Ellipsis {
        static constexpr char32_t CODE = U'…';
        const FontFace* face = nullptr;
        ShapedGlyph glyph;
        int character = -1;   // the first character that is left out; the ellipsis stands in its place
    };

    std::string source;
    TextStyle style;
    Rect box;
    Preprocessor preprocessor;
    int revealed = ALL;
    std::string language;   // the one that decided on the letters, their lines and their side
    Step done = Nothing;

    ShapedText text;
    std::optional<Vector2> preferred;
    std::optional<std::pair<float, float>> preferredHeight;   // the width that was asked about, then the height

    float size = 0;             // the size of the font, after shrinking to fit
    std::vector<float> sizes;   // one for each stretch of marks
    std::vector<TextLine> lines;
    bool cutsWords = false;
    std::vector<TextCharacter> characters;
    std::vector<Mark> marks;
    std::vector<Change> changes;   // empty until a character is changed

    std::vector<Shape> shapes;

    void Need(Step step);
    void Redo(Step step) { done = std::min(done, Step(step - 1)); }
    void ForgetSizes() { preferred.reset(), preferredHeight.reset(); }

    void SetSize(float newSize);
    float SizeAt(int character) const { return sizes[text.CellAt(character).stretch]; }
    float WidthOf(int character) const;
    Extent Wrap(float width, std::vector<TextLine>& into) const;
    TextLine LineAfter(const TextLine* before, int first, int end, float width) const;
    Vector2 Measure(float width);

    void Place();
    void Balance(int splitWords);
    float LargestSizeThatFits();
    Ellipsis Shorten();
    void PlaceLine(TextLine& line, const Ellipsis* ellipsis);
    void PlaceRuns(int first, int end, Vector2 pen);
    float PlaceRun(const ShapedText::Run& run, int first, int end, Vector2 pen);
    void PlaceSpaces(int first, int end, Vector2 pen, bool readsLeft);
    void PlaceMark(const Mark& mark);

    void Draw();
    void DrawMark(const Mark& mark, bool glowing);
    Shape DrawSprite(const Mark& mark) const;
    Shape DrawGlyph(const Mark& mark, bool glowing) const;
    void DrawUnderlines(const TextLine& line);
    bool IsVisible(int character) const;
    Color ColorOf(int character) const;
    Change& ChangeOf(int character);
};

void TextLayout::Content::Need(Step step) {
    if (language != TextLanguage()) {
        language = TextLanguage();
        done = Nothing;
    }
    if (done < Shaped && step >= Shaped) {
        text.Read(preprocessor ? preprocessor(source) : source, style);
        ForgetSizes();
    }
    if (done < Placed && step >= Placed) Place();
    if (done < Drawn && step >= Drawn) Draw();
    done = std::max(done, step);
}

// Measuring and wrapping

void TextLayout::Content::SetSize(float newSize) {
    size = newSize;
    sizes.clear();
    for (const auto& [first, marks] : text.Stretches()) {
        bool isLess = marks.size.unit == TagLength::Points && marks.size.value < 0;
        sizes.push_back(std::clamp(isLess ? size + marks.size.value : marks.size.Of(size, size), 0.0f, 1000.0f));
    }
}

float TextLayout::Content::WidthOf(int character) const {
    float advance = text.CellAt(character).advance;
    return advance ? (advance + style.characterSpacing / 100) * SizeAt(character) : 0;
}

// Breaks the text into lines, the first of which has its top at 0.
TextLayout::Content::Extent TextLayout::Content::Wrap(float width, std::vector<TextLine>& into) const {
    into.clear();
    Extent extent;
    struct Break {
        int at = 0;
        float inked = 0;
    };
    int first = 0;
    Break lastBreak, lastSplit;   // between words and within one
    float pen = 0, inked = 0;     // spaces at the end of a line take no room
    auto endLine = [&](int end, float lineWidth) {
        into.push_back(LineAfter(into.empty() ? nullptr : &into.back(), first, end, lineWidth));
        extent.width = std::max(extent.width, lineWidth);
        first = lastBreak.at = lastSplit.at = end;
        pen = inked = 0;
    };
    for (int i = 0; i < text.Size(); ++i) {
        if (text[i] == '\n') {
            endLine(i + 1, inked);
            continue;
        }
        if (text.CellAt(i).canBreak && i > first && !(text.MarksAt(i).unbroken && text.MarksAt(i - 1).unbroken)) {
            (text.CellAt(i).splitsWord ? lastSplit : lastBreak) = {i, inked};
        }
        float own = WidthOf(i);
        if (!text.IsSpace(i) && own > 0 && i > first && pen + own > width + ROUNDING) {
            bool splits = lastBreak.at == first && lastSplit.at > first;
            extent.splitWords += splits;
            const Break last = splits ? lastSplit : lastBreak;
            bool cuts = last.at == first;
            extent.cutsWords |= cuts;
            if (cuts && !text.BeginsCluster(i)) {   // a wide cluster runs over the edge uncut
                inked = pen += own;
                continue;
            }
            int end = cuts ? i : last.at;
            endLine(end, cuts ? inked : last.inked);
            i = end - 1;
            continue;
        }
        pen += own;
        if (!text.IsSpace(i)) inked = pen;
    }
    endLine(text.Size(), inked);
    extent.height = -into.back().bottom;
    return extent;
}

TextLine TextLayout::Content::LineAfter(const TextLine* before, int first, int end, float width) const {
    float ascent = 0, descent = 0;
    auto makeRoom = [&](const FontFace& face, float own) {
        ascent = std::max(ascent, face.Ascent() * own);
        descent = std::min(descent, face.Descent() * own);
    };
    // An empty line is as high as the text before it.
    for (int i = text.StretchAt(first); i <= text.StretchAt(std::max(first, end - 1)); ++i) {
        makeRoom(text.FaceOf(text.Stretches()[i].marks), sizes[i]);
    }
    for (const ShapedText::Run& run : text.Runs()) {
        bool isHere = run.first < end && run.end > first;
        if (isHere && run.face && run.face->IsTall()) makeRoom(*run.face, SizeAt(run.first));
    }

    float baseline = -ascent;
    if (before) {
        float natural = ascent - (before->bottom - before->baseline) + style.lineSpacing / 100 * size;
        const TagLength& tag = text.MarksAt(first - 1).lineHeight;
        const FontFace& face = text.FaceOf({});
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

// Placing

void TextLayout::Content::Place() {
    bool shrinks = style.smallestSize > 0 && style.largestSize > style.smallestSize;
    SetSize(shrinks ? LargestSizeThatFits() : style.size);
    bool wraps = style.wraps && box.Width() > 0;
    Extent extent = Wrap(wraps ? box.Width() : UNLIMITED, lines);
    cutsWords = extent.cutsWords || extent.splitWords;
    if (wraps && style.align == TextAlign::Center) Balance(extent.splitWords);
    Ellipsis ellipsis;
    if (style.overflow == TextOverflow::Ellipsis) ellipsis = Shorten();

    float height = -lines.back().bottom;
    float top = style.anchor == TextAnchor::Top      ? box.max.y
                : style.anchor == TextAnchor::Bottom ? box.min.y + height
                                                     : box.Center().y + height / 2;
    characters.assign(text.Size(), {});
    marks.clear();
    changes.clear();
    for (TextLine& line : lines) {
        line.top += top;
        line.baseline += top;
        line.bottom += top;
        bool isCut = ellipsis.character >= 0 && &line == &lines.back();
        PlaceLine(line, isCut ? &ellipsis : nullptr);
    }
}

// Centred lines are about equally long, instead of leaving a word alone in the last one.
void TextLayout::Content::Balance(int splitWords) {
    constexpr size_t MOST_LINES = 8;   // in a text with more lines, a short last one no longer stands out
    size_t count = lines.size();
    if (count < 2 || count > MOST_LINES) return;
    float tooNarrow = box.Width() / float(count) / 2, enough = box.Width();
    while (enough - tooNarrow > size / 2) {
        float middle = (tooNarrow + enough) / 2;
        Extent extent = Wrap(middle, lines);
        bool fits = !extent.cutsWords && extent.splitWords <= splitWords && lines.size() == count;
        (fits ? enough : tooNarrow) = middle;
    }
    Wrap(enough, lines);
}

float TextLayout::Content::LargestSizeThatFits() {
    auto fits = [&](float tried) {
        SetSize(tried);
        Extent extent = Wrap(style.wraps ? box.Width() : UNLIMITED, lines);
        bool isInside = extent.width <= box.Width() + ROUNDING && extent.height <= box.Height() + ROUNDING;
        return isInside && !extent.cutsWords;
    };
    if (fits(style.largestSize)) return style.largestSize;
    int low = 0, high = int((style.largestSize - style.smallestSize) / SIZE_STEP);
    while (low < high) {
        int middle = (low + high + 1) / 2;
        bool isSmallEnough = fits(style.smallestSize + float(middle) * SIZE_STEP);
        (isSmallEnough ? low : high) = isSmallEnough ? middle : middle - 1;
    }
    return style.smallestSize + float(low) * SIZE_STEP;
}

// Ends a text that is too large for its box with "…" in the last line that fits.
TextLayout::Content::Ellipsis TextLayout::Content::Shorten() {
    size_t fitting = 1;
    while (fitting < lines.size() && -lines[fitting].bottom <= box.Height() + ROUNDING) ++fitting;
    TextLine& line = lines[fitting - 1];
    if (!text.Size() || (fitting == lines.size() && line.width <= box.Width() + ROUNDING)) return {};
    lines.resize(fitting);

    Ellipsis ellipsis;
    ellipsis.face = text.FaceFor(Ellipsis::CODE, {});
    if (!ellipsis.face) ellipsis.face = &text.FaceOf({});
    ellipsis.glyph = ellipsis.face->ShapeOne(Ellipsis::CODE);
    ellipsis.character = std::min(line.first, text.Size() - 1);

    float own = ellipsis.glyph.advance * size, pen = 0;
    line.width = own;
    for (int i = line.first; i < line.first + line.count && pen + WidthOf(i) + own <= box.Width(); ++i) {
        pen += WidthOf(i);
        if (text.IsSpace(i) || !text.BeginsCluster(i + 1)) continue;
        ellipsis.character = std::min(i + 1, text.Size() - 1);
        line.width = pen + own;
    }
    return ellipsis;
}

void TextLayout::Content::PlaceLine(TextLine& line, const Ellipsis* ellipsis) {
    int end = line.first + line.count, inkEnd = ellipsis ? ellipsis->character : end;
    while (inkEnd > line.first && text.IsSpace(inkEnd - 1)) --inkEnd;
    for (int i = line.first; i < end; ++i) {
        characters[i].code = text[i];
        characters[i].line = int(&line - lines.data());
        characters[i].readsLeft = text.ReadsLeft(i);
        characters[i].width = WidthOf(i);
    }

    TextAlign align = line.count ? text.MarksAt(line.first).align.value_or(style.align) : style.align;
    // Where one reads from the right, everything in a box changes sides, amounts and foreign words too. A text without
    // a box keeps its side, because it grows away from something.
    bool isMirrored = box.Width() > 0 && ArabicTextDisplay::IsArabicLanguage(TextLanguage());
    TextAlign rightSide = isMirrored ? TextAlign::Left : TextAlign::Right;
    float free = box.Width() - line.width;
    line.left = box.min.x + (align == TextAlign::Center ? free / 2 : align == rightSide ? free : 0);

    bool endsLeft = line.count && text.ReadsLeft(std::min(inkEnd, end - 1));
    Vector2 pen(line.left, line.baseline);
    if (!ellipsis) {
        PlaceRuns(line.first, inkEnd, pen);
        PlaceSpaces(inkEnd, end, pen + Vector2(endsLeft ? 0 : line.width, 0), endsLeft);
        return;
    }
    float own = ellipsis->glyph.advance * size;
    characters[ellipsis->character].code = Ellipsis::CODE;
    Vector2 origin = pen + Vector2(endsLeft ? 0 : line.width - own, 0);
    PlaceMark({ellipsis->face, ellipsis->glyph.glyph, ellipsis->character, origin, size});
    PlaceRuns(line.first, inkEnd, pen + Vector2(endsLeft ? own : 0, 0));
}

void TextLayout::Content::PlaceRuns(int first, int end, Vector2 pen) {
    static std::vector<uint8_t> levels;
    static std::vector<int> order;
    std::span<const ShapedText::Run> runs = text.Runs();
    auto begin = std::partition_point(runs.begin(), runs.end(), [&](const auto& run) { return run.end <= first; });
    levels.clear();
    for (auto run = begin; run != runs.end() && run->first < end; ++run) levels.push_back(run->level);
    OrderParts(levels, order);
    for (int index : order) {
        const ShapedText::Run& run = begin[index];
        pen.x = PlaceRun(run, std::max(run.first, first), std::min(run.end, end), pen);
    }
}

float TextLayout::Content::PlaceRun(const ShapedText::Run& run, int first, int end, Vector2 pen) {
    std::span<const ShapedGlyph> glyphs = text.Glyphs().subspan(run.firstGlyph, run.endGlyph - run.firstGlyph);
    auto glyph = std::partition_point(glyphs.begin(), glyphs.end(), [&](const ShapedGlyph& g) {
        return run.ReadsLeft() ? g.character >= end : g.character < first;
    });
    int before = -1;
    for (; glyph != glyphs.end() && glyph->character >= first && glyph->character < end; ++glyph) {
        int character = glyph->character;
        if (character != before) characters[character].origin = pen;
        before = character;
        float own = SizeAt(character), raise = text.MarksAt(character).raise.Of(own, 0);
        PlaceMark({run.face, glyph->glyph, character, pen + glyph->offset * own + Vector2(0, raise), own});
        pen.x += (glyph->advance + (glyph->advance ? style.characterSpacing / 100 : 0)) * own;
    }
    // A character that is drawn together with the one before, such as an accent or half of a ligature, shares that
    // one's place.
    for (int i = first + 1; i < end; ++i) {
        if (characters[i].width || characters[i].visible) continue;
        characters[i].origin = characters[i - 1].origin;
        characters[i].place = characters[i - 1].place;
        characters[i].visible = characters[i - 1].visible;
    }
    return pen.x;
}

// Spaces at the end of a line hang over its edge, where a cursor finds them.
void TextLayout::Content::PlaceSpaces(int first, int end, Vector2 pen, bool readsLeft) {
    for (int i = first; i < end; ++i) {
        if (readsLeft) pen.x -= characters[i].width;
        characters[i].origin = pen;
        if (!readsLeft) pen.x += characters[i].width;
    }
}

void TextLayout::Content::PlaceMark(const Mark& mark) {
    Rect ink;
    if (mark.face) {
        ink = mark.face->Ink(mark.glyph);
    } else {
        float middle = text.FaceOf({}).CapitalHeight() / 2, half = ShapedText::SPRITE_HEIGHT / 2;
        float gap = ShapedText::SPRITE_GAP;
        ink = {{gap, middle - half}, {text.CellAt(mark.character).advance - gap, middle + half}};
    }
    if (ink.IsEmpty()) return;
    ink = {mark.origin + ink.min * mark.size, mark.origin + ink.max * mark.size};
    TextCharacter& character = characters[mark.character];
    character.place = character.visible ? Union(character.place, ink) : ink;
    character.visible = true;
    marks.push_back(mark);
}

// Drawing

void TextLayout::Content::Draw() {
    shapes.clear();
    if (style.glowWidth > 0) {
        for (const Mark& mark : marks) DrawMark(mark, true);
    }
    for (const TextLine& line : lines) DrawUnderlines(line);
    for (const Mark& mark : marks) DrawMark(mark, false);
}

void TextLayout::Content::DrawMark(const Mark& mark, bool glowing) {
    if (!IsVisible(mark.character) || (glowing && !mark.face)) return;
    Shape& shape = shapes.emplace_back(mark.face ? DrawGlyph(mark, glowing) : DrawSprite(mark));
    shape.origin += Vector3(mark.origin, 0);
    if (!changes.empty()) shape.origin += Vector3(changes[mark.character].moved, 0);
}

Shape TextLayout::Content::DrawSprite(const Mark& mark) const {
    const TextMarks& tags = text.MarksAt(mark.character);
    const Sprite* sprite = tags.sprite;
    // A sign that points ahead has a partner for texts that read to the left.
    if (text.ReadsLeft(mark.character))
        if (const Sprite* partner = FindInlineSprite(sprite->name + "_left")) sprite = partner;
    const Rect& place = characters[mark.character].place;
    Shape shape;
    shape.rect = {place.min - mark.origin, place.max - mark.origin};
    shape.uv = sprite->uv;
    shape.texture = sprite->texture ? sprite->texture->Id() : 0;
    shape.layer = uint16_t(sprite->page);
    shape.color = tags.tinted ? ColorOf(mark.character) : sprite->color.Faded(style.color.a);
    shape.bottom = shape.color;
    return shape;
}

Shape TextLayout::Content::DrawGlyph(const Mark& mark, bool glowing) const {
    const GlyphAtlas::Glyph& glyph = glyphAtlas().Find(*mark.face, mark.glyph);
    Shape shape;
    shape.kind = ShapeKind::Glyph;
    shape.rect = {glyph.place.min * mark.size, glyph.place.max * mark.size};
    shape.uv = glyph.uv;
    shape.texture = glyphAtlas().Pages().Id();
    shape.layer = uint16_t(glyph.page);
    shape.field = 2.0f * GlyphAtlas::DEPTH / GlyphAtlas::EM * mark.size;
    bool isItalic = style.italic || text.MarksAt(mark.character).italic;
    if (isItalic && !mark.face->IsItalic()) shape.up.x = SLANT;

    Color color = ColorOf(mark.character);
    if (glowing) {
        shape.color = shape.bottom = CLEAR;
        shape.glow = style.glow.Faded(color.a);
        shape.glowWidth = std::min(style.glowWidth, shape.field / 2);   // no wider than the glyph's picture reaches
        shape.origin = Vector3(style.glowOffset, 0);
    } else {
        shape.color = shape.bottom = color;
        shape.border = style.outline.Faded(color.a);
        shape.borderWidth = style.outlineWidth;
    }
    return shape;
}

void TextLayout::Content::DrawUnderlines(const TextLine& line) {
    int end = line.first + line.count;
    while (end > line.first && !characters[end - 1].visible) --end;
    for (int i = line.first, next; i < end; i = next) {
        next = i + 1;
        if (!(style.underline || text.MarksAt(i).underline) || !IsVisible(i)) continue;
        // One line runs under all characters with the same marks.
        float left = characters[i].origin.x, right = left + characters[i].width;
        for (; next < end && IsVisible(next) && text.CellAt(next).stretch == text.CellAt(i).stretch; ++next) {
            left = std::min(left, characters[next].origin.x);
            right = std::max(right, characters[next].origin.x + characters[next].width);
        }
        const FontFace& face = text.FaceOf(text.MarksAt(i));
        float middle = characters[i].origin.y + face.UnderlinePlace() * SizeAt(i);
        float half = face.UnderlineWidth() * SizeAt(i) / 2;
        Shape& shape = shapes.emplace_back();
        shape.rect = {{left, middle - half}, {right, middle + half}};
        shape.color = shape.bottom = ColorOf(i);
    }
}

bool TextLayout::Content::IsVisible(int character) const {
    return text.CellAt(character).clusterEnd <= revealed && (changes.empty() || !changes[character].hidden);
}

Color TextLayout::Content::ColorOf(int character) const {
    if (!changes.empty() && changes[character].color) return *changes[character].color;
    const std::optional<Color>& tag = text.MarksAt(character).color;
    return tag ? tag->Faded(style.color.a) : style.color;
}

TextLayout::Content::Change& TextLayout::Content::ChangeOf(int character) {
    Need(Placed);
    Redo(Drawn);
    changes.resize(characters.size() + 1);   // the last entry takes changes for characters that don't exist
    return changes[std::min(size_t(character), characters.size())];
}

// Questions and changes from outside

TextLayout::TextLayout() : content(std::make_unique<Content>()) {}
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

bool TextLayout::SetText(std::string_view text) {
    if (content->source == text) return false;
    content->source = text;
    content->Redo(Content::Shaped);
    return true;
}

bool TextLayout::SetStyle(const TextStyle& style) {
    if (content->style == style) return false;
    if (!HasSameLetters(content->style, style)) {
        content->Redo(Content::Shaped);
    } else if (!HasSamePlaces(content->style, style)) {
        content->ForgetSizes();
        content->Redo(Content::Placed);
    }
    content->style = style;
    content->Redo(Content::Drawn);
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
    content->Redo(Content::Shaped);
}

const std::string& TextLayout::Text() const { return content->source; }
const TextStyle& TextLayout::Style() const { return content->style; }
const Rect& TextLayout::Box() const { return content->box; }

Vector2 TextLayout::PreferredSize() {
    content->Need(Content::Shaped);
    if (!content->preferred) content->preferred = content->Measure(UNLIMITED);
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
    std::optional<Rect> bounds;
    std::span<const TextCharacter> characters = Characters();
    for (int i = 0; i < int(characters.size()); ++i) {
        if (!characters[i].visible || !content->IsVisible(i)) continue;
        bounds = bounds ? Union(*bounds, characters[i].place) : characters[i].place;
    }
    return bounds.value_or(Rect());
}

bool TextLayout::CutsWords() {
    content->Need(Content::Placed);
    return content->cutsWords;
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

Vector2 TextLayout::CursorAt(int index) {
    std::span<const TextCharacter> characters = Characters();
    int count = int(characters.size());
    bool isLast = index >= count;
    if (isLast && (!count || characters[count - 1].code == '\n')) {
        const TextLine& line = content->lines.back();
        return {line.left, line.baseline};
    }
    const TextCharacter& character = characters[std::clamp(index, 0, count - 1)];
    return character.origin + Vector2(character.readsLeft == isLast ? 0 : character.width, 0);
}

int TextLayout::CharacterAt(Vector2 point) {
    std::span<const TextLine> lines = Lines();
    auto line = std::find_if(lines.begin(), lines.end() - 1, [&](const TextLine& l) { return point.y >= l.bottom; });
    // The line's last place is before the space or break that ends it.
    int end = line->first + line->count, nearest = line->first;
    if (line + 1 != lines.end()) --end;
    float least = UNLIMITED;
    for (int i = line->first; i <= end; ++i) {
        float away = std::abs(CursorAt(i).x - point.x);
        if (away >= least) continue;
        least = away;
        nearest = i;
    }
    return nearest;
}

bool TextLayout::Reveal(int characters) {
    if (content->revealed == characters) return false;
    content->revealed = characters;
    content->Redo(Content::Drawn);
    return true;
}

int TextLayout::Revealed() const { return content->revealed; }

void TextLayout::SetColor(int character, const Color& color) { content->ChangeOf(character).color = color; }
void TextLayout::SetVisible(int character, bool visible) { content->ChangeOf(character).hidden = !visible; }
void TextLayout::Move(int character, Vector2 by) { content->ChangeOf(character).moved += by; }

void TextLayout::Replace(int index, char32_t code) {
    content->Need(Content::Placed);
    for (Content::Mark& mark : content->marks) {
        if (mark.character != index || !mark.face) continue;
        ShapedGlyph glyph = mark.face->ShapeOne(code);
        const TextCharacter& character = content->characters[index];
        mark.glyph = glyph.glyph;
        mark.origin.x = character.origin.x + (character.width - glyph.advance * mark.size) / 2;
        content->Redo(Content::Drawn);
    }
}

}   // namespace engine
