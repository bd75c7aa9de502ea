#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

// How loud sounds and music are: for each a slider, and a switch that mutes it and brings it back as it was.
void AddVolumeSettings(engine::SceneObject& list);

}   // namespace game
