#include "tree/views/TreeSky.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "events/rules/EventRun.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

namespace {

// Where an age lies in the tree, and how its night, its glass and its light look.
struct SkyOfAge {
    const char* night;   // the name of a material
    Vector2 place;
    Color glass, light;
};
const SkyOfAge SKIES[] = {
    {"night", {15, 5}, Color::Hex(0x1d3344), Color::Hex(0x5fd0c4)},                // the first soup
    {"night", {70, 32}, Color::Hex(0x1a3450), Color::Hex(0x62aef0)},               // seas
    {"night of forests", {95, 10}, Color::Hex(0x203c34), Color::Hex(0x74d68a)},    // land
    {"night of forests", {122, 50}, Color::Hex(0x263c30), Color::Hex(0xbcd66c)},   // mammals
    {"night of fire", {166, 55}, Color::Hex(0x43301f), Color::Hex(0xffb85c)},      // ancient civilisations
    {"night of fire", {225, 80}, Color::Hex(0x3c3034), Color::Hex(0xf58f86)},      // modern civilisations
    {"night of space", {290, 95}, Color::Hex(0x30285a), Color::Hex(0xb394ff)},     // the future
};

// How much each age counts at a place. The shares add up to 1.
std::array<float, std::size(SKIES)> SharesAt(Vector2 place) {
    // The dinosaurs live in the forests, and all of the Beyond lies in space.
    if (GameScene::IsDinosaurSim()) place = SKIES[2].place;
    if (GameScene::IsBeyond()) place = SKIES[6].place;
    std::array<float, std::size(SKIES)> shares;
    float sum = 0;
    for (size_t i = 0; i < shares.size(); ++i) {
        Vector2 way = place - SKIES[i].place;
        float nearness = 1 / (100 + glm::dot(way, way));
        sum += shares[i] = nearness * nearness;
    }
    for (float& share : shares) share /= sum;
    return shares;
}

Color BlendAt(Vector2 place, Color SkyOfAge::* which) {
    auto shares = SharesAt(place);
    Color sum{0, 0, 0, 1};
    for (size_t i = 0; i < shares.size(); ++i) {
        const Color& age = SKIES[i].*which;
        sum = {sum.r + age.r * shares[i], sum.g + age.g * shares[i], sum.b + age.b * shares[i], 1};
    }
    return sum;
}

}   // namespace

// An event has its own colours all over its tree.
Color GlassAt(Vector2 place) {
    return EventRun::Playing() ? EventRun::Playing()->glass : BlendAt(place, &SkyOfAge::glass);
}
Color LightAt(Vector2 place) {
    return EventRun::Playing() ? EventRun::Playing()->accent : BlendAt(place, &SkyOfAge::light);
}

void TreeSky::OnCreate() {
    sky = Material::Find("night")->Copy();
    SceneObject& home = object().AddChild("dust");
    dust = &home.Add<ParticleSystem>([](ParticleSystem& system) {
        system.order = -1;
        system.source = ParticleSystem::Source::Box;
        system.rate = 7;
        system.lifetime = {9, 16};
        system.speed = 0;
        system.wander = 0.35f;
        system.wanderScale = 6;
        system.softness = 0.88f;
        system.color = {{0, WHITE.WithAlpha(0)},
                        {0.3f, WHITE.WithAlpha(0.45f)},
                        {0.7f, WHITE.WithAlpha(0.45f)},
                        {1, WHITE.WithAlpha(0)}};
    });
}

void TreeSky::OnFrame() {
    if (!GameController::camHandler) return;
    Vector2 place = GameController::camHandler->GetRootPosition();
    constexpr float DEPTH = 45;
    dust->object().SetPosition({place, DEPTH});
    // The dust looks as dense and as large however far away the camera is.
    const CameraHandler& camera = *GameController::camHandler;
    float reach = std::tan(glm::radians(camera.Fov() / 2)) * (camera.CamDistance() + DEPTH);
    dust->extent = {reach * 2.4f, reach * 1.4f, 30};
    dust->size = {0.01f * reach, 0.075f * reach};
    surroundings().sky = sky;
    if (glm::distance(place, shownFor) < 0.5f) return;
    bool isFirst = shownFor.x == std::numeric_limits<float>::max();
    shownFor = place;
    auto shares = SharesAt(place);
    for (const char* property : {"_Deep", "_Low", "_High", "_Warm", "_Stars"}) {
        Vector4 value(0);
        for (size_t i = 0; i < shares.size(); ++i)
            value += Material::Find(SKIES[i].night)->properties.Vector(property) * shares[i];
        sky->properties.Set(property, value);
    }
    if (const LTEData* event = EventRun::Playing()) {
        const Color* color = event->night.data();
        for (const char* property : {"_Deep", "_Low", "_High", "_Warm"}) sky->properties.Set(property, *color++);
    }
    Vector4 light = sky->properties.Vector("_Low") * 2.2f + Vector4(0.25f, 0.25f, 0.22f, 0);
    dust->startColor = Color{light.r, light.g, light.b, 1};
    if (isFirst) dust->Advance(12);
}

}   // namespace game
