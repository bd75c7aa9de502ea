#pragma once

#include "engine/canvas/Label.h"
#include "ui/UIManager.h"

namespace game {

// All that can be read on a part of the screen, a line for each label.
inline std::string WordsOn(const engine::SceneObject& part) {
    std::string words;
    for (const engine::Label* label : part.GetAllInChildren<engine::Label>()) words += label->Text() + "\n";
    return words;
}

inline bool IsWritten(std::string_view text) { return WordsOn(ui().object()).find(text) != std::string::npos; }

}   // namespace game
