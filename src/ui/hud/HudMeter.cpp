#include "ui/hud/HudMeter.h"

using namespace engine;

namespace game {

constexpr float WIDTH = 174, PADDING = 26;

void FitBelowBanks(SceneObject& part) {
    part.GetOrAdd<LayoutElement>().SetPreferredWidth(WIDTH + PADDING).SetFlexible({0, -1});
}

void HudMeter::Build(SceneObject& button, const char* term, const Color& color) {
    lines = Look::AddColumn(button.Child(0), "lines", 4);
    lines->Add<LayoutElement>().SetMin({WIDTH, -1}).SetPreferredWidth(WIDTH);
    SceneObject& words = Look::AddRow(*lines, "words", 12);
    name = Look::AddName(words, term);
    name->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    note = Look::AddNote(words, "");
    Look::RunAsRead(words);
    bar = Look::AddBar(*lines, color, 4);
}

void HudMeter::Fold(bool isFoldedNow) {
    if (std::exchange(isFolded, isFoldedNow) == isFoldedNow) return;
    constexpr float ANY = LayoutElement::UNSET;
    float width = isFolded ? ANY : WIDTH;
    lines->Get<LayoutElement>()->SetMin({width, ANY}).SetPreferredWidth(width);
    name->object().Get<LayoutElement>()->SetPreferredWidth(isFolded ? ANY : 0).SetFlexible({isFolded ? ANY : 1, ANY});
}

}   // namespace game
