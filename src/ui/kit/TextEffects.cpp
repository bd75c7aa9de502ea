/*
 * Shows text that changes over time: revealed bit by bit, garbled, or as a number that counts
 * towards a target. A typewriter has one routine at a time: Show ends the old one through Hide,
 * Type sets the whole text and uncovers it, and Complete or ForceText ends it early. The number
 * tweener remembers the value on display, and each new count starts there.
 */
#include "ui/kit/TextEffects.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/text/scripts/Clusters.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"

using namespace engine;

namespace game {

// -- Typewriters

template <class Text>
RoutineHandle TypewriterOf<Text>::Show(std::string text, Duration delay) {
    // Ends the old routine first, so that two never write to one label. For a blank text, the
    // handle returned is the empty one.
    Hide();
    if (!Trim(text).empty()) typing = this->StartRoutine(Type(std::move(text), delay));
    return typing;
}

template <class Text>
void TypewriterOf<Text>::Hide() {
    ForceText("");
}

template <class Text>
void TypewriterOf<Text>::ForceText(std::string_view text) {
    typing.Stop();
    typing = {};
    if (auto* label = this->template Get<Text>()) label->SetText(text);
    // Type may have left part of the label covered, which would hide some of the forced text too.
    Complete();
}

template <class Text>
void TypewriterOf<Text>::Complete() {
    typing.Stop();
    if (auto* label = this->template Get<Text>()) label->Reveal(TextLayout::ALL);
}

template <class Text>
Routine TypewriterOf<Text>::Type(std::string text, Duration delay) {
    auto* label = this->template Get<Text>();
    if (!label) co_return;
    label->SetText(text);
    label->Reveal(0);
    co_await RealTime{delay};
    std::u32string letters;
    for (const TextCharacter& character : label->Layout().Characters()) letters += character.code;
    // A slow machine shows several letters in a frame, so that the whole text comes in time.
    double due = clocks().RealTime();
    for (size_t shown = 0; shown < letters.size(); shown = NextCluster(letters, shown)) {
        label->Reveal(int(shown));
        bool isComma = std::u32string_view(U",،、，").find(letters[shown]) != letters.npos;
        // The due time adds up from the start, not from the last frame. At 0.03 seconds a letter
        // and 0.1 a frame, the first wait ends at 0.1; 0.06 and 0.09 are then past, so three steps
        // follow before the wait for 0.12.
        due += timeBetweenChars.Seconds() * (isComma ? pauseAtComma : 1);
        double left = due - clocks().RealTime();
        if (left > 0) co_await RealTime{Duration::Seconds(left)};
    }
    // The loop uncovers only what lies before `shown`, so the last cluster is still hidden here.
    label->Reveal(TextLayout::ALL);
}

// The bodies of the template stand in this source file, so each text type in use has to be
// instantiated here.
template class TypewriterOf<Label>;
template class TypewriterOf<TextRenderer>;

// -- Other effects

std::string TextGlitcher::GlitchText(std::string_view text) {
    constexpr std::u32string_view GLITCHES = U"abcdfghijklmnopqrstuvwxyz!@$%&";
    std::u32string characters = Decode(text);
    Random& dice = engine::random();
    // A text of ten characters gets seven swaps at random places, which may coincide. Up to three
    // characters, nothing changes.
    for (size_t i = 3; i < characters.size(); ++i) dice.Pick(characters) = dice.Pick(GLITCHES);
    return Encode(characters);
}

void NumberTweener::SetTargetValue(BigNumber newTarget, std::optional<std::string> prefixText,
                                   std::optional<std::string> suffixText) {
    if (prefixText) prefix = std::move(*prefixText);
    if (suffixText) suffix = std::move(*suffixText);
    // Takes the displayed value as the start, so a new target in mid-count goes on from there.
    counting = Drive(*this, duration, [this, from = displayed, newTarget](float t) {
        // The last step shows the target itself, free of rounding in the sum.
        Show(t < 1 ? from + (newTarget - from) * t : newTarget);
    });
}

void NumberTweener::ShowInstead(const std::string& text) {
    counting.Cancel();
    // The next count then starts from 0, not from the number that the words replaced.
    displayed = 0;
    if (displayText) displayText->SetText(text);
}

void NumberTweener::Show(BigNumber value) {
    displayed = value;
    if (displayText)
        displayText->SetText(prefix + MakeReadableNumber(value, {.compact = true, .allowDecimal = false}) + suffix);
}

void RollIn(Label& label, const std::string& text, Duration delay) {
    Typewriter& writer = label.object().GetOrAdd<Typewriter>();
    writer.timeBetweenChars = 0.03_s;
    writer.Show(LocalizedUiText::GetOrWords(text), delay);
}

}   // namespace game
