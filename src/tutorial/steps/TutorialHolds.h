#pragma once

#include "engine/scene/Component.h"
#include "ui/navigation/Locks.h"

// What tutorials take from the player. Each is given back when its hold is dropped.
namespace game {

using TutorialHold = Tarn::Quill::Gamepad::Promise;

[[nodiscard]] TutorialHold HoldUntilDropped(std::function<void()> giveBack);

[[nodiscard]] TutorialHold SwitchOff(engine::Component* component);   // null takes nothing

// A button of the HUD is neither seen nor pressed, whatever its own gate says. One that is missing takes nothing.
[[nodiscard]] TutorialHold ShrinkButton(std::string_view name);

}   // namespace game
