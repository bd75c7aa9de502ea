#pragma once

#include "engine/scene/SceneObject.h"

// How the bodies of the Beyond look, by the recipes in content/sky/looks.txt; docs/sky.md explains them. A look lies
// around its origin and is one unit across. Its meshes are made when it is first shown, and shared from then on.
namespace game::SkyLooks {

bool Has(std::string_view id);
engine::SceneObject& Make(std::string_view id, engine::SceneObject& parent);
// The same, turned as it looks best on a tile or in a cutscene.
engine::SceneObject& MakeModel(std::string_view id, engine::SceneObject& parent);

// Puts each under the model path of the item that it is named after.
void RegisterAsModels();

}   // namespace game::SkyLooks
