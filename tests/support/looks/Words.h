#pragma once

#include "engine/canvas/Label.h"
#include "support/looks/WellDrawn.h"
#include "ui/UIManager.h"

namespace game {

// All that can be read on a part of the screen, a line for each label.
inline std::string WordsOn(const engine::SceneObject& part) {
    std::string words;
    for (const engine::Label* label : part.GetAllInChildren<engine::Label>()) words += label->Text() + "\n";
    return words;
}

// Whether a label had no room for its end, and shows "…".
inline bool IsCut(engine::Label& label) {
    auto isEllipsis = [](const engine::TextCharacter& character) { return character.code == U'…'; };
    return label.Text().find("…") == std::string::npos && std::ranges::any_of(label.Layout().Characters(), isEllipsis);
}

// 1500 of "brings +1,500" after the sign "+"; 0 if there is none.
inline double NumberAfter(std::string_view sign, std::string text) {
    std::erase(text, ',');
    size_t at = text.find(sign);
    return at == text.npos ? 0 : std::atof(text.c_str() + at + sign.size());
}

// Whether the player can read it now, without scrolling.
inline bool IsWritten(std::string_view text) {
    std::string words;
    for (const engine::Label* label : ui().object().GetAllInChildren<engine::Label>())
        if (IsInSight(label->object(), label->rect().AreaOnScreen().Center())) words += label->Text() + "\n";
    return words.find(text) != std::string::npos;
}

}   // namespace game
