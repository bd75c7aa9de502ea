#include "rewards/boxes/BreakingShell.h"

#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

using namespace engine;

namespace game {

namespace {

using Facet = std::array<Vector3, 3>;   // the corners lie on the unit sphere

constexpr float HOLLOW = 0.74f;   // radius of the hollow, as a part of the crust's
constexpr float VEIN_GLOSS = 0.8f;
constexpr int FACETED = 3;   // up to this fineness facets are flat; above it, only the crust gets finer
constexpr int CRYSTALS = 15;

// The middles of the crust's pieces, in the order in which they break: the upper front first, the back last.
constexpr std::array<Vector3, BreakingShell::OUTER_PIECES> MIDDLES = {{
    {0.1f, 0.3f, -0.95f},
    {-0.55f, 0.75f, -0.35f},
    {0.75f, 0.6f, -0.25f},
    {-0.8f, -0.2f, -0.55f},
    {0.6f, -0.5f, -0.6f},
    {0, 0.8f, 0.6f},
    {-0.15f, -1, 0.05f},
    {-0.7f, -0.05f, 0.7f},
    {0.7f, -0.2f, 0.7f},
}};

std::vector<Facet> Globe(int fineness) {
    std::vector<Facet> facets;
    for (float x : {-1.f, 1.f})
        for (float y : {-1.f, 1.f})
            for (float z : {-1.f, 1.f}) facets.push_back({X_AXIS * x, Y_AXIS * y, Z_AXIS * z});
    for (int step = 0; step <= fineness; ++step) {
        for (auto [a, b, c] : std::exchange(facets, {})) {
            Vector3 ab = DirectionOf(a + b), bc = DirectionOf(b + c), ca = DirectionOf(c + a);
            facets.insert(facets.end(), {{a, ab, ca}, {b, bc, ab}, {c, ca, bc}, {ab, bc, ca}});
        }
    }
    return facets;
}

Vector3 Middle(const Facet& facet) { return DirectionOf(facet[0] + facet[1] + facet[2]); }

Vector3 AnyDirection(Random& dice) {
    return DirectionOf(Vector3(dice.Range(-1., 1.), dice.Range(-1., 1.), dice.Range(-1., 1.)));
}

// Adds a flat facet that can be seen from the side to which `facing` points.
void AddFacet(Mesh& mesh, Facet corners, const Vector3& facing, const Color& color, float gloss = 0) {
    Vector3 normal = DirectionOf(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    if (glm::dot(normal, facing) < 0) std::swap(corners[1], corners[2]), normal = -normal;
    for (const Vector3& corner : corners)
        mesh.indices.push_back(mesh.Add(Vertex{
            .position = corner, .normal = normal, .color = color.Packed(), .finish = Color{0, 0, gloss, 0}.Packed()}));
}

// Adds a column of six sides that ends in a point.
void AddCrystal(Mesh& mesh, const Vector3& foot, const Vector3& way, float width, const Color& color) {
    Quaternion turn = TurnBetween(Z_AXIS, DirectionOf(way));
    auto side = [&](int i) { return turn * AboutAxis(Z_AXIS, 60.f * float(i)) * X_AXIS * width; };
    for (int i = 0; i < 6; ++i) {
        Vector3 low = foot + side(i) * 0.6f, nextLow = foot + side(i + 1) * 0.6f;
        Vector3 high = foot + way * 0.72f + side(i), nextHigh = foot + way * 0.72f + side(i + 1);
        Vector3 facing = side(i) + side(i + 1);
        Color shade = color.Times(i % 2 ? 0.62f : 0.9f);
        AddFacet(mesh, {low, nextLow, high}, facing, shade, 0.9f);
        AddFacet(mesh, {nextLow, nextHigh, high}, facing, shade, 0.9f);
        AddFacet(mesh, {high, nextHigh, foot + way}, facing + way, Mix(shade, WHITE, 0.45f), 0.9f);
        AddFacet(mesh, {low, nextLow, foot}, -way, shade);
    }
}

// Carves the pieces of one stone.
class Carver {
public:
    explicit Carver(const ShellLook& look) : look(look), dice(look.seed) {
        for (const Facet& facet : Globe(std::min(look.fineness, FACETED)))
            pieces[PieceOf(Middle(facet))].push_back(facet);
    }

    // The mesh has two parts: first the crust, then what shines.
    std::shared_ptr<Mesh> Piece(size_t index) {
        auto mesh = std::make_shared<Mesh>();
        for (const Facet& facet : pieces[index]) AddCrust(*mesh, facet);
        AddBrokenEdges(*mesh, pieces[index]);
        for (int i = 0; i < look.spikes / int(pieces.size()); ++i) {
            Vector3 at = Middle(dice.Pick(pieces[index]));
            AddCrystal(*mesh, Surface(at) * 0.92f, (at + AnyDirection(dice) * 0.4f) * float(dice.Range(0.22, 0.42)),
                       0.075f, look.vein);
        }
        mesh->EndPart();
        for (const Facet& facet : pieces[index]) AddLining(*mesh, facet);
        mesh->EndPart();
        mesh->MarkChanged();
        return mesh;
    }

private:
    float Noise(const Vector3& at, float scale) const {
        Vector3 place = at * scale + float(look.seed) * 7.3f + 20.f;
        return PerlinNoise(place.x, place.y, place.z) * 2 - 1;
    }

    Vector3 Surface(const Vector3& at) const {
        return at * look.size * (1 + look.lumps * (Noise(at, 1.3f) + 0.45f * Noise(at, 3.7f) + 0.2f * Noise(at, 9)));
    }

    // The piece of the crust at this place. Noise keeps the cracks between pieces from being straight.
    size_t PieceOf(const Vector3& at) const {
        Vector3 bent = at + 0.22f * Vector3(Noise(at, 2.4f), Noise(at + 5.f, 2.4f), Noise(at - 5.f, 2.4f));
        return size_t(
            std::ranges::min_element(MIDDLES, {}, [&](const Vector3& middle) { return glm::distance(middle, bent); }) -
            MIDDLES.begin());
    }

    float DistanceToVein(const Vector3& at) const { return std::abs(Noise(at + 11.f, 1.5f)); }

    void AddCrust(Mesh& mesh, const Facet& facet) {
        if (steps > 1) return AddSmoothCrust(mesh, facet);
        Vector3 at = Middle(facet);
        bool isVein = DistanceToVein(at) < 0.055f;
        Color color =
            (isVein ? look.vein : look.rock).Times(0.88f + 0.22f * Noise(at, 4) + 0.07f * float(dice.Value()));
        AddFacet(mesh, {Surface(facet[0]), Surface(facet[1]), Surface(facet[2])}, at, color,
                 isVein ? VEIN_GLOSS : look.gloss);
    }

    // The facet becomes a grid that is fine enough for round lumps and thin veins.
    void AddSmoothCrust(Mesh& mesh, Facet facet) const {
        if (glm::dot(glm::cross(facet[1] - facet[0], facet[2] - facet[0]), facet[0]) < 0) std::swap(facet[1], facet[2]);
        for (uint32_t row = 0; row <= steps; ++row) {
            for (uint32_t column = 0; column <= row; ++column) {
                uint32_t corner = mesh.Add(SmoothVertex(DirectionOf(
                    facet[0] * float(steps - row) + facet[1] * float(row - column) + facet[2] * float(column))));
                if (row == steps) continue;
                uint32_t below = corner + row + 1;
                mesh.indices.insert(mesh.indices.end(), {corner, below, below + 1});
                if (column < row) mesh.indices.insert(mesh.indices.end(), {corner, below + 1, corner + 1});
            }
        }
    }

    Vertex SmoothVertex(const Vector3& at) const {
        constexpr float STEP = 0.02f;
        Vector3 side = DirectionOf(glm::cross(at, {0.3f, 0.9f, 0.2f})), place = Surface(at);
        Vector3 slope = Surface(DirectionOf(at + side * STEP)) - place,
                otherSlope = Surface(DirectionOf(at + glm::cross(at, side) * STEP)) - place;
        float vein = 1 - glm::smoothstep(0.045f, 0.07f, DistanceToVein(at));
        return {.position = place,
                .normal = DirectionOf(glm::cross(slope, otherSlope)),
                .color = Mix(look.rock, look.vein, vein).Times(0.9f + 0.25f * Noise(at, 4)).Packed(),
                .finish = Color{0, 0, std::lerp(look.gloss, VEIN_GLOSS, vein), 0}.Packed()};
    }

    // Where a piece has broken off, the layers of the stone can be seen.
    void AddBrokenEdges(Mesh& mesh, const std::vector<Facet>& facets) const {
        const std::array<Color, 4> layers = {look.rock.Times(0.7f), Mix(look.crystal, WHITE, 0.8f),
                                             look.crystal.Times(0.6f), Mix(look.crystal, WHITE, 0.4f)};
        auto depth = [&](size_t layer) { return std::lerp(1.f, HOLLOW, float(layer) / float(layers.size())); };
        // An edge that two facets share is not broken. The sum of its ends identifies an edge.
        auto edge = [](const Vector3& sum) { return std::tuple(sum.x, sum.y, sum.z); };
        std::map<std::tuple<float, float, float>, int> facetsAt;
        for (const Facet& facet : facets)
            for (size_t i = 0; i < 3; ++i) ++facetsAt[edge(facet[i] + facet[(i + 1) % 3])];
        for (const Facet& facet : facets) {
            for (size_t i = 0; i < 3; ++i) {
                Vector3 from = facet[i], to = facet[(i + 1) % 3];
                if (facetsAt[edge(from + to)] > 1) continue;
                Vector3 facing = (from + to) * 0.5f - facet[(i + 2) % 3];
                facing -= from * glm::dot(facing, from);
                auto pointAfter = [&](uint32_t step) {
                    return Surface(DirectionOf(from * float(steps - step) + to * float(step)));
                };
                for (uint32_t step = 0; step < steps; ++step) {
                    Vector3 a = pointAfter(step), b = pointAfter(step + 1);
                    for (size_t layer = 0; layer < layers.size(); ++layer) {
                        float upper = depth(layer), lower = depth(layer + 1);
                        AddFacet(mesh, {a * upper, b * upper, a * lower}, facing, layers[layer], 0.5f);
                        AddFacet(mesh, {b * upper, b * lower, a * lower}, facing, layers[layer], 0.5f);
                    }
                }
            }
        }
    }

    // Each facet has a small point that looks inwards.
    void AddLining(Mesh& mesh, const Facet& facet) {
        Vector3 at = Middle(facet);
        Vector3 tip = Surface(at) * (HOLLOW - float(dice.Range(0.02, 0.15)));
        for (size_t i = 0; i < 3; ++i)
            AddFacet(mesh, {Surface(facet[i]) * HOLLOW, Surface(facet[(i + 1) % 3]) * HOLLOW, tip}, -at,
                     look.crystal.Times(float(dice.Range(0.3, 0.9))), 0.9f);
    }

    const ShellLook& look;
    const uint32_t steps = 1u << uint32_t(std::max(look.fineness - FACETED, 0));   // along a facet's side, in the crust
    Random dice;
    std::array<std::vector<Facet>, BreakingShell::OUTER_PIECES> pieces;
};

// The object stands in the middle of its mesh, since a falling piece turns about that point.
SceneObject& AddPiece(SceneObject& parent, std::shared_ptr<Mesh> mesh,
                      std::vector<std::shared_ptr<Material>> materials) {
    Vector3 middle = mesh->Center();
    for (Vertex& vertex : mesh->vertices) vertex.position -= middle;
    mesh->MarkChanged();
    SceneObject& piece = parent.AddChild("piece");
    piece.SetPosition(middle);
    MeshRenderer& renderer = piece.Add<MeshRenderer>();
    renderer.mesh = mesh;
    renderer.materials = std::move(materials);
    piece
        .Add<MeshCollider>([&](MeshCollider& collider) {
            collider.mesh = mesh;
            collider.isConvex = true;
            collider.takesPointer = false;
            collider.bounciness = 0.25f;
        })
        .SetEnabled(false);
    return piece;
}

}   // namespace

BreakingShell& BreakingShell::Add(SceneObject& parent, const ShellLook& look) {
    SceneObject& object = parent.AddChild("shell");
    BreakingShell& shell = object.Add<BreakingShell>();
    shell.light = look.crystal;
    shell.lining = Material::Find("crystal")->Copy();

    Carver carver(look);
    for (size_t i = 0; i < OUTER_PIECES; ++i) {
        SceneObject& piece = AddPiece(object, carver.Piece(i), {Material::Find("stone"), shell.lining});
        shell.outer.push_back({&piece, piece.Position()});
    }
    for (int i = 0; i < CRYSTALS; ++i) {
        // The crystals point evenly to all sides, along a spiral from the top down.
        float height = 1 - 2 * (float(i) + 0.5f) / CRYSTALS;
        Vector3 way = AboutAxis(Y_AXIS, 137.5f * float(i)) * Vector3(std::sqrt(1 - height * height), height, 0);
        auto mesh = std::make_shared<Mesh>();
        AddCrystal(*mesh, way * 0.06f, way * (0.34f + 0.07f * float(i % 3)), 0.085f, Mix(look.crystal, WHITE, 0.2f));
        mesh->MarkChanged();
        SceneObject& piece = AddPiece(object, mesh, {shell.lining});
        shell.inner.push_back({&piece, piece.Position()});
    }
    object.SetLayer(parent.Layer(), true);
    return shell;
}

bool BreakingShell::IsReleased(size_t piece) const { return outer[piece].object->Parent() != &object(); }

Vector3 BreakingShell::MiddleOf(size_t piece) const { return outer[piece].object->WorldPosition(); }

std::optional<BreakingShell::Hit> BreakingShell::Meet(const Ray& ray) const {
    std::optional<Hit> nearest;
    float distance = std::numeric_limits<float>::max();
    for (size_t i = 0; i < outer.size(); ++i) {
        std::optional<RayHit> hit = IsReleased(i) ? std::nullopt : outer[i].object->Get<MeshCollider>()->Meet(ray);
        if (hit && hit->distance < distance) nearest = {i, hit->point}, distance = hit->distance;
    }
    return nearest;
}

void BreakingShell::Throw(const Piece& piece, float speed) {
    piece.object->SetParent(object().Parent());
    piece.object->Get<MeshCollider>()->SetEnabled(true);
    RigidBody& body = piece.object->GetOrAdd<RigidBody>();
    body.isKinematic = false, body.usesGravity = true;
    body.angularDamping = 1.5f;
    body.linearDamping = 0.2f;
    // The piece flies more to the side than towards the viewer, so that it doesn't block the sight.
    Vector3 away = object().WorldRotation() * DirectionOf(piece.outwards);
    away = DirectionOf(away * Vector3(1.6f, 0.6f, 0.7f) + AnyDirection(engine::random()) * 0.25f);
    body.AddForce((away + Y_AXIS * 0.5f) * speed, ForceMode::VelocityChange);
    body.AddTorque(AnyDirection(engine::random()) * speed * 2.f, ForceMode::VelocityChange);
}

void BreakingShell::Release(size_t piece, float speed) { Throw(outer[piece], speed); }

void BreakingShell::ReleaseAll(float speed) {
    for (const std::vector<Piece>* pieces : {&inner, &outer}) {
        for (const Piece& piece : *pieces)
            if (piece.object->Parent() == &object()) Throw(piece, speed);
    }
}

void BreakingShell::SetGlow(float glow) {
    lining->properties.Set("_EmissionColor", light.Times(0.32f * glow));
    for (size_t i = 0; i < outer.size(); ++i)
        if (!IsReleased(i)) outer[i].object->SetPosition(outer[i].outwards * (1 + 0.12f * glow));
}

}   // namespace game
