#pragma once

#include "engine/pictures/Sprite.h"

namespace game {

// Finds pictures of panels by the paths in requests and profiles, old paths included. A path can come from another
// player: it is looked up in the tables of pictures, and never opens a file.
class UISpriteResolver {
public:
    // Null for an empty path, and for a missing picture, which the log names once.
    static const engine::Sprite* Load(std::string_view resourcePath);

    // Where a path leads today.
    static std::string Resolve(std::string_view resourcePath);

    // --- For tests and tools

    static void Invalidate();   // the log names missing pictures anew
};

}   // namespace game
