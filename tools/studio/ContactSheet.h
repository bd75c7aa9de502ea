#pragma once

namespace studio {

enum class SheetKind {
    Sides,    // from the front and from behind
    Moving,   // four moments of its beat
    Sizes,    // its three meshes, with their triangles counted
    Shapes,   // at rest, and with each blend shape
};

// A picture of all figures whose paths contain one of the words, as a PNG. A word that is the path of a sprite gives
// its extruded icon. Throws if there are none.
std::string DrawContactSheet(std::span<const std::string> words, SheetKind kind);

}   // namespace studio
