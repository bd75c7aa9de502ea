#pragma once

#include "figures/Recipes.h"

namespace figures {

// Goes through the lines of a recipe, and through those of the recipes that it names.
Blueprint ResolveRecipe(const Recipes& recipes, const engine::DataNode& row);

}   // namespace figures
