#pragma once

#include "engine/base/Color.h"
#include "engine/text/TextStyle.h"

namespace engine {

struct Sprite;

// A length as a tag gives it: "12", "-2px", "1.5em", "120%", "+4".
struct TagLength {
    enum Unit { None, Points, Ems, Percent, More };
    Unit unit = None;
    float value = 0;

    static TagLength Parse(std::string_view text);   // `None` if the text is no length

    // `size` is what one em and 100 percent stand for.
    float Of(float size, float none) const;
    bool operator==(const TagLength&) const = default;
};

// What tags say about a stretch of text.
struct TextMarks {
    const Font* font = nullptr;
    std::optional<Color> color;
    std::optional<TextAlign> align;
    TagLength size, raise, lineHeight;
    bool bold = false, italic = false, underline = false, unbroken = false;
    const Sprite* sprite = nullptr;   // a picture instead of a letter
    bool tinted = false;              // the sprite takes the colour of the text
};

// A text without its tags, and the marks that they gave it.
struct TaggedText {
    static constexpr char32_t SPRITE = 0xfffc;   // stands for a sprite

    struct Stretch {
        int first;
        TextMarks marks;
    };
    std::vector<char32_t> characters;
    std::vector<Stretch> stretches;   // at least one

    // Tags may be nested wrongly, left open, or closed without having been opened: each kind is remembered by itself.
    // An unknown tag is shown as text.
    void Read(std::string_view text, const TextStyle& style);

private:
    void Add(char32_t code, bool upperCase);
};

}   // namespace engine
