#pragma once

#include "engine/canvas/Pointers.h"

namespace game {

// The objects that the pointers have met last; null if there is none.
namespace StandaloneInputModuleV2 {
engine::SceneObject* GameObjectUnderPointer(int pointerId = engine::LEFT_BUTTON);
engine::SceneObject* GameObjectPressedBy(int pointerId = engine::LEFT_BUTTON);
bool IsOverUI();   // whether something on a canvas takes the keys
}   // namespace StandaloneInputModuleV2

}   // namespace game
