#pragma once

#include "studio/Workshop.h"

namespace studio {

// Puts a PNG for each coloured picture that the files in `tables` describe, and their catalogue, into a folder. Only
// what no checkout has drawn before is drawn. `program` is the fingerprint of what draws. False if a table is broken.
bool DrawAllPictures(const std::filesystem::path& tables, const figures::Recipes& recipes, const Fingerprints& figures,
                     uint64_t program, const std::filesystem::path& folder);

}   // namespace studio
