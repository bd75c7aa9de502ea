#include "tree/gardens/building/Terrain.h"

#include "engine/base/Random.h"
#include "engine/render/Mesh.h"

using namespace engine;

namespace game {

namespace {

constexpr uint32_t RINGS = 45, SPOKES = 128;

// The layers below the rim, from the turf down to the tip.
struct Stratum {
    float width, depth;   // in parts of the ground's radius
    float light;
};
constexpr Stratum STRATA[] = {{1.012f, 0.012f, 1.3f}, {1, 0.035f, 1.2f},     {0.985f, 0.04f, 0.85f},
                              {0.98f, 0.085f, 0.95f}, {0.95f, 0.09f, 1.15f}, {0.93f, 0.14f, 1},
                              {0.86f, 0.15f, 0.7f},   {0.7f, 0.26f, 0.6f},   {0, 0.42f, 0.4f}};

float Noise(Vector2 place) { return PerlinNoise(place.x + 100, place.y + 100) - 0.5f; }

Vector2 Spoke(uint32_t index) {
    float angle = glm::radians(360.f) * float(index) / SPOKES;
    return {std::cos(angle), std::sin(angle)};
}

// How far out in a feature a place lies: 0 in the middle and 1 at the edge, which is wavy. Wide features have no more
// waves than others.
float WayOut(const Terrain::Feature& feature, Vector2 place) {
    float waves = std::min(0.45f, 3.2f / feature.radius);
    return glm::distance(place, feature.place) / feature.radius * (1 + 0.3f * Noise(place * waves));
}

}   // namespace

float Terrain::HeightAt(Vector2 place) const {
    float height = 0.2f * Noise(place * 0.35f);
    for (const Feature& feature : features) {
        if (feature.height != 0) height += feature.height * (1 - glm::smoothstep(0.2f, 1.f, WayOut(feature, place)));
    }
    return height;
}

Color Terrain::ColorAt(Vector2 place) const {
    Color color = top;
    for (const Feature& feature : features)
        color = Mix(feature.color, color, glm::smoothstep(0.8f, 1.05f, WayOut(feature, place)));
    constexpr float SHADE = 0.7f;   // the ground faces both sun and sky, and mustn't be brighter than the things on it
    return color.Times(SHADE * (1 + 0.3f * Noise(place * 0.8f)));
}

void Terrain::AddRing(Mesh& mesh, uint32_t ring) const {
    for (uint32_t spoke = 0; spoke < SPOKES; ++spoke) {
        Vector2 place = Spoke(spoke) * (radius * (float(ring) + 0.001f) / (RINGS - 1));
        mesh.Add({.position = PointAt(place), .color = ColorAt(place).Packed()});
    }
}

void Terrain::AddStrata(Mesh& mesh) const {
    for (const Stratum& stratum : STRATA) {
        for (uint32_t spoke = 0; spoke < SPOKES; ++spoke) {
            Vector2 rim = Spoke(spoke) * radius;
            Vector2 place = rim * stratum.width * (1 + stratum.depth * 0.5f * Noise(rim * 0.6f + stratum.depth * 40));
            Color color = &stratum == STRATA ? ColorAt(rim) : side.Times(stratum.light);
            float level = &stratum == STRATA ? HeightAt(rim) : std::min(HeightAt(rim), 0.f);
            mesh.Add({.position = {place.x, level - stratum.depth * radius, place.y}, .color = color.Packed()});
        }
    }
}

void Terrain::AddPart(Mesh& mesh, int part) const {
    constexpr uint32_t RINGS_OF_A_PART = RINGS / (PARTS - 2);
    if (part < PARTS - 2) {
        for (uint32_t ring = 0; ring < RINGS_OF_A_PART; ++ring) AddRing(mesh, uint32_t(part) * RINGS_OF_A_PART + ring);
        return;
    }
    if (part == PARTS - 2) return AddStrata(mesh);
    for (uint32_t first = 0; first + SPOKES < mesh.vertices.size(); first += SPOKES) {
        for (uint32_t spoke = 0; spoke < SPOKES; ++spoke) {
            uint32_t here = first + spoke, next = first + (spoke + 1) % SPOKES;
            mesh.AddQuad(here, next, next + SPOKES, here + SPOKES);
        }
    }
    mesh.SmoothNormals();
    mesh.MarkChanged();
}

}   // namespace game
