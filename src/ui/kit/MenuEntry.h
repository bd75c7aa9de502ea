#pragma once

#include "ui/kit/UIButtonBase.h"

namespace game {

// A row of a menu that leads somewhere: a sign and a term. Parts that are added to the row's first child stand at its
// right end.
UIButtonBase& AddMenuEntry(engine::SceneObject& list, const std::string& term, const std::string& icon,
                           std::function<void()> action);

}   // namespace game
