#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

class Font;

enum class TextAlign { Left, Center, Right };
enum class TextAnchor { Top, Middle, Bottom };

// How a text is shown that is larger than its box.
enum class TextOverflow {
    Show,       // the text runs over the edge
    Ellipsis,   // the text ends in "…" where the box ends
};

// How a text looks where its tags say nothing else.
struct TextStyle {
    const Font* font = nullptr;   // null: the font for everything read or counted
    float size = 14;

    Color color;     // letters and tinted sprites, where no tag colours them
    Color outline;   // drawn around the letters if it has a width
    float outlineWidth = 0;
    Color glow;   // light or shadow behind the letters if it has a width
    float glowWidth = 0;
    Vector2 glowOffset{0, 0};

    bool bold = false, italic = false, underline = false, upperCase = false;
    TextAlign align = TextAlign::Left;
    TextAnchor anchor = TextAnchor::Top;
    TextOverflow overflow = TextOverflow::Show;
    bool wraps = true;          // at the width of the box
    bool rightToLeft = false;   // the reading direction of the whole; Arabic or Hebrew words come out right either way
    bool tags = true;           // false for texts by players, which are shown as they stand

    float characterSpacing = 0;   // in hundredths of the size
    float lineSpacing = 0;        // in hundredths of the size

    // With a smallest size the text shrinks from the largest until it fits its box.
    float smallestSize = 0, largestSize = 0;

    bool operator==(const TextStyle&) const = default;
};

}   // namespace engine
