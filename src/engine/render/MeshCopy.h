#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

// The values in which copies of a mesh can differ when one call draws them all.
struct MeshCopy {
    Matrix place{1};
    Color tint{};
    Vector3 life{0};   // how far the beat and the breath have come, from 0 to 1, and the stride
};

}   // namespace engine
