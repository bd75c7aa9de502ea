#pragma once

#include "engine/base/Vector.h"
#include "engine/text/TextStyle.h"

namespace engine {

struct Shape;

// One character as it was laid out; tags don't count as characters. Places are in the space of the box, y upwards.
struct TextCharacter {
    char32_t code = 0;
    int line = 0;
    bool visible = false;     // the character has ink
    bool readsLeft = false;   // the character belongs to Arabic, Hebrew or the like
    Vector2 origin{0, 0};     // the left end of the character, on the baseline
    float width = 0;          // 0 for a character that is drawn together with the one before
    Rect place;               // the area that the ink covers
};

struct TextLine {
    int first = 0, count = 0;   // the line's range of characters
    float left = 0, width = 0;
    float baseline = 0, top = 0, bottom = 0;
};

// A text with its style, broken into lines that fit a box, each character in its place. It needs no window.
//
// Setting a value again costs only a comparison and returns false. Every question first lays out what has changed;
// without changes, nothing is allocated.
class TextLayout {
public:
    using Preprocessor = std::function<std::string(const std::string&)>;
    static constexpr int ALL = 99999;

    TextLayout();
    ~TextLayout();
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;

    bool SetText(std::string_view text);
    bool SetStyle(const TextStyle& style);
    bool SetBox(const Rect& box);
    void SetPreprocessor(Preprocessor preprocessor);   // called with every text before it is laid out

    const std::string& Text() const;   // the text as it was set
    const TextStyle& Style() const;
    const Rect& Box() const;

    Vector2 PreferredSize();              // the size without wrapping, only with the text's own line breaks
    float PreferredHeight(float width);   // the height when the text wraps at this width
    Rect Bounds();                        // the bounds of all visible ink; empty without any
    bool CutsWords();                     // whether a word is wider than the box, and goes on in the next line
    float FontSize();                     // differs from the style's if the text shrank to fit

    std::span<const TextLine> Lines();
    std::span<const TextCharacter> Characters();   // in reading order
    std::span<const Shape> Shapes();               // the shapes to draw; this call puts their glyphs into the atlas

    // For text fields: the place of the cursor before a character (or after the last), on the baseline, and the
    // character before which the cursor goes when the player points somewhere.
    Vector2 CursorAt(int character);
    int CharacterAt(Vector2 point);

    // Shows only so many characters from the start. This and the next four never move another character.
    bool Reveal(int characters);
    int Revealed() const;

    // Changes to single characters last until the text is laid out again.
    void SetColor(int character, const Color& color);
    void SetVisible(int character, bool visible);
    void Move(int character, Vector2 by);
    void Replace(int character, char32_t code);   // draws another character in the middle of the same room

private:
    struct Content;
    std::unique_ptr<Content> content;
};

}   // namespace engine
