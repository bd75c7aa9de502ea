/*
 * Turns a line of a recipe into a form. A table gives each key its count of numbers, its role and
 * the function that makes the form; ReadForm finds the row, asks Words for the numbers with those
 * limits and calls the function. The makers index the numbers without checks and so lean on the
 * table. Outlines are built around the origin and carried to X Y Z by the place, while chains and
 * sheets hold X Y Z in their points. Curved works apart from this, on the points of a chain.
 */
#include "figures/FormLines.h"

#include <glm/gtc/matrix_transform.hpp>

namespace figures {

namespace {

using Numbers = std::vector<float>;
using enum Form::Kind;
using enum Form::Role;

constexpr size_t MANY = 1000;

PlainForm At(const Numbers& n, Form form) {
    return {std::move(form), glm::translate(Matrix(1), VectorIn(n)), VectorIn(n)};
}

// The mesh takes its outward normals and its ears from the counterclockwise order, and it
// normalises the edges, so no two neighbours may be the same.
Form Outlined(Form::Kind kind, std::vector<Vector2> outline, float depth = 0) {
    // All outlines run counterclockwise.
    float area = 0;
    // This sums up to twice the signed area, which is negative for a clockwise outline. A box 2
    // wide and 2 high gives 8.
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - a.y * b.x;
    }
    if (area < 0) std::ranges::reverse(outline);
    // A cylinder with an upper radius of 0 brings such a repeat, as its last two points fall
    // together.
    outline.erase(std::ranges::unique(outline).begin(), outline.end());
    // The edge from the last point back to the first is implied.
    if (outline.size() > 1 && outline.front() == outline.back()) outline.pop_back();
    Form form;
    form.kind = kind;
    form.outline = std::move(outline);
    form.depth = depth;
    return form;
}

std::vector<Vector2> PairsIn(const Numbers& n, size_t first) {
    std::vector<Vector2> pairs;
    for (size_t i = first; i + 1 < n.size(); i += 2) pairs.emplace_back(n[i], n[i + 1]);
    return pairs;
}

PlainForm MakeChain(const Numbers& n) {
    PlainForm chain{.anchor = VectorIn(n)};
    chain.form.kind = Chain;
    // Needs a count that is a multiple of 4, hence the least count of 8 and the step of 4 in the
    // table.
    for (size_t i = 0; i < n.size(); i += 4) chain.form.points.emplace_back(VectorIn(n, i), n[i + 3]);
    return chain;
}

PlainForm MakeCurve(const Numbers& n) {
    PlainForm chain = MakeChain(n);
    chain.form.isCurved = true;
    return chain;
}

PlainForm MakeBall(const Numbers& n) {
    PlainForm ball = At(n, {});
    // The scale stands to the right of the move in the product, so it acts on the ball first and
    // leaves its centre alone.
    ball.place = glm::scale(ball.place, n.size() == 4 ? Vector3(n[3]) : VectorIn(n, 3));
    return ball;
}

PlainForm MakeEye(const Numbers& n) {
    PlainForm eye = MakeBall(n);
    eye.form.isEye = eye.form.clings = true;
    return eye;
}

PlainForm MakeSheet(const Numbers& n) {
    PlainForm sheet{.anchor = VectorIn(n, 1)};
    sheet.form.kind = Sheet;
    // The first number is the whole thickness, and each point carries half of it as its radius.
    for (size_t i = 1; i < n.size(); i += 3) sheet.form.points.emplace_back(VectorIn(n, i), n[0] / 2);
    return sheet;
}

PlainForm MakeBox(const Numbers& n) {
    float half = n[3] / 2;
    // The box stands on its place: Y is its bottom, while X and Z are its middle.
    return At(n, Outlined(Prism, {{-half, 0}, {half, 0}, {half, n[4]}, {-half, n[4]}}, n[5]));
}

PlainForm MakeRoof(const Numbers& n) {
    return At(n, Outlined(Prism, {{-n[3] / 2, 0}, {n[3] / 2, 0}, {0, n[4]}}, n[5]));
}

PlainForm MakePlate(const Numbers& n) { return At(n, Outlined(Prism, PairsIn(n, 4), n[3])); }

PlainForm MakeCylinder(const Numbers& n) {
    return At(n, Outlined(Lathe, {{0, 0}, {n[3], 0}, {n.size() > 5 ? n[5] : n[3], n[4]}, {0, n[4]}}));
}

PlainForm MakeLathe(const Numbers& n) {
    std::vector<Vector2> outline = PairsIn(n, 3);
    // An outline that ends where it began is a ring; any other is filled up to its axis.
    if (outline.front() != outline.back()) {
        // A point that is already on the axis comes twice by this, and Outlined drops the second.
        outline.insert(outline.begin(), {0, outline.front().y});
        outline.emplace_back(0, outline.back().y);
    }
    return At(n, Outlined(Lathe, std::move(outline)));
}

std::vector<Vector2> Arc(Vector2 middle, Vector2 radii, float degrees, int steps) {
    std::vector<Vector2> arc;
    // Both ends are included, so there is one point more than there are steps.
    for (int i = 0; i <= steps; ++i) {
        float angle = glm::radians(degrees) * float(i) / float(steps);
        arc.push_back(middle + radii * Vector2(std::cos(angle), std::sin(angle)));
    }
    return arc;
}

PlainForm MakeDome(const Numbers& n) {
    // The last number is the height if there are five, and the radius again if there are four.
    std::vector<Vector2> outline = Arc({0, 0}, {n[3], n.back()}, 90, 8);
    // The cosine of 90 degrees isn't quite 0 in floats, but an edge counts as lying on the axis
    // only where x is exactly 0.
    outline.back().x = 0;
    outline.emplace_back(0, 0);
    return At(n, Outlined(Lathe, std::move(outline)));
}

// Eleven steps of 30 degrees end at 330, and the implied last edge closes the circle.
PlainForm MakeRing(const Numbers& n) { return At(n, Outlined(Lathe, Arc({n[3], 0}, Vector2(n[4]), 330, 11))); }

PlainForm MakeArch(const Numbers& n) {
    float radius = n[3] / 2;
    // A low arch is flattened instead of cut: 4 wide and 1 high gives radii of 2 and 1 on the
    // ground. One that is 2 wide and 3 high has its half circle at height 2 and gets two feet
    // below.
    std::vector<Vector2> outline = Arc({0, std::max(n[4] - radius, 0.f)}, {radius, std::min(radius, n[4])}, 180, 10);
    if (n[4] > radius) outline.insert(outline.end(), {{-radius, 0}, {radius, 0}});
    return At(n, Outlined(Prism, std::move(outline), n[5]));
}

struct Row {
    std::string_view key, numbers;
    size_t least, most, step;
    Form::Role role;
    PlainForm (*make)(const Numbers&);
};

// The least counts follow from the shapes: a plate has 4 numbers and then 3 corners of 2, which
// makes 10. Keys that share a function, as limb and horn do, differ in their role.
constexpr Row FORMS[] = {
    {"limb", "X Y Z RADIUS ...", 8, MANY, 4, Soft, MakeCurve},
    {"ball", "X Y Z RADIUS, or X Y Z RX RY RZ", 4, 6, 2, Soft, MakeBall},
    {"sheet", "THICKNESS X Y Z X Y Z X Y Z ...", 10, MANY, 3, Soft, MakeSheet},
    {"horn", "X Y Z RADIUS ...", 8, MANY, 4, Hard, MakeCurve},
    {"tube", "X Y Z RADIUS ...", 8, MANY, 4, Hard, MakeChain},
    {"bead", "X Y Z RADIUS, or X Y Z RX RY RZ", 4, 6, 2, Hard, MakeBall},
    {"eye", "X Y Z RADIUS", 4, 4, 1, Hard, MakeEye},
    {"box", "X Y Z WIDTH HEIGHT DEPTH", 6, 6, 1, Hard, MakeBox},
    {"roof", "X Y Z WIDTH HEIGHT DEPTH", 6, 6, 1, Hard, MakeRoof},
    {"arch", "X Y Z WIDTH HEIGHT DEPTH", 6, 6, 1, Hard, MakeArch},
    {"plate", "X Y Z DEPTH X Y X Y X Y ...", 10, MANY, 2, Hard, MakePlate},
    {"cylinder", "X Y Z RADIUS HEIGHT [UPPER-RADIUS]", 5, 6, 1, Hard, MakeCylinder},
    {"lathe", "X Y Z RADIUS HEIGHT RADIUS HEIGHT ...", 7, MANY, 2, Hard, MakeLathe},
    {"dome", "X Y Z RADIUS [HEIGHT]", 4, 5, 1, Hard, MakeDome},
    {"ring", "X Y Z RADIUS TUBE-RADIUS", 5, 5, 1, Hard, MakeRing},
};

}   // namespace

bool IsForm(std::string_view key) { return std::ranges::find(FORMS, key, &Row::key) != std::end(FORMS); }

PlainForm ReadForm(std::string_view key, Words& words) {
    // The key has to be one that IsForm knows, or the end of the table would be dereferenced.
    const Row& row = *std::ranges::find(FORMS, key, &Row::key);
    PlainForm plain = row.make(words.Numbers(row.least, row.most, row.numbers, row.step));
    plain.form.role = row.role;
    return plain;
}

std::vector<Vector4> Curved(const std::vector<Vector4>& points) {
    constexpr int STEPS = 4;
    if (points.size() < 3) return points;
    auto length = [&](size_t from, size_t to) {
        // The floor keeps the divisor in `slope` above 0 where points coincide. At either end of
        // the chain, where a point is its own neighbour, it adds next to nothing.
        return std::max(glm::distance(Vector3(points[from]), Vector3(points[to])), 1e-6f);
    };
    // The slope is measured for each unit of length, so that a short piece beside a long one doesn't overshoot.
    auto slope = [&](size_t i) {
        size_t before = i > 0 ? i - 1 : 0, after = std::min(i + 1, points.size() - 1);
        return (points[after] - points[before]) / (length(before, i) + length(i, after));
    };
    std::vector<Vector4> curve;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vector4 a = points[i], d = points[i + 1];
        // The inner control points of a cubic Bézier curve lie a third of the way along the
        // slopes. The radius is the fourth coordinate and is smoothed along with the place.
        Vector4 b = a + slope(i) * length(i, i + 1) / 3.f, c = d - slope(i + 1) * length(i, i + 1) / 3.f;
        for (int step = 0; step < STEPS; ++step) {
            float t = float(step) / STEPS, u = 1 - t;
            Vector4& point = curve.emplace_back(u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d);
            // The curve can swing below both radii. With 0.5 and 1 at the ends it is held at 0.4
            // or more.
            point.w = std::max(point.w, std::min(a.w, d.w) * 0.8f);
        }
    }
    // Each piece leaves out its own end, so the last point is added here: 3 points become 9.
    curve.push_back(points.back());
    return curve;
}

}   // namespace figures
