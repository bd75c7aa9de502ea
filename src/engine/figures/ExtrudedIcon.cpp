#include "engine/figures/ExtrudedIcon.h"

#include "engine/figures/FieldMesh.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr float HALF_DEPTH = 0.06f, ROUNDING = 0.025f, CELL = 1.f / 84;

// How far each place of a sprite is from the edge of its ink, in heights of the sprite; negative in the ink.
class InkDistances {
public:
    explicit InkDistances(const Sprite& sprite) {
        constexpr int MOST = 160, MARGIN = 6;
        Vector2 whole = sprite.texture ? Vector2(sprite.texture->Width(), sprite.texture->Height()) : Vector2(MOST);
        Vector2 corner = sprite.uv.min * whole, pixels = sprite.uv.Size() * whole;
        float step = std::max(std::max(pixels.x, pixels.y) / MOST, 1.f);
        glm::ivec2 inner = glm::max(glm::ivec2(pixels / step + 0.01f), 1);
        size = inner + 2 * MARGIN;
        pixelsPerUnit = float(std::max(inner.x, inner.y));

        std::vector<float> ink(size_t(size.x) * size.y);
        for (int y = 0; y < inner.y; ++y) {
            for (int x = 0; x < inner.x; ++x)
                ink[IndexOf(x + MARGIN, y + MARGIN)] = InkAt(sprite, corner + (Vector2(x, y) + 0.5f) * step);
        }
        Measure(ink);
        for (int step : {1, size.x, 1, size.x}) Smooth(step);
    }

    Vector2 Extent() const { return Vector2(size) / pixelsPerUnit; }

    // The distance at a place that is counted from the sprite's middle, to the right and downwards.
    float At(Vector2 place) const {
        Vector2 wanted = place * pixelsPerUnit + Vector2(size - 1) * 0.5f;
        Vector2 at = glm::clamp(wanted, Vector2(0), Vector2(size) - 1.001f), part = glm::fract(at);
        const float* row = &distances[IndexOf(int(at.x), int(at.y))];
        float near =
            std::lerp(std::lerp(row[0], row[1], part.x), std::lerp(row[size.x], row[size.x + 1], part.x), part.y);
        return (near + glm::distance(wanted, at)) / pixelsPerUnit;
    }

private:
    size_t IndexOf(int x, int y) const { return size_t(y) * size.x + x; }

    static float InkAt(const Sprite& sprite, Vector2 pixel) {
        const Texture* texture = sprite.texture;
        if (!texture || texture->PixelSize() == 0) return 1;
        return float(texture->Pixel(int(pixel.x), int(pixel.y), sprite.page)[texture->PixelSize() - 1]) / 255;
    }

    // A pixel at the edge knows its distance by how much ink it has; the distances of other pixels follow from their
    // neighbours, first downwards, then upwards.
    void Measure(const std::vector<float>& ink) {
        distances.assign(ink.size(), float(size.x + size.y));
        auto row = ptrdiff_t(size.x), end = ptrdiff_t(ink.size()) - row - 1;
        for (ptrdiff_t i = row + 1; i < end; ++i) {
            for (ptrdiff_t next : {i - 1, i + 1, i - row, i + row}) {
                if ((ink[i] > 0.5f) != (ink[next] > 0.5f))
                    distances[i] = std::min(distances[i], (ink[i] - 0.5f) / (ink[i] - ink[next]) * 0.9f);
            }
        }
        auto takeOver = [&](ptrdiff_t i, ptrdiff_t way) {
            float straight = std::min(distances[i - way], distances[i - way * row]) + 1;
            float slanted = std::min(distances[i - way * row - 1], distances[i - way * row + 1]) + 1.41f;
            distances[i] = std::min({distances[i], straight, slanted});
        };
        for (ptrdiff_t i = row + 1; i < ptrdiff_t(ink.size()); ++i) takeOver(i, 1);
        for (ptrdiff_t i = end - 1; i >= 0; --i) takeOver(i, -1);
        for (size_t i = 0; i < ink.size(); ++i) distances[i] *= ink[i] > 0.5f ? -1 : 1;
    }

    // Smooths the distances along rows or columns; otherwise the steps of the pixels would show as ridges.
    void Smooth(size_t step) {
        std::vector<float> before = distances;
        for (size_t i = step; i + step < before.size(); ++i)
            distances[i] = (before[i - step] + 2 * before[i] + before[i + step]) / 4;
    }

    glm::ivec2 size;
    float pixelsPerUnit;
    std::vector<float> distances;
};

}   // namespace

FigureData ExtrudeIcon(const Sprite& sprite) {
    InkDistances ink(sprite);
    Field field = [&](const Vector3& point) {
        // Seen from the front, x runs to the left. Thin lines are thickened a little, or they would fall apart.
        float outside = ink.At({-point.x, -point.y}) - CELL * 0.2f;
        Vector2 beyond(outside + ROUNDING * 0.5f, (std::abs(point.z) - HALF_DEPTH + ROUNDING) * 0.5f);
        return glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f) - ROUNDING * 0.5f;
    };
    Vector3 half(ink.Extent() * 0.5f, HALF_DEPTH);
    Mesh mesh = MeshOfField(field, {-half, half}, CELL);

    FigureData figure;
    float lowest = 0;
    for (const Vertex& vertex : mesh.vertices) lowest = std::min(lowest, vertex.position.y);
    const Color sides = sprite.color * Color::Hex(0xd9a273);
    for (Vertex& vertex : mesh.vertices) {
        vertex.position.y -= lowest;
        vertex.color =
            Mix(sides, sprite.color, glm::smoothstep(0.2f, 0.8f, std::abs(vertex.normal.z))).WithAlpha(1).Packed();
        vertex.finish = Color{0, 0, 0.3f, 0}.Packed();
        figure.bounds.Include(vertex.position);
    }
    std::array<Mesh, std::size(FIGURE_SIZES)> sizes;
    for (size_t i = 0; i < sizes.size(); ++i)
        sizes[i] = Simplified(i == 0 ? mesh : sizes[i - 1], FIGURE_SIZES[i].triangles, 0.02f);
    figure.pieces.push_back({.solid = ChainSizes(std::move(sizes), figure.bounds.Diagonal())});
    return figure;
}

}   // namespace engine
