#pragma once

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshCopy.h"
#include "engine/render/Shader.h"

namespace engine {

// Sends meshes to the graphics card, with what their materials tell the shader.
class MeshDrawer {
public:
    // Draws all copies in one call, if the shader includes "copies". Either all of them are mirrored or none.
    static void Draw(const Mesh& mesh, size_t part, std::span<const MeshCopy> copies, const Material& material,
                     std::span<const Properties* const> overrides);
    // A rectangle over the whole picture; its shader finds the corners by gl_VertexID. With a `count`, so many
    // rectangles, which the shader tells apart by gl_InstanceID.
    static void DrawScreen(const Material& material, int count = 1);

private:
    static void SetValues(const Shader& shader, const Matrix& place, const Material& material,
                          std::span<const Properties* const> overrides);
};

}   // namespace engine
