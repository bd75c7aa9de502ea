#pragma once

#include "ui/kit/Look.h"

namespace game {

struct LTEData;

// What banners, panels and viewers of events are made of.
namespace EventLook {

engine::Label& Centered(engine::Label& label);
// A picture as wide as its column.
engine::Image& AddKeyArt(engine::SceneObject& column, const std::string& path, float height);
// Fills its parent with the event's colour and many of its small signs.
void AddPattern(engine::SceneObject& parent, const LTEData& event);
// A chip in a corner of a picture.
engine::Label& AddCorner(engine::SceneObject& picture, const std::string& text, const engine::Color& color,
                         engine::Vector2 corner);
// A button at the LEFT or the RIGHT of its parent that points there.
engine::SceneObject& AddArrow(engine::SceneObject& parent, std::string name, engine::Vector2 side,
                              std::function<void()> action);
// Asks for the label's text twice a second. An answer of "" leaves the label as it is.
void KeepWriting(engine::Label& label, std::function<std::string()> text);

}   // namespace EventLook

}   // namespace game
