#pragma once

#include "engine/figures/BoundingBox.h"
#include "engine/figures/Portrait.h"

namespace engine {

class Mesh;

// What all copies of a figure share: the meshes that the build has made of its recipe.
struct FigureData {
    // The figure itself, or one of its named children.
    struct Piece {
        std::string name;
        int parent = -1;    // an earlier piece; the first has none
        Vector3 pivot{0};   // in the figure's space; the origin of the piece's meshes
        bool isHidden = false;
        std::shared_ptr<const Mesh> solid, glass;   // each may be null
    };
    std::vector<Piece> pieces;
    BoundingBox bounds;   // the bounds of all pieces that are not hidden
    float tempo = 1;      // beats a second at a pace of 1
    float pace = 1;       // the pace of a new copy
    Portrait portrait;

    std::string Write() const;
    // None if the file is missing, cut short or damaged. The finest size of most meshes stays in the file until a
    // camera comes close.
    static std::optional<FigureData> Read(const std::filesystem::path& file);
};

}   // namespace engine
