/*
 * Redraws the characters of a label at random while the effect runs. SetAlphabet first rewrites
 * the label's text so that the whole alphabet occurs in it, and OnAfterFrame then swaps the
 * laid-out characters without touching that text. Both setters fetch the label themselves, so they
 * may be called before OnCreate, which keeps what they have chosen.
 */
#include "research/card/PredictionMatrixCodeEffect.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/Screen.h"

using namespace engine;

namespace game {

void PredictionMatrixCodeEffect::OnCreate() {
    label = Get<Label>();
    label->SetEnabled(running);
    if (alphabet.empty()) SetAlphabet(PredictionCodeAlphabet::Binary);
}

void PredictionMatrixCodeEffect::SetAlphabet(PredictionCodeAlphabet mode) {
    std::string_view wanted = mode == PredictionCodeAlphabet::Binary ? "01" : "0123456789ABCDEF";
    if (std::exchange(alphabet, wanted) == wanted) return;
    std::string text = Get<Label>()->Text();
    size_t digits = 0;
    // Spaces and line breaks keep the shape of the block. The rest runs through the alphabet in
    // turn, so a text with 16 such places holds each hexadecimal digit once; with fewer, the
    // digits stay as they are laid out here.
    for (char& character : text)
        if (character != ' ' && character != '\n') character = alphabet[digits++ % alphabet.size()];
    Get<Label>()->SetText(text);
    showsAllDigits = digits >= alphabet.size();
    if (!showsAllDigits) {
        LogWarning(
            "Prediction code needs every alphabet character visible in one font atlas. Use a longer code field or a "
            "font containing the selected alphabet.");
    }
}

void PredictionMatrixCodeEffect::SetRunning(bool active) {
    if (std::exchange(running, active) == active) return;
    Get<Label>()->SetEnabled(active);
    // The next frame then changes the digits at once instead of waiting out an old interval.
    nextRefresh = 0;
}

// The digits stand still where nobody can see them: faded away, off the screen or scrolled out of a list.
bool PredictionMatrixCodeEffect::IsVisible() const {
    float alpha = 1;
    Rect seen = label->rect().AreaOnScreen().Cut({{0, 0}, Vector2(screen().width, screen().height)});
    // The walk starts at the label's own object. The alphas of the groups multiply, so one at 0
    // hides everything below it, and each clip can only make the seen area smaller.
    for (const SceneObject* above = &object(); above; above = above->Parent()) {
        if (auto* group = above->Get<CanvasGroup>()) alpha *= group->Alpha();
        if (auto* clip = above->Get<Clip>()) seen = seen.Cut(clip->rect().AreaOnScreen());
    }
    return alpha > 0.001f && !seen.IsEmpty();
}

void PredictionMatrixCodeEffect::OnAfterFrame() {
    if (!running || clocks().RealTime() < nextRefresh) return;
    // The time is set before the check for visibility, so a hidden label is looked at no more
    // often than a visible one is redrawn.
    nextRefresh = clocks().RealTime() + 1 / std::clamp(refreshRate, 1.f, 60.f);
    if (!showsAllDigits || !IsVisible()) return;
    // The effect has dice of its own, so that what is on the screen doesn't change the game's luck.
    TextLayout& layout = label->Layout();
    for (int i = 0, count = int(layout.Characters().size()); i < count; ++i) {
        if (!layout.Characters()[size_t(i)].visible) continue;
        // These three shifts never turn a state other than 0 into 0, which would stay 0 for good;
        // that is why the state starts at 1.
        randomState ^= randomState << 13;
        randomState ^= randomState >> 17;
        randomState ^= randomState << 5;
        layout.Replace(i, char32_t(alphabet[randomState % alphabet.size()]));
    }
    label->Repaint();
    ++changes;
}

}   // namespace game
