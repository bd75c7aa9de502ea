/*
 * Searches run over the characters of the finished layout and give ranges of indices, which
 * TryGetBounds() turns into a rectangle. RenderedNumberStrike chains these steps to put a line and
 * a replacement on a number. After each frame it compares the label with the state it last placed
 * them for, and places them again when something differs.
 */
#include "gallery/widgets/RenderedText.h"

#include <unicode/uchar.h>

#include "engine/base/Text.h"

using namespace engine;

namespace game {

// -- Finding characters

char32_t RenderedText::CharAt(TextLayout& text, int index) {
    return index >= 0 && index < Count(text) ? text.Characters()[size_t(index)].code : U'\0';
}

std::optional<RenderedText::Range> RenderedText::TryFind(TextLayout& text, std::string_view needle) {
    std::u32string searched = Decode(needle);
    if (searched.empty()) return {};
    // Compares code points, not bytes, so the result can be used as character indices directly.
    auto found = std::ranges::search(text.Characters(), searched, {}, &TextCharacter::code);
    if (found.empty()) return {};
    int first = int(found.begin() - text.Characters().begin());
    return Range{first, first + int(searched.size()) - 1};
}

// Reads each run of digits to its end before comparing, and returns the first run that matches. In
// "x12" the run starts at 1 and ends with i at 3, which gives the range 1 to 2. A separator ends a
// run, so 1000 is not found in "1,000".
std::optional<RenderedText::Range> RenderedText::TryFindNumber(TextLayout& text, int value) {
    std::span<const TextCharacter> characters = text.Characters();
    auto digitAt = [&](size_t index) {
        return index < characters.size() ? u_charDigitValue(UChar32(characters[index].code)) : -1;
    };
    for (size_t i = 0; i < characters.size(); ++i) {
        if (digitAt(i) < 0) continue;
        size_t first = i;
        int64_t number = 0;
        // The cap lies above any int, so a very long run of digits can neither overflow nor match
        // by accident.
        for (; digitAt(i) >= 0; ++i) number = std::min<int64_t>(number * 10 + digitAt(i), int64_t(1) << 40);
        if (number == value) return Range{int(first), int(i) - 1};
    }
    return {};
}

std::optional<Rect> RenderedText::TryGetBounds(TextLayout& text, Range range) {
    if (range.first < 0 || range.last < range.first || range.last >= Count(text)) return {};
    std::optional<Rect> bounds;
    for (int i = range.first; i <= range.last; ++i) {
        const TextCharacter& character = text.Characters()[size_t(i)];
        // Characters that are not revealed yet don't count, so a number still hidden has no bounds
        // and gets no line.
        if (!character.visible || i >= text.Revealed()) continue;
        // Starts from a real character; an empty rectangle would pull the origin into the bounds.
        if (!bounds) bounds = character.place;
        bounds->min = glm::min(bounds->min, character.place.min);
        bounds->max = glm::max(bounds->max, character.place.max);
    }
    return bounds;
}

// -- Numbers that are crossed out

RenderedNumberStrike& RenderedNumberStrike::Attach(Label& label, int number, CanvasRect& strike, Label& replacement) {
    auto& line = label.object().GetOrAdd<RenderedNumberStrike>();
    line.Bind(number, strike, replacement);
    return line;
}

void RenderedNumberStrike::Detach(Label& label) {
    if (auto* line = label.Get<RenderedNumberStrike>()) Destroy(*line);
}

void RenderedNumberStrike::Bind(int newNumber, CanvasRect& newStrike, Label& newReplacement) {
    number = newNumber;
    strike = newStrike;
    replacement = newReplacement;
    // As children of the label, both take their anchors from its rectangle, which Place() relies
    // on.
    for (SceneObject* object : {&newStrike.object(), &newReplacement.object()}) {
        if (object->Parent() != &this->object()) object->SetParent(&this->object(), engine::Place::Drop);
    }
    Place();
}

void RenderedNumberStrike::OnAfterFrame() {
    Label& label = *Get<Label>();
    if (label.Text() != placedIn || label.Style() != placedStyle || label.rect().Size() != placedSize ||
        label.Layout().Revealed() != placedRevealed)
        Place();
}

void RenderedNumberStrike::Place() {
    Label& label = *Get<Label>();
    // The state is stored before any return below. Otherwise a label without its number, or
    // without a strike, would be placed again after every frame.
    placedIn = label.Text();
    placedStyle = label.Style();
    placedSize = label.rect().Size();
    placedRevealed = label.Layout().Revealed();
    if (!strike || !replacement) return;

    std::optional<Rect> bounds;
    if (auto range = RenderedText::TryFindNumber(label.Layout(), number))
        bounds = RenderedText::TryGetBounds(label.Layout(), *range);
    strike->object().SetActive(bounds.has_value());
    replacement->object().SetActive(bounds.has_value());
    if (!bounds) return;

    float size = label.Layout().FontSize();
    Vector2 pivot = label.rect().Pivot();
    // With the anchors at the label's pivot, the centre of the bounds serves directly as the
    // offset from it.
    strike->SetAnchors(pivot).SetPivot(CENTER).SetAnchoredPosition(bounds->Center());
    strike->SetSizeDelta({bounds->Width() + 2 * Padding, std::max(size * 0.08f, 2.0f)});

    TextStyle style = replacement->Style();
    style.size = size;
    style.align = TextAlign::Center;
    style.anchor = TextAnchor::Middle;
    replacement->SetStyle(style);
    replacement->rect().SetAnchors(pivot).SetPivot(CENTER).SetAnchoredPosition(
        {bounds->Center().x, bounds->max.y + size * 0.4f});
}

}   // namespace game
