/*
 * Draws a ShapeList as a few instanced calls, with its special graphics in between. When the
 * list's version differs from the buffer's, ShapeDrawer::Draw sorts a copy of the shapes into runs
 * and uploads it; otherwise it reuses what the buffer holds. Then it walks runs and specials side
 * by side, so that a special covers what was added before it and lies under what came after. Each
 * run picks its shader by keywords and draws four corners per shape.
 */
#include "engine/render/ShapeDrawer.h"

#include "engine/render/MeshDrawer.h"

namespace engine {

namespace {

struct Attribute {
    GLint size;
    GLenum type;
    size_t offset;
};

// The index in this table is the attribute's number in the shader. An entry may span several
// neighbouring fields: the one at `color` also reads `bottom`, `border` and `glow`, and the one at
// `layer` also `kind` and `effect`. Changing the order of fields in Shape therefore changes what
// the shader gets.
constexpr Attribute ATTRIBUTES[] = {
    {3, GL_FLOAT, offsetof(Shape, origin)},       {3, GL_FLOAT, offsetof(Shape, right)},
    {3, GL_FLOAT, offsetof(Shape, up)},           {4, GL_FLOAT, offsetof(Shape, rect)},
    {4, GL_FLOAT, offsetof(Shape, uv)},           {4, GL_FLOAT, offsetof(Shape, clip)},
    {4, GL_UNSIGNED_INT, offsetof(Shape, color)}, {4, GL_FLOAT, offsetof(Shape, radius)},
    {4, GL_FLOAT, offsetof(Shape, glowOffset)},   {3, GL_FLOAT, offsetof(Shape, light)},
    {4, GL_FLOAT, offsetof(Shape, effectValues)}, {3, GL_UNSIGNED_BYTE, offsetof(Shape, layer)},
};

}   // namespace

void ShapeBuffer::Fill(std::span<const Shape> shapes, GLenum use) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(shapes.size_bytes()), shapes.data(), use);
}

void ShapeBuffer::Draw(const ShapeRun& run, const Matrix& toScreen, float pixelsPerUnit) const {
    std::vector<std::string> keywords;
    if (run.kind == ShapeKind::Glyph) keywords.push_back("GLYPH");
    if (run.kind == ShapeKind::Line) keywords.push_back("LINE");
    if (run.texture) keywords.push_back("PICTURE");
    if (run.hasEffects) keywords.push_back("EFFECT");
    if (run.isClipped) keywords.push_back("CLIP");
    const Shader& shader = Shader::Find("shapes", keywords);
    shader.Use();
    shader.Set("place", toScreen);
    shader.Set("pixelsPerUnit", pixelsPerUnit);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(vertices.Name());
    // glVertexAttribPointer remembers the buffer bound at that moment, so this has to come before
    // the loop.
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    for (GLuint i = 0; i < std::size(ATTRIBUTES); ++i) {
        const auto& [size, type, offset] = ATTRIBUTES[i];
        // The run's start goes into the offset, as the draw call counts its instances from 0: a
        // run with `first` 100 begins 100 shapes into the buffer.
        const void* start = reinterpret_cast<const void*>(run.first * sizeof(Shape) + offset);
        if (type == GL_FLOAT) {
            glVertexAttribPointer(i, size, type, false, sizeof(Shape), start);
        } else {
            // Packed colours and the small enums must arrive as whole numbers; the other call
            // would turn them into floats.
            glVertexAttribIPointer(i, size, type, sizeof(Shape), start);
        }
        glEnableVertexAttribArray(i);
        // Steps once per shape instead of once per corner, so all four corners read the same
        // Shape.
        glVertexAttribDivisor(i, 1);
    }
    Gpu::Bind(0, Texture::Find(run.texture));
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(run.count));
}

// Draws a graphic with a form of its own, cut off where its clip ends.
static void DrawSpecial(const ShapeList::Special& special, const Matrix& toScreen, const Matrix& place) {
    if (!special.mesh || !special.material) return;
    GLint view[4], before[4];
    glGetIntegerv(GL_VIEWPORT, view);
    glGetIntegerv(GL_SCISSOR_BOX, before);
    bool wasCut = glIsEnabled(GL_SCISSOR_TEST);

    // Starts inside out, so the first corner sets both. A clip wholly off one side has its corners
    // clamped to the same edge, which leaves a size of 0 and draws nothing.
    Vector2 low(1), high(-1);
    for (Vector2 corner : {special.clip.min, special.clip.max, Vector2(special.clip.min.x, special.clip.max.y),
                           Vector2(special.clip.max.x, special.clip.min.y)}) {
        Vector4 seen = toScreen * place * Vector4(corner, 0, 1);
        Vector2 at = glm::clamp(Vector2(seen) / std::max(seen.w, 1e-6f), -1.f, 1.f);
        low = glm::min(low, at);
        high = glm::max(high, at);
    }
    Vector2 size(view[2], view[3]);
    // Goes from -1..1 to pixels: `low.x` -0.5 and `high.x` 0.5 in a view 800 wide give a start of
    // 200 and a width of 400. If the picture isn't drawn upwards, rows count from the other end,
    // so the start comes from `high.y`.
    Vector2 first = Vector2(low.x + 1, Gpu::DrawsUpwards() ? low.y + 1 : 1 - high.y) * 0.5f * size;
    Vector2 count = glm::max(high - low, 0.f) * 0.5f * size;
    glEnable(GL_SCISSOR_TEST);
    glScissor(view[0] + int(std::lround(first.x)), view[1] + int(std::lround(first.y)), int(std::lround(count.x)),
              int(std::lround(count.y)));
    const Properties* overrides[] = {&special.overrides};
    for (size_t part = 0; part < special.mesh->PartCount(); ++part) {
        MeshCopy copy{place * special.place};
        MeshDrawer::Draw(*special.mesh, part, {&copy, 1}, *special.material, overrides);
    }
    glScissor(before[0], before[1], before[2], before[3]);
    if (!wasCut) glDisable(GL_SCISSOR_TEST);
}

void ShapeDrawer::Draw(const ShapeList& shapes, const Matrix& toScreen, const Matrix& place, float pixelsPerUnit) {
    if (shapes.Shapes().empty() && shapes.Specials().empty()) return;
    // A new buffer has version 0 and lists start at 1, so the first draw fills it.
    if (!shapes.buffer) shapes.buffer = std::make_shared<ShapeBuffer>();
    ShapeBuffer& buffer = *shapes.buffer;
    if (buffer.version != shapes.Version()) {
        std::vector<size_t> cuts;
        for (const auto& special : shapes.Specials()) cuts.push_back(special.before);
        // Sorting works on a copy, because `Edit` and `Special::before` count shapes in the list's
        // own order.
        std::vector<Shape> copies = shapes.Shapes();
        static ShapeSorter sorter;
        sorter.Sort(copies, cuts);
        buffer.runs = sorter.Runs();
        buffer.Fill(copies, GL_DYNAMIC_DRAW);
        buffer.version = shapes.Version();
    }
    auto special = shapes.Specials().begin(), end = shapes.Specials().end();
    for (const ShapeRun& run : buffer.runs) {
        // `run.cut` is the number of specials below the run: with 2, the first two must be drawn
        // by now.
        for (; special < shapes.Specials().begin() + ptrdiff_t(run.cut); ++special)
            DrawSpecial(*special, toScreen, place);
        buffer.Draw(run, toScreen * place, pixelsPerUnit);
    }
    // What remains was added after the last shape, so no run counts it.
    for (; special != end; ++special) DrawSpecial(*special, toScreen, place);
}

}   // namespace engine
