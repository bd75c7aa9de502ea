#include "engine/render/ShapeDrawer.h"

#include "engine/render/Shader.h"

namespace engine {

int ShapeDrawer::calls = 0;

// Shapes on the graphics card, and which of them can be drawn together.
struct ShapeBuffer {
    static constexpr size_t TEXTURES = 4;

    struct Run {
        size_t first = 0, count = 0;
        std::array<uint32_t, TEXTURES> textures{};
    };

    GpuObject buffer{GpuObject::BufferObject}, vertices{GpuObject::VertexArray};
    std::vector<Run> runs;
    uint64_t version = 0;

    void Fill(std::span<const Shape> shapes, std::span<const size_t> cuts, GLenum use);
    void Draw(const Run& run) const;
};

namespace {

struct Attribute {
    GLint size;
    GLenum type;
    size_t offset;
};

constexpr Attribute ATTRIBUTES[] = {
    {3, GL_FLOAT, offsetof(Shape, origin)},
    {3, GL_FLOAT, offsetof(Shape, right)},
    {3, GL_FLOAT, offsetof(Shape, up)},
    {4, GL_FLOAT, offsetof(Shape, rect)},
    {4, GL_FLOAT, offsetof(Shape, uv)},
    {4, GL_FLOAT, offsetof(Shape, clip)},
    {4, GL_UNSIGNED_INT, offsetof(Shape, color)},
    {4, GL_FLOAT, offsetof(Shape, radius)},
    {4, GL_FLOAT, offsetof(Shape, glowOffset)},
    {3, GL_FLOAT, offsetof(Shape, light)},
    {4, GL_FLOAT, offsetof(Shape, effectValues)},
    {4, GL_UNSIGNED_BYTE, offsetof(Shape, place)},
};

}   // namespace

// Copies the shapes, each with the place of its texture in its run. A run ends where a fifth texture is needed and at the
// cuts, where something else is drawn in between.
void ShapeBuffer::Fill(std::span<const Shape> shapes, std::span<const size_t> cuts, GLenum use) {
    static std::vector<Shape> copies;
    copies.assign(shapes.begin(), shapes.end());
    runs.assign(1, {});
    size_t used = 0, nextCut = 0;
    for (size_t i = 0; i < copies.size(); ++i) {
        bool cut = false;
        for (; nextCut < cuts.size() && cuts[nextCut] <= i; ++nextCut) cut = cuts[nextCut] == i && i > 0;
        if (cut) runs.push_back({i}), used = 0;

        Shape& shape = copies[i];
        shape.place = 0;
        if (shape.texture) {
            auto& textures = runs.back().textures;
            size_t place = size_t(std::find(textures.begin(), textures.begin() + used, shape.texture) - textures.begin());
            if (place == TEXTURES) {
                runs.push_back({i});
                used = place = 0;
            }
            if (place == used) runs.back().textures[used++] = shape.texture;
            shape.place = uint8_t(place + 1);
        }
        ++runs.back().count;
    }
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(Shape)), copies.data(), use);
}

void ShapeBuffer::Draw(const Run& run) const {
    if (run.count == 0) return;
    glBindVertexArray(vertices.Name());
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    for (GLuint i = 0; i < std::size(ATTRIBUTES); ++i) {
        const auto& [size, type, offset] = ATTRIBUTES[i];
        const void* start = reinterpret_cast<const void*>(run.first * sizeof(Shape) + offset);
        if (type == GL_FLOAT) {
            glVertexAttribPointer(i, size, type, false, sizeof(Shape), start);
        } else {
            glVertexAttribIPointer(i, size, type, sizeof(Shape), start);
        }
        glEnableVertexAttribArray(i);
        glVertexAttribDivisor(i, 1);
    }
    for (size_t i = 0; i < TEXTURES; ++i) Gpu::Bind(int(i), Texture::Find(run.textures[i]));
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(run.count));
}

static void UseShader(const Matrix& place, float pixelsPerUnit) {
    const Shader& shader = Shader::Find("shapes");
    shader.Use();
    shader.Set("place", place);
    shader.Set("pixelsPerUnit", pixelsPerUnit);
    glDisable(GL_CULL_FACE);
}

void ShapeDrawer::Draw(const ShapeList& shapes, const Matrix& place, float pixelsPerUnit) {
    if (shapes.Shapes().empty() && shapes.Specials().empty()) return;
    if (!shapes.buffer) shapes.buffer = std::make_shared<ShapeBuffer>();
    ShapeBuffer& buffer = *shapes.buffer;
    if (buffer.version != shapes.Version()) {
        std::vector<size_t> cuts;
        for (const auto& special : shapes.Specials()) cuts.push_back(special.before);
        buffer.Fill(shapes.Shapes(), cuts, GL_DYNAMIC_DRAW);
        buffer.version = shapes.Version();
    }
    UseShader(place, pixelsPerUnit);
    for (const ShapeBuffer::Run& run : buffer.runs) buffer.Draw(run), ++calls;
}

void ShapeDrawer::Draw(std::span<const Shape> shapes, const Matrix& place, float pixelsPerUnit) {
    if (shapes.empty()) return;
    static ShapeBuffer buffer;
    buffer.Fill(shapes, {}, GL_STREAM_DRAW);
    UseShader(place, pixelsPerUnit);
    for (const ShapeBuffer::Run& run : buffer.runs) buffer.Draw(run), ++calls;
}

}   // namespace engine
