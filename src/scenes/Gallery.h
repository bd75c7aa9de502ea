#pragma once

#include "engine/scene/SceneObject.h"

// The pages of the gallery. Each is an object at the top of its scene; those for the screen bring their own canvas.
namespace game::Gallery {

void BuildWorld(engine::SceneObject& page);     // what cameras see
void BuildParts(engine::SceneObject& page);     // what panels are made of
void BuildEffects(engine::SceneObject& page);   // what images can do
void BuildTexts(engine::SceneObject& page);     // scripts, tags and sizes

}   // namespace game::Gallery
