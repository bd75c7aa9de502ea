/*
 * Measures and colours the single forms of a figure. SetPlace comes first, for it derives the
 * inverse, the least scale and the bounds that the other methods read. Distance takes a point into
 * the form's own space, finds the distance there from balls, triangles or an outline, and brings
 * it back to the figure's units. ColorAt lays the patterns of the coat over its colour one after
 * the other. The free functions hold the plain geometry, and the strewn seeds that lumps, spots
 * and patches share.
 */
#include "figures/Form.h"

#include <numbers>

#include "engine/base/Random.h"

namespace figures {

namespace {

constexpr float PI = std::numbers::pi_v<float>;

template <class Vector>
float PartAlong(const Vector& from, const Vector& to, const Vector& point) {
    // The floor under the divisor gives 0 instead of a division by 0 where both ends are the same.
    return std::clamp(glm::dot(point - from, to - from) / std::max(glm::dot(to - from, to - from), 1e-12f), 0.f, 1.f);
}

// The ball on the way from one ball to another whose surface is nearest to the point.
Vector4 NearestBall(const Vector4& from, const Vector4& to, const Vector3& point) {
    Vector3 way(to - from), off = point - Vector3(from);
    float length2 = glm::dot(way, way), growth = to.w - from.w;
    // One ball lies within the other here, so the larger one counts. This also keeps the divisor
    // under the root below above 0.
    if (length2 <= growth * growth) return growth > 0 ? to : from;
    float along = glm::dot(off, way) / length2;
    float aside2 = std::max(glm::dot(off, off) / length2 - along * along, 0.f);
    // The surface comes closer towards the thicker end, so the foot of the perpendicular is
    // shifted that way. From radius 1 to radius 2 over a length of 10, a point 5 beside the middle
    // gets 0.5 + sqrt(0.25 / 99), about 0.55.
    return glm::mix(from, to, std::clamp(along + growth * std::sqrt(aside2 / (length2 - growth * growth)), 0.f, 1.f));
}

Vector3 NearestInTriangle(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& point) {
    Vector3 normal = glm::cross(b - a, c - a), nearest = a;
    // A triangle without an area has no plane to fall on, and its edges alone decide. Distance
    // counts on that: its first triangle has the same corner twice.
    bool isAbove = glm::dot(normal, normal) > 1e-14f;
    for (auto [from, to] : {std::pair(a, b), {b, c}, {c, a}}) {
        isAbove = isAbove && glm::dot(glm::cross(to - from, point - from), normal) >= 0;
        Vector3 onEdge = glm::mix(from, to, PartAlong(from, to, point));
        if (glm::distance(onEdge, point) < glm::distance(nearest, point)) nearest = onEdge;
    }
    return isAbove ? point - normal * glm::dot(point - a, normal) / glm::dot(normal, normal) : nearest;
}

// Negative inside. The axis of a lathe is no edge.
float DistanceFromOutline(std::span<const Vector2> outline, Vector2 point, bool hasAxis) {
    float least = std::numeric_limits<float>::max();
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if (hasAxis && a.x == 0 && b.x == 0) continue;
        least = std::min(least, glm::distance(point, glm::mix(a, b, PartAlong(a, b, point))));
        // An odd number of edges to the right of the point means inside. The first test leaves out
        // level edges, so the division is never by 0.
        if ((a.y > point.y) != (b.y > point.y) && point.x < std::lerp(a.x, b.x, (point.y - a.y) / (b.y - a.y)))
            isInside = !isInside;
    }
    return isInside ? -least : least;
}

float Noise(const Vector3& point) {
    return engine::PerlinNoise(point.x + 31.4f, point.y + 17.3f, point.z + 53.7f) * 2 - 1;
}

// The distances from the two nearest of some points that are strewn about a unit apart.
Vector2 DistancesFromSeeds(const Vector3& point) {
    Vector2 nearest(9);
    for (int i = 0; i < 27; ++i) {
        glm::ivec3 cell = glm::ivec3(glm::floor(point)) + glm::ivec3(i % 3, i / 3 % 3, i / 9) - 1;
        uint32_t hash =
            (uint32_t(cell.x) * 73856093u ^ uint32_t(cell.y) * 19349663u ^ uint32_t(cell.z) * 83492791u) * 2654435761u;
        // The hash depends on the cell alone, so a place gets the same seeds at each call.
        Vector3 seed = Vector3(cell) + 0.2f + Vector3(hash >> 24, hash >> 16 & 255, hash >> 8 & 255) * (0.6f / 255);
        float distance = glm::distance(point, seed);
        // The old nearest.x is still read for the second value: 0.3 after (0.5, 0.9) gives (0.3,
        // 0.5), and 0.7 gives (0.5, 0.7).
        nearest = {std::min(nearest.x, distance), std::min(nearest.y, std::max(nearest.x, distance))};
    }
    return nearest;
}

}   // namespace

// Kind, outline, depth, sides and lump height go into the bounds as well as the points, so a
// change to one of them calls for another call.
void Form::SetPlace(const Matrix& newPlace) {
    place = newPlace;
    inverse = glm::inverse(place);
    glm::mat3 rows = glm::transpose(glm::mat3(place));
    // How far a ball of radius 1 reaches in this place.
    Vector3 reach(glm::length(rows[0]), glm::length(rows[1]), glm::length(rows[2]));
    leastScale =
        std::min({glm::length(Vector3(place[0])), glm::length(Vector3(place[1])), glm::length(Vector3(place[2]))});

    bounds = {};
    auto include = [&](const Vector3& point, float radius) {
        Vector3 middle(place * Vector4(point, 1));
        bounds.Include({middle - reach * radius - lumpHeight, middle + reach * radius + lumpHeight});
    };
    if (kind == Kind::Ball) include(Vector3(0), 1);
    for (const Vector4& point : points) include(Vector3(point), point.w);
    for (Vector2 point : outline) {
        for (float z : {-1.f, 1.f}) {
            if (kind == Kind::Prism) include({point, z * depth / 2}, 0);
            if (kind != Kind::Lathe) continue;
            // The radius reaches the middle of a flat side, and the corners lie further out, by 1
            // / cos(30°) = 1.155 with 6 sides. With 4 sides the corners of the box are already
            // those of the form.
            float radius = sides > 0 && sides != 4 ? point.x / std::cos(PI / float(sides)) : point.x;
            for (float x : {-1.f, 1.f}) include({x * radius, point.y, z * radius}, 0);
        }
    }
}

float Form::Thickness() const {
    if (kind == Kind::Ball) return leastScale;
    if (!points.empty()) {
        float sum = 0;
        for (const Vector4& point : points) sum += point.w;
        return sum / float(points.size()) * leastScale;
    }
    BoundingBox flat;
    for (Vector2 point : outline) flat.Include(Vector3(point, 0));
    // Half the least side: a prism 4 wide, 2 high and 1 deep gives 0.5 before scaling.
    return std::min({flat.Size().x, flat.Size().y, kind == Kind::Prism ? depth : flat.Size().x}) / 2 * leastScale;
}

float Form::PlainDistance(const Vector3& own) const {
    if (kind == Kind::Prism) {
        Vector2 beyond(DistanceFromOutline(outline, Vector2(own), false), std::abs(own.z) - depth / 2);
        // Beyond both an edge and an end face, the two distances make a right angle: 3 and 4 give
        // 5. Inside, the nearer face counts: -2 and -1 give -1.
        return glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f);
    }
    float radius = std::hypot(own.x, own.z);
    // The angle is taken from the middle of the nearest flat side, so the radius becomes the
    // distance along that side's normal. With 4 sides, x = 1 and z = 1 give 1.414 * cos(45°) = 1.
    if (sides > 0) radius *= std::cos(std::remainder(std::atan2(own.x, own.z), 2 * PI / float(sides)));
    return DistanceFromOutline(outline, {radius, own.y}, true);
}

float Form::Distance(const Vector3& point, float leastRadius) const {
    Vector3 own(inverse * Vector4(point, 1));
    // Lumps are worked out in the figure's space, so squashing the form leaves their pattern
    // alone. They have their full height at a seed, 0 at 0.625 of their size from it, and are
    // dents beyond.
    float lumps = lumpHeight > 0 ? lumpHeight * (1 - 1.6f * DistancesFromSeeds(point / lumpSize).x) : 0;
    if (!outline.empty()) return PlainDistance(own) * leastScale - lumps;

    Vector4 nearest = points.empty() ? Vector4(0, 0, 0, 1) : points[0];
    float least = glm::distance(own, Vector3(nearest)) - nearest.w;
    for (size_t i = 1; i < points.size(); ++i) {
        Vector4 ball = kind == Kind::Chain
                           ? NearestBall(points[i - 1], points[i], own)
                           : Vector4(NearestInTriangle(points[0], points[i - 1], points[i], own), points[0].w);
        float distance = glm::distance(own, Vector3(ball)) - ball.w;
        if (distance < least) least = distance, nearest = ball;
    }
    // Where the form is squashed, a unit of the form's own space is shorter in one direction than in another.
    Vector3 out = own - Vector3(nearest);
    // The transposed inverse carries the direction over like a normal, and its change in length
    // tells the scale that way. For a ball squashed to half its height and a point 3 up in its own
    // space, 3 / 6 = 0.5 turns the 2 to its surface into 1.
    float stretched = glm::length(out * glm::mat3(inverse));
    float scale = stretched > 1e-9f ? glm::length(out) / stretched : leastScale;
    float thickening = std::max(leastRadius - nearest.w * scale, 0.f);
    // Deep inside, the surface is nearest across its thinnest side.
    if (least < 0) scale = std::lerp(leastScale, scale, std::pow(1 + least / nearest.w, 4.f));
    // A negative distance needs a radius above 0, so the division above can't be by 0.
    return least * scale - thickening - lumps;
}

Color Form::ColorAt(const Vector3& point, const Vector3& normal, float edge) const {
    using enum Coat::Pattern::Kind;
    Color color = coat.color;
    Vector3 mirrored(std::abs(point.x), point.y, point.z), own(inverse * Vector4(point, 1));
    for (const auto& [pattern, ink, size, share] : coat.patterns) {
        // Above 0 over a part `share` of each repeat: 0.4 covers it from 0.3 to 0.7.
        auto stripe = [&](float way) { return share / 2 - std::abs(glm::fract(way) - 0.5f); };
        float inside = 0, width = edge / size;   // both are parts of the pattern's size
        switch (pattern) {
            case Stripes: inside = stripe(point.z / size + 0.3f * Noise(mirrored / size * 0.7f)); break;
            case Bands: inside = stripe(point.y / size); break;
            case Rays:
                // Here the size is the number of rays, and a whole number makes them meet behind.
                inside = stripe(std::atan2(own.x, own.z) / (2 * PI) * size);
                width = 0.12f;
                break;
            case Spots: inside = 0.15f + share * 0.55f - DistancesFromSeeds(point / size).x; break;
            case Patches: {
                Vector2 distances = DistancesFromSeeds(point / size);
                // The difference is 0 on the border between two seeds and can change twice as fast
                // as the point moves, hence the half. A share of 1 lets the patches touch.
                inside = (distances.y - distances.x - (1 - share) * 0.25f) / 2;
                break;
            }
            case Belly:
                // On a ball, the size is the part that is coloured: 0.25 takes the normals with y
                // below -0.5.
                inside = size * 2 - 1 - normal.y;
                width = 0.22f;
                break;
            case Tip: {
                Vector3 top(0, outline.empty() ? 1 : std::ranges::max(outline, {}, &Vector2::y).y, 0);
                Vector3 from = !points.empty() ? Vector3(points.front()) : outline.empty() ? -top : Vector3(0);
                Vector3 to = points.empty() ? top : Vector3(std::ranges::max(points, {}, [&](const Vector4& each) {
                    return glm::distance(from, Vector3(each));
                }));
                // The way runs from 0 at the start to 1 at the far end, so a size of 0.2 inks the
                // last fifth.
                inside =
                    glm::dot(own - from, to - from) / std::max(glm::dot(to - from, to - from), 1e-12f) - (1 - size);
                width = share * 0.1f;
                break;
            }
        }
        color = Mix(color, ink, glm::smoothstep(-width, width, inside));
    }
    return color;
}

}   // namespace figures
