/*
 * Sorts shapes into runs that can each be drawn in one call, without changing what covers what.
 * Sort takes the shapes in order; for each, AreaOf estimates the pixels it may touch and Place
 * picks a run no earlier than those already noted in that area. `lastRun` carries this knowledge
 * from shape to shape on a coarse grid. At the end the shapes are copied run by run, keeping their
 * order within a run.
 */
#include "engine/render/ShapeSorter.h"

namespace engine {

// The part of the picture that a shape may change, or none if some of it lies behind the camera.
static std::optional<Rect> AreaOf(const Shape& shape, const Matrix& toPixels, float pixelsPerUnit) {
    constexpr float NEAR = 1e-5f;
    Vector2 low(std::numeric_limits<float>::max()), high(-low);
    auto include = [&](const Vector4& point, float reach) {
        Vector2 place = Vector2(point) / point.w;
        low = glm::min(low, place - reach);
        high = glm::max(high, place + reach);
        // A point behind the camera gives useless bounds, but the callers then return none and
        // Place takes the whole grid instead.
        return point.w > NEAR;
    };
    Vector4 origin = toPixels * Vector4(shape.origin, 1);
    if (shape.kind == ShapeKind::Line) {
        float reach = std::max(shape.radius, shape.borderWidth) + shape.glowWidth;
        for (const Vector4& end : {origin, toPixels * Vector4(shape.right, 1)}) {
            // Widths in units shrink with distance: a reach of 0.5 at 100 pixels per unit and `w`
            // 4 is 12.5 pixels, and 2 more are added as a margin.
            if (!include(end, 2 + reach * (shape.field > 0 ? 1 : pixelsPerUnit / end.w))) return {};
        }
        return Rect{low, high};
    }
    Vector4 right = toPixels * Vector4(shape.right, 0), up = toPixels * Vector4(shape.up, 0);
    float glow = shape.kind == ShapeKind::Box ? shape.glowWidth : 0;
    if (glow > 0) glow += std::max(std::abs(shape.glowOffset.x), std::abs(shape.glowOffset.y));
    Rect rect = shape.rect.Grown(glow);
    for (float x : {rect.min.x, rect.max.x}) {
        for (float y : {rect.min.y, rect.max.y}) {
            if (!include(origin + x * right + y * up, 1)) return {};
        }
    }
    return Rect{low, high};
}

// The first and the last part of the picture that a stretch of its width or height touches.
static std::pair<int, int> Touched(float low, float high, int parts, int size) {
    constexpr float FAR = 1e8f;
    // Written with `!` so that NaN also counts as touching everything. The limit on `low` keeps
    // the conversion to int within range.
    if (!(high - low < float(parts * size)) || std::abs(low) > FAR) return {0, parts - 1};
    int first = int(std::floor(low / float(size)));
    // From 30 to 70 with parts of 32 gives parts 0 to 2. The cap stops a stretch from going round
    // the grid and meeting an entry twice.
    return {first, std::min(int(std::floor(high / float(size))), first + parts - 1)};
}

// The first run that can take the shape and comes after all that lies below it.
size_t ShapeSorter::Place(const Shape& shape, size_t cut, const std::optional<Rect>& area) {
    Rect touched = area.value_or(Rect{Vector2(0), Vector2(PARTS * PART_SIZE)});
    auto [left, right] = Touched(touched.min.x, touched.max.x, PARTS, PART_SIZE);
    auto [top, bottom] = Touched(touched.min.y, touched.max.y, PARTS, PART_SIZE);
    auto forEachPart = [&](auto&& act) {
        for (int y = top; y <= bottom; ++y) {
            for (int x = left; x <= right; ++x) act(lastRun[size_t((y & (PARTS - 1)) * PARTS + (x & (PARTS - 1)))]);
        }
    };
    // Starting at the highest run below is enough, as a run draws its shapes in order. For two
    // separate tiles with a letter each, the tiles share run 0 and the letters run 1.
    uint32_t run = 0;
    forEachPart([&](uint32_t last) { run = std::max(run, last); });
    ShapeRun wanted{
        .cut = cut, .kind = shape.kind, .hasEffects = shape.effect != ShapeEffect::None, .texture = shape.texture};
    while (run < runs.size() && !runs[run].IsLike(wanted)) ++run;
    if (run == runs.size()) runs.push_back(wanted);
    forEachPart([&](uint32_t& last) { last = run; });
    return run;
}

void ShapeSorter::Sort(std::vector<Shape>& shapes, std::span<const size_t> cuts, const Matrix& toPixels,
                       float pixelsPerUnit) {
    runs.clear();
    runOf.clear();
    lastRun.fill(0);
    // `cuts` must ascend. A cut at 3 counts for shape 3 but not for shape 2, and runs with
    // different cuts never merge.
    size_t cut = 0;
    for (size_t i = 0; i < shapes.size(); ++i) {
        while (cut < cuts.size() && cuts[cut] <= i) ++cut;
        runOf.push_back(uint32_t(Place(shapes[i], cut, AreaOf(shapes[i], toPixels, pixelsPerUnit))));
        ShapeRun& run = runs[runOf.back()];
        ++run.count;
        run.isClipped |= shapes[i].clip != Shape::NO_CLIP;
    }
    size_t first = 0;
    for (ShapeRun& run : runs) run.first = std::exchange(first, first + run.count);

    sorted.resize(shapes.size());
    // `first` serves as the place to write next, so it ends up `count` too far and the next loop
    // takes it back.
    for (size_t i = 0; i < shapes.size(); ++i) sorted[runs[runOf[i]].first++] = shapes[i];
    for (ShapeRun& run : runs) run.first -= run.count;
    shapes.swap(sorted);
}

}   // namespace engine
