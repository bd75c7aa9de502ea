/*
 * Draws meshes and full-screen rectangles through OpenGL. Draw refills the mesh's buffer if its
 * version is behind, selects the shader, sets culling, depth and blending, and lets SetValues fill
 * the uniforms before each draw call; DrawScreen goes a shorter way without vertex data. The
 * vertex array that Fill sets up remembers the layout, so later draws of an unchanged mesh only
 * bind it and send their copies.
 */
#include "engine/render/MeshDrawer.h"

namespace engine {

// A mesh on the graphics card. The places of its attributes are those that Shader gives them.
struct MeshBuffer {
    GpuObject array{GpuObject::VertexArray}, vertices{GpuObject::BufferObject}, indices{GpuObject::BufferObject};
    GpuObject stirs{GpuObject::BufferObject}, copies{GpuObject::BufferObject};
    uint64_t version = 0;

    template <class T>
    static void Send(GLenum kind, const GpuObject& buffer, std::span<const T> values, GLenum use = GL_DYNAMIC_DRAW) {
        glBindBuffer(kind, buffer.Name());
        glBufferData(kind, GLsizeiptr(values.size_bytes()), values.data(), use);
    }
    // Reads from the buffer that is bound to GL_ARRAY_BUFFER, so it has to follow the Send of the
    // same data. Types other than float are normalized: a byte of 255 reaches the shader as 1.
    template <class T>
    static void Point(GLuint place, GLint size, size_t offset, GLenum type = GL_FLOAT) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, type != GL_FLOAT, sizeof(T), reinterpret_cast<const void*>(offset));
        glVertexAttribDivisor(place, std::is_same_v<T, MeshCopy>);
    }

    void Fill(const Mesh& mesh) {
        // Bound first, because the index buffer and the attribute layout are recorded in the bound
        // array.
        glBindVertexArray(array.Name());
        Send<uint32_t>(GL_ELEMENT_ARRAY_BUFFER, indices, mesh.indices);
        Send<Vertex>(GL_ARRAY_BUFFER, vertices, mesh.vertices);
        Point<Vertex>(0, 3, offsetof(Vertex, position));
        Point<Vertex>(1, 3, offsetof(Vertex, normal));
        Point<Vertex>(2, 2, offsetof(Vertex, uv));
        Point<Vertex>(3, 4, offsetof(Vertex, color), GL_UNSIGNED_BYTE);
        Point<Vertex>(4, 4, offsetof(Vertex, finish), GL_UNSIGNED_BYTE);
        if (!mesh.stirs.empty()) {
            Send<Stir>(GL_ARRAY_BUFFER, stirs, mesh.stirs);
            for (GLuint i = 0; i < 4; ++i) Point<Stir>(5 + i, 3, i * sizeof(Vector3));
            Point<Stir>(9, 1, offsetof(Stir, lift));
        }
        // One default copy puts data behind places 10 to 15. Draw can replace it later without a
        // new Point, since the layout refers to the buffer, not to its storage.
        const MeshCopy first;
        Send<MeshCopy>(GL_ARRAY_BUFFER, copies, {&first, 1}, GL_STREAM_DRAW);
        Point<MeshCopy>(10, 4, offsetof(MeshCopy, tint));
        Point<MeshCopy>(11, 3, offsetof(MeshCopy, life));
        for (GLuint i = 0; i < 4; ++i) Point<MeshCopy>(12 + i, 4, i * sizeof(Vector4));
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
        // The material's own value beats a shared one, and the last override that has the value
        // beats both.
        const Properties::Entry* entry = material.properties.Find(value.id);
        if (!entry) entry = sharedProperties().Find(value.id);
        for (const Properties* more : overrides) {
            const Properties::Entry* own = more ? more->Find(value.id) : nullptr;
            if (own) entry = own;
        }
        // A uniform keeps its value from the last draw with this shader, so a missing one is set
        // to zero.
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

// A driver that draws with the processor moves vertices on this thread and fills pixels on its others, but the others
// begin only when they are handed some work. So the picture is handed over in portions, and all threads work at once.
static void HandOverBefore(size_t triangles) {
    constexpr size_t PORTION = 25'000;
    static size_t waiting = 0;
    // With three draws of 10,000 triangles, the third raises the count to 30,000, so the flush
    // comes before it and sends the first two.
    waiting += triangles;
    if (waiting < PORTION) return;
    waiting = 0;
    if (Gpu::IsDrawnByProcessor()) glFlush();
}

void MeshDrawer::Draw(const Mesh& mesh, size_t part, std::span<const MeshCopy> copies, const Material& material,
                      std::span<const Properties* const> overrides) {
    if (mesh.indices.empty()) return;
    if (!mesh.buffer || !mesh.buffer->array) mesh.buffer = std::make_shared<MeshBuffer>();
    if (mesh.buffer->version != mesh.Version()) mesh.buffer->Fill(mesh);

    const Shader& shader = Shader::Find(material.shader, material.Keywords());
    shader.Use();

    // A negative determinant, such as -1 for a scale of (-1, 1, 1), turns clockwise corners the
    // other way. The first copy stands for all, so `copies` must not be empty.
    bool mirrored = glm::determinant(glm::mat3(copies[0].place)) < 0;
    glFrontFace(mirrored ? GL_CCW : GL_CW);
    material.isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
    material.testsDepth ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glDepthMask(material.blend == Material::Blend::None);
    // The shader's colour counts in full, so for Over it must already be multiplied with its
    // opacity: 0.5 at opacity 0.5 over 1 gives 0.5 + 0.5 * 1 = 1.
    glBlendFunc(GL_ONE, material.blend == Material::Blend::None   ? GL_ZERO
                        : material.blend == Material::Blend::Over ? GL_ONE_MINUS_SRC_ALPHA
                                                                  : GL_ONE);
    auto [first, end] = mesh.Part(part);
    glBindVertexArray(mesh.buffer->array.Name());
    HandOverBefore((end - first) / 3 * copies.size());
    // 50 copies take one call of 50, or 50 calls of one. In a shared call, only the first place
    // goes into the uniform; the others are in the attributes.
    size_t together = shader.DrawsCopies() ? copies.size() : 1;
    if (shader.DrawsCopies()) MeshBuffer::Send(GL_ARRAY_BUFFER, mesh.buffer->copies, copies, GL_STREAM_DRAW);
    for (size_t i = 0; i < copies.size(); i += together) {
        SetValues(shader, copies[i].place, material, overrides);
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(end - first), GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(first * sizeof(uint32_t)), GLsizei(together));
    }
    // DrawScreen sets no blending, so after a Draw it works with this one.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void MeshDrawer::DrawScreen(const Material& material, int count) {
    // The core profile of OpenGL needs a bound vertex array even if no attribute is read. Its name
    // is made in the first call, when there is a context.
    static GpuObject nothing;
    if (!nothing) nothing = GpuObject(GpuObject::VertexArray);
    const Shader& shader = Shader::Find(material.shader, material.Keywords());
    shader.Use();
    SetValues(shader, Matrix(1), material, {});
    glBindVertexArray(nothing.Name());
    glDisable(GL_CULL_FACE);
    glDisable(GL_DEPTH_TEST);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, count);
}

}   // namespace engine
