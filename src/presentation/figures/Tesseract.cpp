#include "presentation/figures/Tesseract.h"

#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"

using namespace engine;

namespace game {

using namespace UtilsGeom4D;

namespace {

constexpr Angles AT_REST = {0, 0, 60, 0, 0, 0}, RUNNING = {32, 0, 0, 43, 0, 0};
constexpr float REST_SCALE = 0.27f, RUNNING_SCALE = 0.22f, RUNNING_SPEED = -240;
constexpr Duration CHANGE = 3_s;

}   // namespace

// Each face has four corners of its own, so that it is flat.
void Tesseract::OnCreate() {
    faces = std::make_shared<Mesh>();
    faces->vertices.resize(4 * FACES);
    for (uint32_t first = 0; first < faces->vertices.size(); first += 4)
        faces->AddQuad(first, first + 1, first + 2, first + 3);
    object().AddChild("faces").Add<MeshRenderer>([this](MeshRenderer& glass) {
        glass.mesh = faces;
        glass.materials = {Material::Find("tesseract")};
        glass.order = order;
    });
    SyncState();
}

void Tesseract::Reset() {
    changing.Cancel();
    rotation = AT_REST;
    speed = {};
    object().SetScale(REST_SCALE);
}

void Tesseract::StartSimRotation() {
    speed = {};
    changing = Drive(*this, CHANGE, [this, scale = object().Scale().x](float t) {
                   for (size_t plane = 0; plane < ZW; ++plane)
                       rotation[plane] = std::lerp(AT_REST[plane], RUNNING[plane], t);
                   speed[ZW] = RUNNING_SPEED * t;
                   object().SetScale(std::lerp(scale, RUNNING_SCALE, t));
               }).Ease(InOutQuad);
}

void Tesseract::StopSimRotation() {
    speed = {};
    Angles start = rotation;
    start[ZW] = std::fmod(start[ZW], 180.0f) + 360;
    changing = Drive(*this, CHANGE, [this, start](float t) {
                   for (size_t plane = 0; plane < PLANES; ++plane)
                       rotation[plane] = std::lerp(start[plane], AT_REST[plane], t);
               }).Ease(OutQuad);
}

void Tesseract::Bump() {
    constexpr float EXTRA_SPEED = 60;
    if (changing.IsDone()) tessBump = EXTRA_SPEED;
}

void Tesseract::OnFrame() {
    SyncState();
    float seconds = float(isInRealTime ? clocks().RealDeltaTime() : clocks().DeltaTime());
    tessBump *= std::exp(-seconds);
    for (size_t plane = 0; plane < PLANES; ++plane) {
        if (speed[plane] == 0) continue;
        rotation[plane] =
            std::fmod(rotation[plane] + (speed[plane] + std::copysign(tessBump, speed[plane])) * seconds, 360.0f);
    }
}

void Tesseract::SyncState() {
    constexpr std::array COLORS = {Color::Hex(0xde9aff), Color::Hex(0x67d7ff), Color::Hex(0xf7e394),
                                   Color::Hex(0xfff1c4)};
    static const Eye eye({0, 0, -3.4f, 0}, {0, 1, 0, 0}, {1, 0, 0, 0});
    // If seen straight from the front, edges would hide each other.
    static const Quaternion slant = Euler({20, 28, 0});
    Matrix turn = Rotation(rotation);
    for (size_t i = 0; i < CORNERS; ++i) {
        Vector4 point = turn * Corner(i);
        Vector3 seen =
            useOrthoProjection ? eye.ProjectParallel(point, radius) : eye.ProjectPerspective(point, viewingAngle);
        corners[i] = {slant * seen * 1.45f, 0.13f, COLORS[i % COLORS.size()]};
    }
    MarkChanged();
    if (!faces) return;
    auto vertex = faces->vertices.begin();
    for (const auto& face : Faces()) {
        const Vector3& first = corners[face[0]].position;
        Vector3 normal = DirectionOf(glm::cross(corners[face[1]].position - first, corners[face[2]].position - first));
        for (size_t corner : face)
            *vertex++ = {
                .position = corners[corner].position, .normal = normal, .color = corners[corner].color.Packed()};
    }
    faces->MarkChanged();
}

void Tesseract::Build(std::vector<Shape>& shapes) {
    if (!enableLineRenderers) return;
    for (auto [from, to] : Edges())
        AddLine(shapes, std::array{corners[from], corners[to]},
                {.glow = Color::Hex(0xa463ff, 0.25f), .glowWidth = 0.4f, .light = 1.2f});
}

}   // namespace game
