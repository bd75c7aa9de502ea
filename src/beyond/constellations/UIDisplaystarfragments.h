#pragma once

#include "engine/scene/SceneObject.h"

// The bank of the constellations' sky: fragments to spend, and how many figures are whole. It shows only there.
namespace game::UIDisplaystarfragments {

void AddTo(engine::SceneObject& parent);

}
