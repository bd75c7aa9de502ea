// The seven heads of the semblance and the particles that drift around them. The forms of the heads are figures; here
// they are cut into the shards that the player's taps put together.
#include "chamber/semblance/SemblanceHeads.h"

#include "chamber/rules/ChamberShape.h"
#include "chamber/semblance/SemblanceCore.h"
#include "chamber/semblance/SemblancePhaseMorph.h"
#include "chamber/semblance/SemblancePhaseParticles.h"
#include "chamber/semblance/SemblancePhaseTaps.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/CloseUp.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/scene/Template.h"

using namespace engine;

namespace game {

namespace {

struct Head {
    const char* figure;
    int shards;
};
// MakeHead picks an entry by HeadIndex, so the order here decides which phase gets which figure.
constexpr Head HEADS[] = {{"model/semblance/broken", 22}, {"model/semblance/space", 30},
                          {"model/semblance/mind", 38},   {"model/semblance/explorer", 44},
                          {"model/semblance/life", 50},   {"model/semblance/earth", 56},
                          {"model/semblance/final", 64}};
// Compares only the counts. A phase without a head fails to compile, but two swapped entries would
// pass unnoticed.
static_assert(std::size(HEADS) == RuzizudedPhaseModels::AuthoringPhases.size());

// A piece of the skin around one direction, and where it lies while the head is apart.
struct Shard {
    // The direction has length one. The flight is an offset away from the centre, and the turn is
    // made about a pivot within the shard, not about the head's centre.
    Vector3 direction, flight;
    Quaternion turn;
    std::unordered_map<uint32_t, uint32_t> vertices{};   // the shard's own vertices, by those of the whole
};

// Spreads the directions evenly over a sphere and then shakes each by up to 0.22 per axis, so that
// the pieces differ in size. The count is the seed: a head with 22 shards breaks in the same way
// each time.
std::vector<Shard> ThrowShards(int count) {
    Random dice{uint64_t(count)};
    // Braces fix the order of the three rolls as x, y, z. Parentheses would leave it open, and the
    // same seed could then give other shards.
    auto anyWay = [&] { return Vector3{dice.Range(-1.0, 1.0), dice.Range(-1.0, 1.0), dice.Range(-1.0, 1.0)}; };
    std::vector<Shard> shards;
    for (const Vector3& even : ChamberShape::FibonacciSphere(count, 1)) {
        Vector3 direction = glm::normalize(even + anyWay() * 0.22f), axis = anyWay();
        // Lengths are in the figure's own units. MakeHead scales the skin by 4.4, so a flight of
        // 0.35 to 1 becomes 1.54 to 4.4 there.
        shards.push_back({direction, direction * float(dice.Range(0.35, 1.0)), AboutAxis(axis, 40)});
    }
    return shards;
}

// Returns a mesh of the head in shards; its blend shape brings every shard home.
std::shared_ptr<const Mesh> CutIntoShards(const Mesh& whole, int count) {
    std::vector<Shard> shards = ThrowShards(count);
    auto cut = std::make_shared<Mesh>();
    // This reference is used throughout the loop, so no further blend shape may be added
    // meanwhile: the list could move and leave it dangling.
    BlendShape& home = cut->blendShapes.emplace_back(BlendShape{RuzizudedPhaseMorph::SHAPE, {}});
    for (size_t first = 0; first < whole.indices.size(); first += 3) {
        std::span corners = std::span(whole.indices).subspan(first, 3);
        // The sum of the corners is enough. Dividing by three would scale all the products below
        // alike and change no winner.
        Vector3 middle(0);
        for (uint32_t corner : corners) middle += whole.vertices[corner].position;
        // A triangle goes whole to the shard whose direction is closest to its own. For a sum of
        // (0, 0, 3), direction (0, 0, 1) scores 3 and (1, 0, 0) scores 0, so the first wins. The
        // result is dereferenced, so there must be at least one shard.
        Shard& shard =
            *std::ranges::max_element(shards, {}, [&](const Shard& each) { return glm::dot(each.direction, middle); });

        for (uint32_t corner : corners) {
            // A corner gets a new vertex only the first time its shard meets it. With 12 vertices
            // in the cut, a new corner is entered as 12, and Add below must append it at just that
            // place. Later triangles of the shard reuse 12, while a neighbouring shard makes its
            // own copy, which lets the two part along the edge.
            auto [own, isNew] = shard.vertices.try_emplace(corner, uint32_t(cut->vertices.size()));
            cut->indices.push_back(own->second);
            if (!isNew) continue;
            // Starts as a full copy, so that whatever else a vertex carries stays as it was in the
            // whole head.
            Vertex apart = whole.vertices[corner];
            const Vertex& together = whole.vertices[corner];
            // The pivot lies three quarters of a unit out along the direction, so the shard
            // tumbles in place. Turned about the head's centre, it would swing away sideways.
            Vector3 pivot = shard.direction * 0.75f;
            apart.position = pivot + shard.flight + shard.turn * (together.position - pivot);
            apart.normal = shard.turn * together.normal;
            // The moves are differences from the apart state, so the shape at full weight adds up
            // to the whole head again: a corner at 1.5 that belongs at 0.9 stores -0.6.
            home.moves.push_back({cut->Add(apart), together.position - apart.position, together.normal - apart.normal});
        }
    }
    cut->MarkChanged();
    return cut;
}

ParticleSystem& AddParticles(SceneObject& parent, std::string name, const ParticleStyle& style) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& system) {
        // This overwrites the whole style, so the settings below must follow it. The hue comes
        // from the style's startColor; the white ramp only fades each particle in over the first
        // 15% of its life and then out.
        static_cast<ParticleStyle&>(system) = style;
        system.color = {{0, WHITE.WithAlpha(0)}, {0.15f, WHITE}, {1, WHITE.WithAlpha(0)}};
        system.isInWorld = false;
        system.usesRealTime = true;
    });
}

SceneObject& MakeHead(SceneObject& parent, size_t index) {
    SceneObject& head = parent.AddChild("semblance");
    SceneObject& skin = AddFigure(head, HEADS[index].figure);
    skin.SetScale(HEAD_RADIUS);
    MeshRenderer& face = *skin.Get<MeshRenderer>();
    // Each head is cut once, when it is first made, and later copies share that mesh. It must
    // therefore stay unchanged after the cut.
    static std::array<std::shared_ptr<const Mesh>, std::size(HEADS)> meshes;
    if (!meshes[index]) meshes[index] = CutIntoShards(*FinestOf(face.mesh), HEADS[index].shards);
    face.mesh = meshes[index];
    face.materials = {Material::Find("semblance")};

    RuzizudedCore::AddTo(skin);
    head.Add<RuzizudedPhaseMorph>([&](RuzizudedPhaseMorph& morph) {
        morph.targetRenderer = face;
        morph.altRenderer = skin.AddChild("outline").Add<MeshRenderer>();
        // The outline shares the cut mesh and thus its blend shape, so that both renderers can be
        // morphed alike.
        morph.altRenderer->mesh = face.mesh;
        morph.altRenderer->materials = {Material::Find("semblance outline")};
    });
    if (index == 0) return head;   // the player's taps never put the first head together

    auto& clicker = head.Add<Singularity_Phase_Clicker>();
    clicker.col = head.AddChild("semblance head");
    // The radius of 8.8 leaves room for a head that is apart: shards start about 4.4 from the
    // centre and fly up to 4.4 further.
    clicker.col->Add<SphereCollider>().radius = HEAD_RADIUS * 2;
    clicker.tapParticles = AddParticles(head, "sparks",
                                        {.rate = 0,
                                         .source = ParticleStyle::Source::Shell,
                                         .extent = Vector3(HEAD_RADIUS),
                                         .speed = {5, 12},
                                         .lifetime = {0.4f, 0.9f},
                                         .size = {0.25f, 0.55f},
                                         .startColor = Color::Hex(0xfff1c4),
                                         .drag = 0.9f});
    // Taps are off at first, so a head that is only on show, as from AddHead, does not react to
    // them.
    clicker.TakeTaps(false);
    return head;
}

ParticleStyle StyleOf(RuzizudedParticleEffect effect) {
    using enum ParticleStyle::Source;
    constexpr Vector3 SKIN(HEAD_RADIUS);
    switch (effect) {
        case RuzizudedParticleEffect::HeadBroken:   // a slow dust of stars
            return {.rate = 22,
                    .source = Shell,
                    .extent = SKIN * 1.5f,
                    .speed = {0, 0.3f},
                    .lifetime = {3, 5},
                    .size = {0.15f, 0.4f},
                    .startColor = {{0, Color::Hex(0x9fd0ff)}, {1, WHITE}},
                    .wander = 0.4f};
        case RuzizudedParticleEffect::HeadRebuilt:   // thoughts that come in from all sides
            // Negative speed draws the particles inward. From a shell of radius 8.8, at 2 to 3
            // units a second for 1.5 to 2 seconds, they cover 3 to 6 units and fade before they
            // reach the centre.
            return {.rate = 30,
                    .source = Shell,
                    .extent = SKIN * 2.f,
                    .speed = {-3, -2},
                    .lifetime = {1.5f, 2},
                    .size = {0.15f, 0.3f},
                    .startColor = Color::Hex(0xde9aff),
                    .stretch = 1};
        case RuzizudedParticleEffect::ThreeHeads:   // orbits
            // There is no speed outward; `around` carries the particles along a circle of radius
            // 7.04, and `wander` loosens it.
            return {.rate = 26,
                    .source = Circle,
                    .extent = SKIN * 1.6f,
                    .speed = 0,
                    .lifetime = {3, 4},
                    .size = {0.2f, 0.45f},
                    .startColor = Color::Hex(0xffd58a),
                    .around = 45,
                    .wander = 0.3f};
        case RuzizudedParticleEffect::Exploded:   // spores
            return {.rate = 24,
                    .source = Shell,
                    .extent = SKIN,
                    .speed = {0.6f, 1.6f},
                    .lifetime = {3, 5},
                    .size = {0.2f, 0.5f},
                    .startColor = {{0, Color::Hex(0x9dffa8)}, {1, Color::Hex(0xffb0d0)}},
                    .force = {0, 0.25f, 0},
                    .wander = 0.6f};
        case RuzizudedParticleEffect::None: break;
    }
    return {};
}

// Filled during static initialization, so that the templates are registered before they are looked
// up. Only the functions are stored here; cutting a mesh waits until a head is really made. The
// lambdas copy phase and effect, since the loop variables are gone by then.
const std::vector<RegisterTemplate> templates = [] {
    using enum RuzizudedParticleEffect;
    std::vector<RegisterTemplate> all;
    for (SingularityPhase phase : RuzizudedPhaseModels::AuthoringPhases) {
        all.emplace_back(RuzizudedPhaseModels::ResourcePath(phase), [=](SceneObject& parent) -> SceneObject& {
            return MakeHead(parent, RuzizudedPhaseModels::HeadIndex(phase));
        });
    }
    for (RuzizudedParticleEffect effect : {HeadBroken, HeadRebuilt, ThreeHeads, Exploded}) {
        all.emplace_back(RuzizudedPhaseParticles::ResourcePath(effect), [=](SceneObject& parent) -> SceneObject& {
            return AddParticles(parent, "particles", StyleOf(effect)).object();
        });
    }
    return all;
}();

}   // namespace

SceneObject& AddHead(SceneObject& parent, SingularityPhase phase) {
    SceneObject& head = Template::Find(RuzizudedPhaseModels::Source(phase)).Make(parent);
    // Without a morph the head is still returned, just without its breathing.
    if (auto* morph = RuzizudedPhaseMorph::FindOrCreate(head, phase)) morph->PlayIdle(false);
    return head;
}

}   // namespace game
