#pragma once

#include "engine/canvas/ContextMenu.h"
#include "engine/canvas/Foldout.h"
#include "engine/canvas/NumberField.h"
#include "ui/kit/Look.h"

// The look of the widgets that only tools need.
namespace game::Look {

// A line with the text on the left, and on the right a field that goes by `name`.
engine::NumberField& AddNumberField(engine::SceneObject& parent, std::string name, const std::string& text,
                                    bool isWhole = false);
// A column that goes by `name`: the heading, which goes by "NAME heading", and below it the content.
engine::Foldout& AddFoldout(engine::SceneObject& parent, std::string name, const std::string& text);

engine::ContextMenu& AddContextMenu(engine::SceneObject& layer, std::string name);   // the new menu is hidden
// The menu closes before the action is called.
UIButtonBase& AddMenuEntry(engine::ContextMenu& menu, std::string name, const std::string& text,
                           std::function<void()> action);

}   // namespace game::Look
