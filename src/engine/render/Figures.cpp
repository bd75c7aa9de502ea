#include "engine/render/Figures.h"

#include <glm/gtc/matrix_transform.hpp>
#include <numbers>

#include "engine/base/Random.h"

namespace engine {

static Matrix Place(const Vector3& position, const Vector3& scale = Vector3(1)) {
    return glm::scale(glm::translate(Matrix(1), position), scale);
}

// Tells the material "creature" how these vertices move: see content/shaders/surface.glsl.
static void SetMotion(Mesh& mesh, size_t first, const std::function<Vector2(const Vertex&)>& motion) {
    for (size_t i = first; i < mesh.vertices.size(); ++i) mesh.vertices[i].uv = motion(mesh.vertices[i]);
}

// A flat leaf or fin with both sides, from its root to its tip.
static void AddFin(Mesh& mesh, const Vector3& root, const Vector3& along, const Vector3& out, const Color& color) {
    for (float side : {1.f, -1.f}) {
        Vector3 normal = glm::normalize(glm::cross(along, out)) * side;
        uint32_t a = mesh.Add({root - along * 0.5f, normal, {}, color.Packed()});
        uint32_t b = mesh.Add({root + out - along * 0.55f, normal, {}, color.Times(0.8f).Packed()});
        uint32_t c = mesh.Add({root + along * 0.5f, normal, {}, color.Packed()});
        side > 0 ? mesh.AddTriangle(a, c, b) : mesh.AddTriangle(a, b, c);
    }
}

std::shared_ptr<Mesh> MakeCreature(const CreatureForm& form) {
    Random random(form.seed);
    auto creature = std::make_shared<Mesh>();
    float height = form.legs + form.girth * 0.5f, half = form.length * 0.5f;

    // One smooth skin from the tip of the tail to the snout.
    Vector3 shoulder{0, height, half};
    Vector3 up = glm::normalize(Vector3(0, form.neckRise, 1 - form.neckRise * 0.8f));
    Vector3 crown = shoulder + up * form.neck + Vector3(0, 0, form.head * 0.4f);
    struct Joint {
        Vector3 place;
        float radius;
    };
    const Joint spine[] = {
        {{0, height + form.tail * 0.12f, -half - form.tail}, form.girth * 0.02f},
        {{0, height + form.girth * 0.05f, -half - form.tail * 0.45f}, form.girth * 0.16f},
        {{0, height, -half}, form.girth * 0.36f},
        {{0, height + form.girth * 0.04f, -half * 0.2f}, form.girth * 0.52f},
        {{0, height, half * 0.5f}, form.girth * 0.47f},
        {shoulder + up * form.neck * 0.35f, std::min(form.girth * 0.3f, form.head * 0.9f)},
        {crown - Vector3(0, 0, form.head * 0.35f), form.head * 0.42f},
        {crown + Vector3(0, 0, form.head * 0.1f), form.head * 0.5f},
        {crown + Vector3(0, -form.head * 0.12f, form.head * 0.45f + form.snout * 0.6f), form.head * 0.3f},
        {crown + Vector3(0, -form.head * 0.16f, form.head * 0.55f + form.snout), form.head * 0.04f},
    };
    constexpr int JOINTS = std::size(spine), STEPS = 6;
    std::vector<Vector3> path;
    std::vector<float> radii;
    for (int i = 0; i + 1 < JOINTS; ++i) {
        const Joint &a = spine[std::max(i - 1, 0)], &b = spine[i], &c = spine[i + 1],
                    &d = spine[std::min(i + 2, JOINTS - 1)];
        for (int k = 0; k < STEPS + (i + 2 == JOINTS); ++k) {
            float t = float(k) / STEPS, t2 = t * t, t3 = t2 * t;
            auto smooth = [&](auto p, auto q, auto r, auto s) {
                return (q * 2.f + (r - p) * t + (p * 2.f - q * 5.f + r * 4.f - s) * t2 +
                        (q * 3.f - p - r * 3.f + s) * t3) *
                       0.5f;
            };
            path.push_back(smooth(a.place, b.place, c.place, d.place));
            radii.push_back(std::max(smooth(a.radius, b.radius, c.radius, d.radius), 0.002f));
        }
    }
    auto last = float(path.size() - 1);
    auto skin = MakeTube(path, [&](float t) { return radii[size_t(std::lround(t * last))]; }, 18);
    skin->Paint([&](const Vertex& vertex) {
        return Mix(form.skin, form.belly, std::clamp(0.5f - vertex.normal.y * 1.2f, 0.f, 1.f));
    });
    creature->Add(*skin, Matrix(1));
    SetMotion(*creature, 0, [](const Vertex& vertex) { return Vector2(-1, vertex.uv.y); });

    for (int pair = 0; form.legs > 0 && pair < form.legPairs; ++pair) {
        float share = form.legPairs > 1 ? float(pair) / float(form.legPairs - 1) : 0.5f;
        float z = std::lerp(-half * 0.8f, half * 0.75f, share), thick = form.girth * (form.legPairs > 2 ? 0.1f : 0.17f);
        for (float side : {-1.f, 1.f}) {
            float out = side * form.girth * 0.34f, stride = float(random.Range(-0.15, 0.15)) * form.legs;
            const Vector3 leg[] = {{out * 0.4f, height + form.girth * 0.2f, z},
                                   {out * 1.05f, height - form.girth * 0.15f, z},
                                   {out * 1.2f, form.legs * 0.45f, z + stride - form.legs * 0.1f},
                                   {out * 1.15f, thick * 0.4f, z + stride},
                                   {out * 1.15f, thick * 0.25f, z + stride + thick * 1.3f}};
            const float widths[] = {0.3f, 1.15f, 0.7f, 0.55f, 0.3f};
            auto width = [&](float t) { return thick * widths[std::lround(t * 4)]; };
            size_t first = creature->vertices.size();
            creature->Add(*MakeTube(leg, width, 10), Matrix(1), form.skin.Times(0.93f));
            float part = (side > 0) == (pair % 2 == 0) ? 0 : 0.5f;   // legs across from each other go together
            SetMotion(*creature, first, [&](const Vertex& vertex) {
                return Vector2(part, std::clamp(1 - vertex.position.y / std::max(height, 1e-3f), 0.f, 1.f));
            });
        }
    }
    size_t head = creature->vertices.size();
    if (form.fins > 0) {
        Color color = Mix(form.skin, form.belly, 0.35f);
        AddFin(*creature, {0, height + form.girth * 0.45f, 0}, {0, 0, form.fins}, {0, form.fins * 0.7f, 0}, color);
        AddFin(*creature, {0, height, -half - form.tail * 0.8f}, {0, 0, form.fins * 0.5f},
               {0, form.fins * 0.8f, -form.fins * 0.3f}, color);
        AddFin(*creature, {0, height, -half - form.tail * 0.8f}, {0, 0, form.fins * 0.5f},
               {0, -form.fins * 0.8f, -form.fins * 0.3f}, color);
        for (float side : {-1.f, 1.f}) {
            AddFin(*creature, {side * form.girth * 0.4f, height - form.girth * 0.15f, half * 0.4f},
                   {0, 0, form.fins * 0.5f}, {side * form.fins * 0.7f, -form.fins * 0.4f, -form.fins * 0.2f}, color);
        }
    }
    auto eye = MakeSphere(0.5f, 8);
    for (float side : {-1.f, 1.f}) {
        Vector3 place = crown + Vector3(side * form.head * 0.4f, form.head * 0.16f, form.head * 0.22f);
        creature->Add(*eye, Place(place, Vector3(form.head * 0.2f)), Color::Hex(0x10141a));
        creature->Add(*eye, Place(place + Vector3(side * 0.07f, 0.06f, 0.05f) * form.head, Vector3(form.head * 0.06f)),
                      WHITE);
    }
    float whole = form.length + form.tail + form.neck + form.head;
    SetMotion(*creature, head,
              [&](const Vertex& vertex) { return Vector2(-1, (vertex.position.z + half + form.tail) / whole); });
    creature->MarkChanged();
    return creature;
}

std::shared_ptr<Mesh> MakePlant(const PlantForm& form) {
    Random random(form.seed);
    auto plant = std::make_shared<Mesh>();
    auto sway = [&](float by) { return float(random.Range(-by, by)); };
    const Vector3 top{sway(0.1f) * form.height, form.height * 0.8f, sway(0.1f) * form.height};
    const Vector3 trunk[] = {{0, -form.trunk, 0},
                             {sway(0.04f) * form.height, form.height * 0.3f, sway(0.04f) * form.height},
                             top * 0.75f,
                             top};
    plant->Add(*MakeTube(trunk, [&](float t) { return form.trunk * (1 - t * 0.75f); }, 8), Matrix(1), form.bark);

    auto addLeaves = [&](const Vector3& place, float size) {
        if (form.crown > 0)
            plant->Add(*MakeRock(size, form.leaves.Times(float(random.Range(0.85, 1.15))), uint32_t(random.Next())),
                       Place(place));
    };
    addLeaves(top, form.crown);
    for (int i = 0; i < form.branches; ++i) {
        float share = float(i + 1) / float(form.branches + 1), around = float(i) * 2.4f + sway(0.4f);
        Vector3 start = glm::mix(trunk[1], top, share * 0.9f);
        float reach = form.height * std::lerp(0.38f, 0.16f, share);
        Vector3 end = start + Vector3(std::cos(around) * reach, reach * 0.6f, std::sin(around) * reach);
        const Vector3 branch[] = {start, glm::mix(start, end, 0.5f) - Vector3(0, reach * 0.08f, 0), end};
        plant->Add(
            *MakeTube(branch, [&](float t) { return form.trunk * 0.4f * (1 - t * 0.7f); }, 6), Matrix(1), form.bark);
        addLeaves(end, form.crown * std::lerp(0.85f, 0.6f, share));
    }
    plant->MarkChanged();
    return plant;
}

std::shared_ptr<Mesh> MakeBuilding(const BuildingForm& form) {
    Random random(form.seed);
    auto building = std::make_shared<Mesh>(), lights = std::make_shared<Mesh>();
    int steps = std::max(form.steps, 1), floors = std::max(form.floors, steps);
    float floorHeight = form.size.y / float(floors);
    Vector3 size(0);
    for (int step = 0, floor = 0; step < steps; ++step) {
        int end = floors * (step + 1) / steps;
        float bottom = float(floor) * floorHeight, height = float(end - floor) * floorHeight;
        float narrower = 1 - 0.28f * float(step) / float(std::max(steps - 1, 1));
        size = {form.size.x * narrower, height, form.size.z * narrower};
        building->Add(*MakeBox(size), Place({0, bottom + height * 0.5f, 0}),
                      form.walls.Times(1 - 0.06f * float(step % 2)));

        for (; floor < end; ++floor) {
            for (int side = 0; side < 4; ++side) {
                float width = side % 2 ? size.z : size.x, depth = (side % 2 ? size.x : size.z) * 0.5f + 0.002f;
                int count = std::max(int(width / floorHeight * 1.4f), 1);
                for (int i = 0; i < count; ++i) {
                    if (!random.Chance(form.lit)) continue;
                    Matrix turn =
                        glm::rotate(Matrix(1), float(side) * std::numbers::pi_v<float> * 0.5f, Vector3(0, 1, 0));
                    float x = (float(i) + 0.5f) / float(count) * width - width * 0.5f;
                    Matrix place = turn * Place({x, (float(floor) + 0.5f) * floorHeight, -depth});
                    lights->Add(*MakeQuad({width / float(count) * 0.55f, floorHeight * 0.5f}), place,
                                form.windows.Times(float(random.Range(0.55, 1.0))));
                }
            }
        }
    }
    if (form.roof > 0) {
        float out = std::max(size.x, size.z) * std::numbers::sqrt2_v<float> * 0.5f;
        Matrix turn = glm::rotate(Place({0, form.size.y, 0}), std::numbers::pi_v<float> * 0.25f, Vector3(0, 1, 0));
        building->Add(*MakeCylinder(out, 0.001f, form.roof, 4), turn, form.walls.Times(1.15f));
    }
    building->EndPart();
    building->Add(*lights, Matrix(1));
    building->EndPart();
    building->MarkChanged();
    return building;
}

std::shared_ptr<Mesh> MakeRock(float size, const Color& color, uint32_t seed) {
    auto rock = MakeSphere(size * 0.5f, 10);
    float shift = float(seed % 997) * 0.37f;
    rock->Bend([&](const Vector3& p) {
        Vector3 q = p / size * 3.f + shift;
        float bump = PerlinNoise(q.x + q.z * 0.5f, q.y) + PerlinNoise(q.z * 1.1f + 9, q.x - q.y * 0.7f);
        return p * (0.72f + 0.4f * bump);
    });
    rock->Paint([&](const Vertex& vertex) { return color.Times(0.82f + 0.22f * vertex.normal.y); });
    rock->MarkChanged();
    return rock;
}

}   // namespace engine
