#pragma once

#include "ui/kit/Look.h"

namespace game {

struct DebugRow;

// What developers' tools are made of: the game's look, smaller, and with words that are no terms.
namespace DebugLook {

engine::SceneObject& AddFlow(engine::SceneObject& parent, std::string name);
UIButtonBase& AddButton(engine::SceneObject& parent, const std::string& label, std::function<void()> action);
engine::TextField& AddField(engine::SceneObject& parent, const std::string& label, float width = 90);
engine::Label& AddLine(engine::SceneObject& parent, const engine::Color& color = Look::NOTE);
engine::Label& AddVerbatimLine(engine::SceneObject& parent);   // for what was typed or read: it has no tags
void MakeDraggable(engine::SceneObject& panel);
// Adds a row beside the one before it. Only a text has a line to itself.
void AddRow(engine::SceneObject& column, const DebugRow& row);

}   // namespace DebugLook

}   // namespace game
