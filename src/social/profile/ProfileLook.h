#pragma once

#include "ui/kit/Look.h"

// Small parts that cards, boards and pickers share.
namespace game::ProfileLook {

constexpr engine::Color OWN_ROW = engine::Color::Hex(0x01b766);
constexpr int DEFAULT_CARD_COLOR = 0x313334;

// A lens with a player's picture. Answers the picture; its parent is the lens.
engine::Image& AddAvatar(engine::SceneObject& parent, float size);

// A flat row that is pressed by its name, and holds its contents side by side.
engine::Image& AddPressableRow(engine::SceneObject& parent, std::string name, std::function<void()> action);
void SetFace(engine::Image& face, const engine::Color& color);

UIToggleButton& AddWideTab(engine::SceneObject& row, const std::string& term, std::function<void()> action);
engine::Label& AddCentredNote(engine::SceneObject& parent, const std::string& term);
// The term for a place without other players.
const char* AloneNote();
engine::SceneObject& AddSpinner(engine::SceneObject& parent, float size);

// In a row, TakeRest gives an object the width that the others leave, and AddCell adds a label of a fixed width.
void TakeRest(engine::SceneObject& object);
engine::Label& AddCell(engine::SceneObject& row, float width, engine::TextAlign align, bool bold = false);

}   // namespace game::ProfileLook
