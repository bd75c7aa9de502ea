/*
 * Builds and places the flat shapes that a ShapeList holds. AddLine cuts a row of points into Line
 * shapes, one for each stretch between neighbours, and Transform later moves shapes into a list's
 * space. The list counts up its version when its content changes, which tells a drawer that its
 * copy is stale.
 */
#include "engine/render/Shape.h"

namespace engine {

// A piece of a line keeps its ends in `origin` and `right`, the points before and after them in `up` and
// `effectValues`, and the widths at its ends in `radius` and `borderWidth`. `field` is 1 if these are pixels.
void Shape::Transform(const Matrix& place) {
    // With 1 as its last part a point is turned, scaled and shifted; with 0 a direction is not
    // shifted. So `right` and `up` are shifted only for lines, where they are points.
    auto move = [&](Vector3 point, float isPoint) { return Vector3(place * Vector4(point, isPoint)); };
    bool isLine = kind == ShapeKind::Line;
    origin = move(origin, 1);
    right = move(right, isLine);
    up = move(up, isLine);
    if (!isLine) return;
    effectValues = Vector4(move(Vector3(effectValues), 1), effectValues.w);
    if (field > 0) return;
    float scale = glm::length(Vector3(place[0]));
    radius *= scale;
    borderWidth *= scale;
    glowWidth *= scale;
}

void AddLine(std::vector<Shape>& shapes, std::span<const LinePoint> points, const LineLook& look) {
    // A loop has one more piece, from the last point back to the first. With no points `count - 1`
    // wraps round, but the next line returns before `pieces` is used.
    size_t count = points.size(), pieces = look.isLoop ? count : count - 1;
    if (count < 2) return;
    float length = 0;
    for (size_t i = 0; i < pieces; ++i) length += glm::distance(points[i].position, points[(i + 1) % count].position);
    // With 2 repeats over pieces 3 and 1 long, `step` is 0.5 and `u` runs 0, 1.5, 2.
    float step = length > 0 ? look.repeats / length : 0, u = look.offset;

    for (size_t i = 0; i < pieces; ++i) {
        const LinePoint &from = points[i], &to = points[(i + 1) % count];
        bool isFirst = i == 0 && !look.isLoop, isLast = i + 1 == pieces && !look.isLoop;
        float next = u + step * glm::distance(from.position, to.position);
        shapes.push_back({
            .origin = from.position,
            .right = to.position,
            .up = isFirst ? from.position : points[(i + count - 1) % count].position,
            .uv = {{u, 0}, {next, 1}},
            .color = from.color,
            .bottom = to.color,
            .glow = look.glow,
            .radius = from.width * 0.5f,
            .borderWidth = to.width * 0.5f,
            .glowWidth = look.glowWidth,
            .light = look.light,
            .additive = look.additive,
            .field = look.isInPixels ? 1.f : 0.f,
            .effectValues = Vector4(isLast ? to.position : points[(i + 2) % count].position, 0),
            .texture = look.texture,
            .kind = ShapeKind::Line,
        });
        u = next;
    }
}

void ShapeList::Clear() {
    // An empty list keeps its version, so clearing it again causes no new upload.
    if (shapes.empty() && specials.empty()) return;
    shapes.clear();
    specials.clear();
    ++version;
}

void ShapeList::Add(std::shared_ptr<const Mesh> mesh, std::shared_ptr<const Material> material, const Matrix& place,
                    const Rect& clip, Properties overrides) {
    specials.push_back({shapes.size(), std::move(mesh), std::move(material), place, clip, std::move(overrides)});
    ++version;
}

}   // namespace engine
