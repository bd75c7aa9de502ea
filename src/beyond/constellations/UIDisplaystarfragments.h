#pragma once

#include "engine/scene/SceneObject.h"

// The bank of the constellations' sky: fragments to spend, and how many figures are whole. Shown in that view only.
namespace game::UIDisplaystarfragments {

void AddTo(engine::SceneObject& parent);

}
