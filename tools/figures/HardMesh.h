#pragma once

#include "engine/render/Mesh.h"
#include "figures/Form.h"

namespace figures {

// How finely hard forms are built, in units of the figure.
struct Fineness {
    float tolerance;     // how far a flat face may lie from the round surface that it stands for
    float bevel;         // how far from an edge its rounding begins; 0 leaves it sharp
    float longestEdge;   // colours and creases need vertices, also where the form doesn't
};

// In the figure's space, with positions and normals only.
engine::Mesh MeshOfHardForm(const Form& form, const Fineness& fineness);

}   // namespace figures
