#pragma once

#include "engine/canvas/Label.h"

namespace game {

// Finds the places of a text's characters, whatever its tags, its language and its line breaks. Each function lays the
// text out first if it has changed.
namespace RenderedText {

using engine::TextLayout;

struct Range {
    int first = 0, last = 0;
    bool operator==(const Range&) const = default;
};

constexpr int All = 99999;
inline void Reveal(engine::Label& label, int visibleCharacters) { label.Reveal(visibleCharacters); }
inline void RevealAll(engine::Label& label) { Reveal(label, All); }
inline int Count(TextLayout& text) { return int(text.Characters().size()); }
char32_t CharAt(TextLayout& text, int index);   // 0 for an index without a character

std::optional<Range> TryFind(TextLayout& text, std::string_view needle);
// Finds a number as a whole: 20 is not found in 200. Its digits may be those of any script.
std::optional<Range> TryFindNumber(TextLayout& text, int value);
// The rectangle around the ink of these characters; null if they have no ink.
std::optional<engine::Rect> TryGetBounds(TextLayout& text, Range range);

}   // namespace RenderedText

// Crosses a number out inside of a label, and shows its replacement above it. The line follows the label when the label
// is laid out anew.
class RenderedNumberStrike final : public engine::Component {
public:
    // Each label has one strike at most.
    static RenderedNumberStrike& Attach(engine::Label& label, int number, engine::CanvasRect& strike,
                                        engine::Label& replacement);
    static void Detach(engine::Label& label);

    void OnAfterFrame() override;

private:
    static constexpr float Padding = 6;

    void Bind(int newNumber, engine::CanvasRect& newStrike, engine::Label& newReplacement);
    void Place();

    engine::Ref<engine::CanvasRect> strike;
    engine::Ref<engine::Label> replacement;
    int number = 0;
    std::string placedIn;   // the text, the style and the size for which the line was placed
    engine::TextStyle placedStyle;
    engine::Vector2 placedSize{0, 0};
    int placedRevealed = engine::TextLayout::ALL;
};

}   // namespace game
