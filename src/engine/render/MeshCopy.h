#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

// All in which the copies of a mesh that are drawn in one call can differ.
struct MeshCopy {
    Matrix place{1};
    Color tint{};
    Vector3 life{0};   // how far its beat and its breath have come, from 0 to 1; its stride
};

}   // namespace engine
