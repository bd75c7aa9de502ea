#pragma once

#include "figures/Recipes.h"

namespace studio {

// The fingerprint of each figure, by its paths in small letters.
using Fingerprints = std::map<std::string, uint64_t>;

// Puts a file for each figure and their catalogue into a folder. Only what no checkout has meshed before is meshed, on
// all cores. `program` is the fingerprint of the mesher's sources. None if a recipe is broken.
std::optional<Fingerprints> MeshAll(const figures::Recipes& recipes, uint64_t program,
                                    const std::filesystem::path& folder);

}   // namespace studio
