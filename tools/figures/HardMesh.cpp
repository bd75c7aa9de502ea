/*
 * Builds the triangle mesh of a hard form, in the figure's coordinates. Builder picks a way by the
 * form's kind: balls and lathes are revolved from a profile, prisms get walls and two caps, and
 * chains become tubes. Their vertices are mostly laid out by AddGrid, and the triangles go through
 * AddTriangle, which turns them to their normals and has long edges halved. The fineness counts in
 * the figure's units, so sizes of the form are multiplied by its largest scale before they are
 * compared, and bevels are divided by it. Build gives the mesh away, so a builder serves once.
 */
#include "figures/HardMesh.h"

#include <numbers>
#include <numeric>

using namespace engine;

namespace figures {

namespace {

constexpr float PI = std::numbers::pi_v<float>;

// Above 0 where b turns counterclockwise from a.
float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

struct ContourPoint {
    Vector2 place, normal;
    size_t corner;   // of the outline
};

// A closed outline with normals, its first point again at its end. A gentle bend has one point, a corner one for each
// of its sides.
std::vector<ContourPoint> ContourOf(std::span<const Vector2> outline, float bevel, bool isAllCorners = false) {
    std::vector<ContourPoint> contour;
    for (size_t i = 0, count = outline.size(); i < count; ++i) {
        Vector2 at = outline[i], in = at - outline[(i + count - 1) % count], out = outline[(i + 1) % count] - at;
        // At most a quarter of either edge goes, so the cuts at its two ends leave half of it or
        // more. A square with sides of 1 and a bevel of 0.4 is cut by 0.25.
        float cut = std::min({bevel, glm::length(in) / 4, glm::length(out) / 4});
        in = glm::normalize(in);
        out = glm::normalize(out);
        // These point to the right of the way, which is outside because the outline runs
        // counterclockwise.
        Vector2 before(in.y, -in.x), after(out.y, -out.x);
        // A bend of less than about 37 degrees counts as gentle.
        if (!isAllCorners && glm::dot(in, out) > 0.8f) {
            contour.push_back({at, glm::normalize(before + after), i});
        } else {
            contour.insert(contour.end(), {{at - in * cut, before, i}, {at + out * cut, after, i}});
        }
    }
    // AddGrid joins neighbouring columns but not the last to the first, hence the repeat.
    contour.push_back(contour.front());
    return contour;
}

// Triangles that fill an outline, by the numbers of their corners: ears are cut off until one is left.
std::vector<std::array<size_t, 3>> Fill(std::span<const Vector2> outline) {
    std::vector<size_t> left(outline.size());
    std::iota(left.begin(), left.end(), 0);
    std::vector<std::array<size_t, 3>> triangles;
    // Each triangle takes one corner away, so n corners become n - 2 triangles. `i` moves on after
    // a cut, which spreads the ears around the outline.
    for (size_t i = 0, misses = 0; left.size() >= 3; ++i) {
        i %= left.size();
        std::array ear{left[(i + left.size() - 1) % left.size()], left[i], left[(i + 1) % left.size()]};
        Vector2 a = outline[ear[0]], b = outline[ear[1]], c = outline[ear[2]];
        bool isEar = Cross(b - a, c - b) > 0 && std::ranges::none_of(left, [&](size_t other) {
                         Vector2 p = outline[other];
                         return p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 &&
                                Cross(a - c, p - c) >= 0;
                     });
        // After more than a full round without an ear, the corner is cut off anyway, so the loop
        // comes to an end.
        if (!isEar && ++misses <= left.size()) continue;   // an outline that crosses itself runs out of ears
        triangles.push_back(ear);
        left.erase(left.begin() + ptrdiff_t(i));
        misses = 0;
    }
    return triangles;
}

class Builder {
public:
    // Normals need the transposed inverse to stay upright on a form that is squashed unevenly.
    Builder(const Form& form, const Fineness& fineness)
        : form(form), fineness(fineness), normals(glm::transpose(glm::inverse(glm::mat3(form.Place())))) {
        for (int axis = 0; axis < 3; ++axis) scale = std::max(scale, glm::length(Vector3(form.Place()[axis])));
    }

    Mesh Build() && {
        switch (form.kind) {
            case Form::Kind::Ball: AddBall(); break;
            case Form::Kind::Lathe: AddLathe(); break;
            case Form::Kind::Prism: AddPrism(); break;
            default:
                // A curved chain is one tube. Any other gets a tube with round ends for each pair
                // of neighbouring points, and these ends fill the corners.
                if (form.isCurved) AddTube(form.points);
                for (size_t i = 0; !form.isCurved && i + 1 < form.points.size(); ++i) AddTube({&form.points[i], 2});
        }
        return std::move(mesh);
    }

private:
    int SidesFor(float radius) const {
        // The chords of n sides leave the circle by about r * (PI / n)² / 2, which is solved for n
        // here. A radius of 1 and a tolerance of 0.01 give 22.2, so 23 sides.
        return std::clamp(int(std::ceil(PI * std::sqrt(radius * scale / (2 * fineness.tolerance)))), 3, 64);
    }

    uint32_t AddVertex(const Vector3& place, const Vector3& normal) {
        // The normal may have any length but 0.
        return mesh.Add({Vector3(form.Place() * Vector4(place, 1)), glm::normalize(normals * normal)});
    }

    // The triangle is turned to face where its normals point.
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
        const Vertex &first = mesh.vertices[a], &second = mesh.vertices[b], &third = mesh.vertices[c];
        Vector3 face = glm::cross(second.position - first.position, third.position - first.position);
        // This length is twice the area. Where a row shrinks to a point, as at the pole of a ball,
        // one triangle of each pair has next to no area and is left out.
        if (glm::length(face) < fineness.tolerance * fineness.tolerance * 1e-3f) return;
        // Thanks to this, callers needn't mind the order of the corners, nor a place that mirrors
        // the form.
        if (glm::dot(face, first.normal + second.normal + third.normal) < 0) std::swap(b, c);
        AddInPieces({a, b, c});
    }

    // Long edges are halved. Both triangles at an edge come to the same points, so no gap opens.
    void AddInPieces(std::array<uint32_t, 3> corners) {
        auto length = [&](size_t i) {
            return glm::distance(mesh.vertices[corners[i]].position, mesh.vertices[corners[(i + 1) % 3]].position);
        };
        size_t longest = std::ranges::max({size_t(0), size_t(1), size_t(2)}, {}, length);
        // The halving goes on until the longest edge fits, so longestEdge has to be above 0.
        if (length(longest) <= fineness.longestEdge) return mesh.AddTriangle(corners[0], corners[1], corners[2]);
        uint32_t a = corners[longest], b = corners[(longest + 1) % 3], c = corners[(longest + 2) % 3];
        // The key has the smaller number first, so a neighbour that runs along the edge the other
        // way finds the same middle.
        auto [known, isNew] = middles.try_emplace(std::minmax(a, b));
        if (isNew) {
            const Vertex &from = mesh.vertices[a], &to = mesh.vertices[b];
            // The small addend keeps opposite normals from summing to 0, which can't be
            // normalised.
            known->second =
                mesh.Add({(from.position + to.position) / 2.f, glm::normalize(from.normal + to.normal + 1e-6f)});
        }
        uint32_t middle = known->second;
        AddInPieces({a, middle, c});
        AddInPieces({middle, b, c});
    }

    // `addVertex` is called for each row and column in turn.
    void AddGrid(size_t rows, size_t columns, const std::function<void(size_t, size_t)>& addVertex) {
        // Counting from here lets one mesh hold several grids, as a chain with corners needs.
        auto first = uint32_t(mesh.vertices.size()), width = uint32_t(columns);
        for (size_t i = 0; i < rows * columns; ++i) addVertex(i / columns, i % columns);
        for (uint32_t i = 0; i < (rows - 1) * columns; ++i) {
            // The last column has no neighbour to its right: 4 rows of 9 columns give 24 squares.
            if (i % width == width - 1) continue;
            AddTriangle(first + i, first + i + 1, first + i + width);
            AddTriangle(first + i + 1, first + i + width + 1, first + i + width);
        }
    }

    static Vector2 Around(size_t step, int steps) {
        // The remainder makes the last step the very same point as the first, so rounding opens no
        // slit.
        float angle = 2 * PI * float(step % size_t(steps)) / float(steps);
        return {std::sin(angle), std::cos(angle)};
    }

    void Revolve(std::span<const ContourPoint> profile, float radius) {
        std::vector<ContourPoint> around;
        if (form.sides > 0) {
            // A flat side faces the front, and the radius reaches its middle.
            std::vector<Vector2> corners;
            // Around runs clockwise, so counting down gives the counterclockwise order that
            // ContourOf expects.
            for (int i = form.sides; i > 0; --i)
                corners.push_back(Around(size_t(2 * i + 1), 2 * form.sides) / std::cos(PI / float(form.sides)));
            // The corners belong to a radius of 1, so the bevel is brought to that measure.
            // Without the last argument, the bends of 36 degrees that 10 sides have would pass for
            // gentle.
            around = ContourOf(corners, fineness.bevel / (radius * scale), true);
        } else {
            int sides = std::max(SidesFor(radius), 4);
            for (size_t i = 0; i <= size_t(sides); ++i) around.push_back({Around(i, sides), Around(i, sides), i});
        }
        AddGrid(profile.size(), around.size(), [&](size_t row, size_t column) {
            Vector2 place = around[column].place * profile[row].place.x,
                    normal = around[column].normal * profile[row].normal.x;
            AddVertex({place.x, profile[row].place.y, place.y}, {normal.x, profile[row].normal.y, normal.y});
        });
    }

    void AddBall() {
        std::vector<ContourPoint> profile;
        int rings = std::max((SidesFor(1) + 1) / 2, 2);
        // Half a circle from top to bottom, where each place is its own normal because the radius
        // is 1. 23 sides give 12 rings and so 13 points.
        for (size_t i = 0; i <= size_t(rings); ++i) profile.push_back({Around(i, 2 * rings), Around(i, 2 * rings), i});
        Revolve(profile, 1);
    }

    void AddLathe() {
        std::vector<Vector2> outline = Thinned(form.outline);
        std::vector<ContourPoint> profile = ContourOf(outline, fineness.bevel / scale);
        for (ContourPoint& point : profile) {
            // Otherwise the middle of an end would keep a hole as wide as the bevel.
            if (Vector2 corner = outline[point.corner]; corner.x == 0) point.place = corner;   // no bevel at the axis
        }
        Revolve(profile, std::ranges::max(form.outline, {}, &Vector2::x).x);
    }

    // Leaves out points of a curve that make less difference than the tolerance.
    template <class Point>
    std::vector<Point> Thinned(const std::vector<Point>& points) const {
        std::vector<Point> kept{points.front()};
        for (size_t i = 1; i + 1 < points.size(); ++i) {
            // Measured from the last point that was kept, so small bends add up until one counts.
            // In a chain the radius is a coordinate too, which keeps a bulge in a straight tube.
            Point way = glm::normalize(points[i + 1] - kept.back()), off = points[i] - kept.back();
            if (glm::length(off - way * glm::dot(off, way)) * scale > fineness.tolerance * 0.7f)
                kept.push_back(points[i]);
        }
        kept.push_back(points.back());
        // An outline of four or more points that would fall below four is returned whole, while a
        // chain may shrink to its two ends.
        return kept.size() >= std::min<size_t>(points.size(), 4) || Point::length() == 4 ? kept : points;
    }

    void AddPrism() {
        std::vector<Vector2> outline = Thinned(form.outline), inner;
        // Thickness is half the least side, so an unscaled prism whose least side is 1 gets a
        // bevel of 0.2 at most, and some wall is left between front and back.
        float bevel = std::min(fineness.bevel, form.Thickness() * 0.4f) / scale, half = form.depth / 2;
        std::vector<ContourPoint> contour = ContourOf(outline, bevel);
        for (size_t i = 0; i < outline.size(); ++i) {
            Vector2 in = glm::normalize(outline[i] - outline[(i + outline.size() - 1) % outline.size()]);
            Vector2 out = glm::normalize(outline[(i + 1) % outline.size()] - outline[i]);
            // Moves a corner inwards by the bevel from both of its edges: the lower right one of a
            // box goes by (-bevel, bevel). The floor of 0.4 keeps a sharp corner from going too
            // far.
            inner.push_back(outline[i] +
                            Vector2(-in.y - out.y, in.x + out.x) * bevel / std::max(1 + glm::dot(in, out), 0.4f));
        }
        // Rows 0 and 1 span the bevel at the back, 1 and 2 the wall, 2 and 3 the bevel at the
        // front.
        AddGrid(4, contour.size(), [&](size_t row, size_t column) {
            const ContourPoint& point = contour[column];
            float side = row < 2 ? -1 : 1;
            if (row == 0 || row == 3) AddVertex({inner[point.corner], side * half}, {0, 0, side});
            if (row == 1 || row == 2) AddVertex({point.place, side * (half - bevel)}, {point.normal, 0});
        });
        for (float side : {-1.f, 1.f}) {
            auto first = uint32_t(mesh.vertices.size());
            for (Vector2 point : inner) AddVertex({point, side * half}, {0, 0, side});
            // `inner` is numbered like the outline, so the triangles of the one fit the other.
            for (auto [a, b, c] : Fill(outline))
                AddTriangle(first + uint32_t(a), first + uint32_t(b), first + uint32_t(c));
        }
    }

    void AddTube(std::span<const Vector4> all) {
        std::vector<Vector4> points = Thinned(std::vector(all.begin(), all.end()));
        struct Ring {
            Vector3 middle, along;
            float radius, lean;   // `lean` is how far the normals lean towards `along`, in radians
        };
        std::vector<Ring> rings;
        for (size_t i = 0; i < points.size(); ++i) {
            // The way between both neighbours lets a ring stand evenly in a bend. At an end, the
            // point itself stands in for the missing neighbour.
            Vector4 way = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
            float length = glm::length(Vector3(way));
            rings.push_back({points[i], length > 0 ? Vector3(way) / length : Vector3(0, 1, 0), points[i].w,
                             std::atan2(-way.w, length)});
        }
        for (float end : {-1.f, 1.f}) {
            // A copy, as inserting the rings of the cap moves the others.
            Ring last = end < 0 ? rings.front() : rings.back();
            for (int step = 1, steps = SidesFor(last.radius) / 4; step <= std::max(steps, 1); ++step) {
                // The cap is a quarter of a circle, which closes at 90 degrees where the radius is
                // about 0. Inserting at the front puts the tip of the first cap before its wider
                // rings.
                float lean = end * PI / 2 * float(step) / float(std::max(steps, 1));
                Ring cap{last.middle + last.along * last.radius * std::sin(lean), last.along,
                         last.radius * std::cos(lean), lean};
                rings.insert(end < 0 ? rings.begin() : rings.end(), cap);
            }
        }
        // The widest radius sets the count for the whole tube, because a grid has as many columns
        // in each row.
        int sides = SidesFor(std::ranges::max(points, {}, &Vector4::w).w);
        // Each ring turns from the one before only as far as the tube does, so it never twists.
        Vector3 side = std::abs(rings[0].along.x) < 0.9f ? Vector3(1, 0, 0) : Vector3(0, 1, 0);
        AddGrid(rings.size(), size_t(sides) + 1, [&](size_t row, size_t column) {
            const Ring& ring = rings[row];
            // Takes the part that points along the tube out of the previous ring's side. This
            // relies on AddGrid going row by row with column 0 first.
            if (column == 0) side = glm::normalize(side - ring.along * glm::dot(side, ring.along) + 1e-7f);
            Vector2 around = Around(column, sides);
            Vector3 out = side * around.x + glm::cross(side, ring.along) * around.y;
            AddVertex(ring.middle + out * ring.radius, out * std::cos(ring.lean) + ring.along * std::sin(ring.lean));
        });
    }

    // Held by reference, so the form has to outlive the builder.
    const Form& form;
    Fineness fineness;
    glm::mat3 normals;
    float scale = 0;   // the largest from the form's units to the figure's
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> middles;
    Mesh mesh;
};

}   // namespace

// The vertices are already in the figure's coordinates, so a later SetPlace on the form doesn't
// reach the mesh.
Mesh MeshOfHardForm(const Form& form, const Fineness& fineness) { return Builder(form, fineness).Build(); }

}   // namespace figures
