#pragma once

#include "engine/scene/SceneObject.h"

// How the bodies of the Beyond look, by the recipes in content/sky/looks.txt; docs/sky.md explains them. A look is one
// unit across, with its middle at the origin. Its meshes are made when it is first shown, and shared from then on.
namespace game::SkyLooks {

bool Has(std::string_view id);
engine::SceneObject& Make(std::string_view id, engine::SceneObject& parent);
// Makes a look that is turned as it suits a tile or a cutscene.
engine::SceneObject& MakeModel(std::string_view id, engine::SceneObject& parent);

// Registers each look as the model of the item that it is named after.
void RegisterAsModels();

}   // namespace game::SkyLooks
