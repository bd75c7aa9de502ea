/*
 * Splits a UTF-8 text into characters without tags and stretches that tell which marks hold from
 * which character on. TaggedText::Read walks the text once; at an opening bracket it tries a line
 * break, then Apply, then ReadSprite, and what none of them takes stays text. OpenTags lives for a
 * single Read and supplies the marks for each new stretch. Lengths keep their own units until
 * TagLength::Of is given a size.
 */
#include "engine/text/TextTags.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <charconv>

#include "engine/base/Text.h"
#include "engine/pictures/Sprite.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

constexpr size_t LONGEST_TAG = 128;

// Colour names in texts mean the game's own colours, so that a red text fits the rest.
std::optional<Color> ParseColor(std::string_view text) {
    static constexpr std::pair<std::string_view, uint32_t> names[] = {
        {"white", 0xffffff},  {"black", 0x000000},     {"grey", 0x93a7b5},   {"gray", 0x93a7b5},
        {"yellow", 0xffeb04}, {"orange", 0xff9a42},    {"red", 0xff5a68},    {"green", 0x3fdc9b},
        {"blue", 0x4ae1ff},   {"lightblue", 0x9fe9ff}, {"purple", 0xb57cff},
    };
    // The table comes first, so Color::Parse sees only what is not listed here.
    for (auto& [name, rgb] : names) {
        if (EqualsIgnoringCase(text, name)) return Color::Hex(rgb);
    }
    return Color::Parse(text);
}

// Takes the next `name=value` off a tag. The value may stand in quotes; either may be missing.
std::pair<std::string_view, std::string_view> TakeProperty(std::string_view& tag) {
    // With nothing but spaces left the search gives npos, and remove_prefix must not go past the
    // end.
    size_t start = std::min(tag.find_first_not_of(' '), tag.size());
    tag.remove_prefix(start);
    std::string_view name = tag.substr(0, tag.find_first_of("= "));
    tag.remove_prefix(name.size());
    if (!tag.starts_with('=')) return {name, {}};
    tag.remove_prefix(1);
    if (tag.starts_with('"')) {
        // Without a closing quote the value is the whole rest. The two extra characters below are
        // the quotes, so "arrow" in quotes takes 7 off; the minimum covers the missing one.
        std::string_view value = tag.substr(1, tag.find('"', 1) - 1);
        tag.remove_prefix(std::min(value.size() + 2, tag.size()));
        return {name, value};
    }
    std::string_view value = tag.substr(0, tag.find(' '));
    tag.remove_prefix(value.size());
    return {name, value};
}

// The tags that are open, each kind by itself.
struct OpenTags {
    std::vector<const Font*> fonts;
    std::vector<Color> colors;
    std::vector<TextAlign> aligns;
    std::vector<TagLength> sizes, raises, lineHeights;
    int bold = 0, italic = 0, underline = 0, unbroken = 0;

    // The innermost open tag of each kind wins outright; nested values are not added up.
    TextMarks Marks() const {
        TextMarks marks;
        if (!fonts.empty()) marks.font = fonts.back();
        if (!colors.empty()) marks.color = colors.back();
        if (!aligns.empty()) marks.align = aligns.back();
        if (!sizes.empty()) marks.size = sizes.back();
        if (!raises.empty()) marks.raise = raises.back();
        if (!lineHeights.empty()) marks.lineHeight = lineHeights.back();
        marks.bold = bold > 0;
        marks.italic = italic > 0;
        marks.underline = underline > 0;
        marks.unbroken = unbroken > 0;
        return marks;
    }
};

template <class T>
void Open(std::vector<T>& stack, const std::optional<T>& value) {
    // A value that makes no sense changes nothing, but its closing tag still finds its partner.
    if (value) stack.push_back(*value);
    else if (!stack.empty()) stack.push_back(stack.back());
}

// Unlike the template above, this pushes even on an empty stack: a length with unit None, for
// which Of() returns its fallback.
void Open(std::vector<TagLength>& stack, std::string_view value) {
    TagLength length = TagLength::Parse(value);
    stack.push_back(length.unit == TagLength::None && !stack.empty() ? stack.back() : length);
}

template <class T>
void Close(std::vector<T>& stack) {
    if (!stack.empty()) stack.pop_back();
}

std::optional<TextAlign> ParseAlign(std::string_view value) {
    if (EqualsIgnoringCase(value, "left")) return TextAlign::Left;
    if (EqualsIgnoringCase(value, "center")) return TextAlign::Center;
    if (EqualsIgnoringCase(value, "right")) return TextAlign::Right;
    return std::nullopt;
}

// False if this is no tag of ours.
bool Apply(std::string_view tag, OpenTags& open) {
    // A bare colour such as #ff0000 joins the same stack as the color tag, so "/color" closes it.
    if (tag.starts_with('#')) {
        std::optional<Color> color = Color::Parse(tag);
        if (color) open.colors.push_back(*color);
        return color.has_value();
    }
    bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    auto [name, value] = TakeProperty(tag);
    auto is = [name = name](std::string_view other) { return EqualsIgnoringCase(name, other); };
    // The count stops at 0, so a stray closing tag can't cancel an opening tag that comes later.
    auto count = [closes](int& opened) { opened = std::max(opened + (closes ? -1 : 1), 0); };
    // Without an equals sign the value is the next word, which TakeProperty returns as a name.
    if (value.empty()) value = TakeProperty(tag).first;   // <color #ff0000>

    if (is("b")) count(open.bold);
    else if (is("i")) count(open.italic);
    else if (is("u")) count(open.underline);
    else if (is("nobr")) count(open.unbroken);
    else if (is("color")) closes ? Close(open.colors) : Open(open.colors, ParseColor(value));
    else if (is("size")) closes ? Close(open.sizes) : Open(open.sizes, value);
    else if (is("voffset")) closes ? Close(open.raises) : Open(open.raises, value);
    else if (is("line-height")) closes ? Close(open.lineHeights) : Open(open.lineHeights, value);
    else if (is("align")) closes ? Close(open.aligns) : Open(open.aligns, ParseAlign(value));
    else if (is("font")) closes ? Close(open.fonts) : open.fonts.push_back(Font::Find(value));
    else return false;
    return true;
}

// <sprite=7>, <sprite name=arrow tint=1>
std::optional<TextMarks> ReadSprite(std::string_view tag, TextMarks marks) {
    // The first property must be the sprite itself. Its value, or that of a later property other
    // than tint, chooses the picture, and the last one given wins; only "name" makes it a name
    // instead of a number.
    std::string_view chosen;
    bool isFirst = true, isNumber = true;
    while (!tag.empty()) {
        auto [name, value] = TakeProperty(tag);
        if (isFirst && !EqualsIgnoringCase(name, "sprite")) return std::nullopt;
        if (EqualsIgnoringCase(name, "tint")) marks.tinted = value == "1";
        else if (!value.empty()) chosen = value, isNumber = !EqualsIgnoringCase(name, "name");
        isFirst = false;
    }
    // Only an empty tag gets here without having run the loop; it stays text.
    if (isFirst) return std::nullopt;
    // from_chars leaves the number untouched when it can't read one, so -1 is what gets looked up
    // then.
    int number = -1;
    if (isNumber) std::from_chars(chosen.data(), chosen.data() + chosen.size(), number);
    marks.sprite = isNumber ? FindInlineSprite(number) : FindInlineSprite(chosen);
    if (!marks.sprite) marks.sprite = MissingSprite(chosen);
    return marks;
}

}   // namespace

TagLength TagLength::Parse(std::string_view text) {
    Unit unit = Points;
    // from_chars accepts no plus sign, so it has to come off first. A percent or em suffix
    // overrides it: "+50%" means 50 percent, not 50 percent more.
    if (text.starts_with('+')) {
        unit = More;
        text.remove_prefix(text.starts_with("+=") ? 2 : 1);
    }
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars also reads "inf" and "nan", which must not get into the layout as lengths.
    if (error != std::errc() || !std::isfinite(value)) return {};
    std::string_view rest = text.substr(end - text.data());
    if (rest == "%") return {Percent, value};
    if (rest == "em") return {Ems, value};
    // Any other suffix is ignored, which is how "-2px" becomes -2 points.
    return {unit, value};
}

// With a size of 20, "12" gives 12, "1.5em" gives 30, and both "120%" and "+4" give 24.
float TagLength::Of(float size, float none) const {
    switch (unit) {
        case None: return none;
        case Points: return value;
        case Ems: return value * size;
        case Percent: return value / 100 * size;
        case More: return size + value;
    }
    return none;
}

void TaggedText::Add(char32_t code, bool upperCase) {
    if (upperCase) {
        // u_toupper knows no language and maps one character to one, so the dotted capital of
        // Turkish and Azerbaijani is chosen by hand, and "ß" stays as it is.
        bool dotted = code == 'i' && (TextLanguage().starts_with("tr") || TextLanguage().starts_with("az"));
        code = dotted ? U'İ' : char32_t(u_toupper(UChar32(code)));
    }
    characters.push_back(code);
}

void TaggedText::Read(std::string_view text, const TextStyle& style) {
    characters.clear();
    stretches.clear();
    stretches.push_back({0, {}});
    OpenTags open;

    // Replaces the last stretch if no character has followed it. So several tags in a row leave
    // one stretch, the first always begins at 0, and no two begin at the same character.
    auto mark = [&](const TextMarks& marks) {
        if (stretches.back().first == int(characters.size())) stretches.pop_back();
        stretches.push_back({int(characters.size()), marks});
    };
    const char* bytes = text.data();
    for (size_t i = 0, end = text.size(); i < end;) {
        if (bytes[i] == '<' && style.tags) {
            // The search for the end is bounded, so a text full of opening brackets stays cheap to
            // read. Another opening bracket before the closing one, or a space right after the
            // first, makes this one plain text.
            std::string_view tag = text.substr(i + 1, LONGEST_TAG);
            size_t close = tag.find_first_of("<>");
            if (close != std::string_view::npos && tag[close] == '>' && tag[0] != ' ') {
                tag = tag.substr(0, close);
                bool isTag = true;
                if (EqualsIgnoringCase(tag, "br")) {
                    characters.push_back('\n');
                } else if (Apply(tag, open)) {
                    mark(open.Marks());
                } else if (auto sprite = ReadSprite(tag, open.Marks())) {
                    // The sprite gets a stretch of its own, exactly one character long; the marks
                    // from before go on after it.
                    mark(*sprite);
                    characters.push_back(SPRITE);
                    mark(open.Marks());
                } else {
                    isTag = false;
                }
                if (isTag) {
                    // The content and its two brackets: for a bold tag, close is 1 and i moves on
                    // by 3.
                    i += close + 2;
                    continue;
                }
            }
        }
        UChar32 code;
        // Moves i past at least one byte even if the bytes are malformed, which then come out as
        // U+FFFD, so the loop always ends.
        U8_NEXT_OR_FFFD(bytes, i, end, code);
        if (code == '\t') code = 0x2003;   // a wide space
        // Dropping the carriage return leaves a single break for a Windows line end.
        if (code != '\r') Add(char32_t(code), style.upperCase);
    }
}

}   // namespace engine
