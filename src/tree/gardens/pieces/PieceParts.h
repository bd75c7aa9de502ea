#pragma once

#include "engine/figures/Figure.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"

// Parts of the set pieces. A piece stands on the ground and is about one unit large; its garden scales it.
namespace game {

// Registers a piece as the template "garden/pieces/NAME". Gardens' files name it by that path.
class RegisterPiece : engine::RegisterTemplate, engine::ModelParts {
public:
    RegisterPiece(const std::string& name, std::vector<std::string> figures, void (*build)(engine::SceneObject& piece));
};

// Adds a figure whose longest side has this length.
engine::SceneObject& AddSized(engine::SceneObject& parent, std::string_view path, float size = 1,
                              engine::Vector3 place = {0, 0, 0});

}   // namespace game
