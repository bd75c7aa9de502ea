#pragma once

#include "ui/kit/ToolWidgets.h"

// What the editor's panels are made of: the game's look, more tightly packed. Each part has a name that can be pressed,
// beside the English words that it shows. No text here reads tags or terms.
namespace game::AITreeGen::Kit {

using Action = std::function<void()>;
constexpr engine::Color WARNING = engine::Color::Hex(0xff8a94);

const engine::Sprite* Icon(std::string_view name);   // of content/pictures/authoring.txt

engine::SceneObject& AddPane(engine::SceneObject& parent, std::string name);   // glass that fills its parent
// A list with a title, which fills a panel. Answers its content.
engine::SceneObject& AddPage(engine::SceneObject& panel, const std::string& title);
engine::SceneObject& AddCard(engine::SceneObject& parent, std::string name);   // a row on glass

engine::Label& AddWords(engine::SceneObject& parent, std::string name, std::string_view text,
                        const engine::Color& color = Look::NOTE);   // the text takes as many lines as it needs
engine::Label& AddOneLine(engine::SceneObject& parent, std::string name, float size = Look::NOTE_SIZE,
                          const engine::Color& color = Look::TEXT);   // the line takes the width that is left
void SetOrHide(engine::Label& label, std::string_view text);

// Fields stand below their captions. A field of several lines holds a long text.
engine::TextField& AddField(engine::SceneObject& parent, std::string name, const std::string& caption, int lines = 1);
void AcceptKeysOnly(engine::TextField& field);
void Follow(engine::TextField& field, const std::string& text);   // raises no event, and leaves the caret in its place
engine::Toggle& AddSwitch(engine::SceneObject& parent, std::string name, const std::string& text);
engine::DropDown& AddChoice(engine::SceneObject& parent, std::string name, const std::string& text);

UIButtonBase& AddButton(engine::SceneObject& parent, std::string name, const std::string& text, Action action,
                        const engine::Color& color = Look::DISMISS);
// Both buttons show the icon that has their name, and tell their hint while the pointer is over them.
UIToggleButton& AddTab(engine::SceneObject& parent, const std::string& name, std::string hint, Action action);
UIToggleButton& AddTool(engine::SceneObject& parent, const std::string& name, std::string hint, Action action);
inline engine::Event<const std::string&> OnHint;   // "" when the pointer has left
void Enable(UIButtonBase& button, bool isEnabled);

engine::SceneObject& AddSpinner(engine::SceneObject& parent, std::string name, float size);   // hidden at first
void Discard(engine::SceneObject& object);   // the object leaves its layout at once
void Empty(engine::SceneObject& list);

}   // namespace game::AITreeGen::Kit
