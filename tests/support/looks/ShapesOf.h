#pragma once

#include "engine/render/Renderer.h"

namespace game {

// What a flat thing in the world is made of. Outside of tests, only renderers see it.
inline std::vector<engine::Shape> ShapesOf(engine::FlatRenderer& renderer) {
    struct Opened : engine::FlatRenderer {
        using FlatRenderer::Build;
    };
    std::vector<engine::Shape> shapes;
    (renderer.*(&Opened::Build))(shapes);
    return shapes;
}

}   // namespace game
