#include "engine/render/MeshDrawer.h"

namespace engine {

// A mesh on the graphics card.
struct MeshBuffer {
    GpuObject array{GpuObject::VertexArray}, vertices{GpuObject::BufferObject}, indices{GpuObject::BufferObject};
    uint64_t version = 0;

    void Fill(const Mesh& mesh) {
        glBindVertexArray(array.Name());
        glBindBuffer(GL_ARRAY_BUFFER, vertices.Name());
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.vertices.size() * sizeof(Vertex)), mesh.vertices.data(),
                     GL_DYNAMIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.Name());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.indices.size() * sizeof(uint32_t)), mesh.indices.data(),
                     GL_DYNAMIC_DRAW);
        auto attribute = [](GLuint place, GLint size, GLenum type, size_t offset) {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place, size, type, type != GL_FLOAT, sizeof(Vertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
        attribute(1, 3, GL_FLOAT, offsetof(Vertex, normal));
        attribute(2, 2, GL_FLOAT, offsetof(Vertex, uv));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        version = mesh.Version();
    }
};

void MeshDrawer::SetValues(const Shader& shader, const Matrix& place, const Material& material,
                           std::span<const Properties* const> overrides) {
    static const PropertyId PLACE("place");
    for (const Shader::Value& value : shader.Values()) {
        if (value.id == PLACE) {
            glUniformMatrix4fv(value.location, 1, false, &place[0][0]);
            continue;
        }
        const Properties::Entry* entry = material.properties.Find(value.id);
        if (!entry) entry = sharedProperties().Find(value.id);
        for (const Properties* more : overrides) {
            const Properties::Entry* own = more ? more->Find(value.id) : nullptr;
            if (own) entry = own;
        }
        static const Vector4 NOTHING(0);
        const Vector4& vector = entry ? entry->value : NOTHING;
        if (value.texturePlace >= 0) {
            Gpu::Bind(value.texturePlace, entry ? entry->texture.get() : nullptr);
        } else if (value.type == GL_FLOAT) {
            glUniform1f(value.location, vector.x);
        } else if (value.type == GL_FLOAT_VEC2) {
            glUniform2fv(value.location, 1, &vector.x);
        } else if (value.type == GL_FLOAT_VEC3) {
            glUniform3fv(value.location, 1, &vector.x);
        } else if (value.type == GL_FLOAT_VEC4) {
            glUniform4fv(value.location, 1, &vector.x);
        }
    }
}

void MeshDrawer::Draw(const Mesh& mesh, size_t part, const Matrix& place, const Material& material,
                      std::span<const Properties* const> overrides) {
    if (mesh.indices.empty()) return;
    if (!mesh.buffer) mesh.buffer = std::make_shared<MeshBuffer>();
    if (mesh.buffer->version != mesh.Version()) mesh.buffer->Fill(mesh);

    const Shader& shader = Shader::Find(material.shader, material.Keywords());
    shader.Use();
    SetValues(shader, place, material, overrides);

    bool mirrored = glm::determinant(glm::mat3(place)) < 0;
    glFrontFace(mirrored ? GL_CCW : GL_CW);
    material.isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
    material.testsDepth ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glDepthMask(material.blend == Material::Blend::None);
    glBlendFunc(GL_ONE, material.blend == Material::Blend::None   ? GL_ZERO
                        : material.blend == Material::Blend::Over ? GL_ONE_MINUS_SRC_ALPHA
                                                                  : GL_ONE);
    auto [first, end] = mesh.Part(part);
    glBindVertexArray(mesh.buffer->array.Name());
    glDrawElements(GL_TRIANGLES, GLsizei(end - first), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(first * sizeof(uint32_t)));
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void MeshDrawer::DrawScreen(const Material& material, int count) {
    static const GpuObject nothing(GpuObject::VertexArray);
    const Shader& shader = Shader::Find(material.shader, material.Keywords());
    shader.Use();
    SetValues(shader, Matrix(1), material, {});
    glBindVertexArray(nothing.Name());
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, count);
}

}   // namespace engine
