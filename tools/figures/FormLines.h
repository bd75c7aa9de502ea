#pragma once

#include "figures/Recipes.h"

namespace figures {

// A form as its line describes it, before any option.
struct PlainForm {
    Form form;
    Matrix place{1};
    Vector3 anchor{0};   // about which it is turned and squashed
};

bool IsForm(std::string_view key);
// Reads the numbers of a line that begins with "limb", "box" or the like.
PlainForm ReadForm(std::string_view key, Words& words);

// Lays a smooth curve through the points of a chain.
std::vector<Vector4> Curved(const std::vector<Vector4>& points);

}   // namespace figures
