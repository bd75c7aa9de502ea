/*
 * Builds a night landscape for the gallery: a garden with plants, creatures and towers, a ringed
 * planet with a moon, and the lights and particles around them. BuildWorld adds the camera and
 * then calls the three builders, which put everything below the page object. HeightAt is the
 * shared ground rule: the terrain mesh is made from it, and OnGround uses it to stand things on
 * that mesh. Small components move the deer and the moon each frame, and another swaps the global
 * surroundings while it is enabled.
 */
#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Figures.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "scenes/gallery/Gallery.h"

using namespace engine;

namespace game {

namespace {

// A hill with a lake in front of it.
float HeightAt(Vector2 place) {
    // Distance from the centre in units of an ellipse with half axes 9 and 7: 0 in the middle, 1
    // on its edge.
    float away = glm::length(place / Vector2(9, 7));
    float hills = 2.2f * PerlinNoise(place.x * 0.16f + 3, place.y * 0.2f + 8) +
                  0.35f * PerlinNoise(place.x * 0.6f, place.y * 0.6f);
    // The first smoothstep has its edges reversed, so the hills count fully up to a distance of
    // 0.25 and fade to nothing at 1. The second one pulls the ground down outside. From 1.15 on,
    // the height is 0 - 0.75 - 2.5 = -3.25, well below the water at -0.5, which hides the rim of
    // the terrain.
    return hills * glm::smoothstep(1.f, 0.25f, away) - 0.75f - 2.5f * glm::smoothstep(0.75f, 1.15f, away);
}

// Adds a child that draws the mesh, turned by the given degrees about the vertical axis. The
// renderer shares ownership of the mesh, so callers need not keep it.
SceneObject& AddMesh(SceneObject& parent, std::string name, const Vector3& place, std::shared_ptr<const Mesh> mesh,
                     float turn = 0, std::vector<std::shared_ptr<Material>> materials = {Material::Find("painted")}) {
    SceneObject& object = parent.AddChild(std::move(name));
    object.SetPosition(place);
    object.SetRotation(glm::angleAxis(glm::radians(turn), Vector3(0, 1, 0)));
    object.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = std::move(mesh);
        renderer.materials = std::move(materials);
    });
    return object;
}

// The second coordinate of a ground place is z in the world; y comes from the height.
Vector3 OnGround(float x, float z) { return {x, HeightAt({x, z}), z}; }

// Walks in a circle, with its feet on the ground.
struct Stroll : Component {
    Vector2 middle{0, 0};
    float radius = 1, secondsAround = 40, steps = 1.1f;

    // Needs a MeshRenderer on the same object, which AddMesh provides.
    void OnEnable() override { Get<MeshRenderer>()->overrides.Set("_Pace", steps); }
    void OnFrame() override {
        // Derived from the clock and not summed up, so the place never drifts. With 40 seconds for
        // a round, 10 seconds give a quarter turn.
        float turn = float(clocks().Time()) / secondsAround * 2 * std::numbers::pi_v<float>;
        Vector2 place = middle + Vector2(std::cos(turn), std::sin(turn)) * radius;
        object().SetPosition(OnGround(place.x, place.y));
        // The walk heads along (-sin, cos) in x and z. Turning by the negative angle points the
        // object's own z axis that way; the positive angle would match only where the sine is 0.
        object().SetRotation(glm::angleAxis(-turn, Vector3(0, 1, 0)));
    }
};

void BuildGarden(SceneObject& page) {
    auto ground = MakeTerrain({24, 20}, 110, HeightAt);
    ground->Paint([](const Vertex& vertex) {
        // A level spot has a normal with y = 1 and so a steepness of 0.
        float steep = 1 - vertex.normal.y, height = vertex.position.y;
        Color grass =
            Mix(Color::Hex(0x35685a), Color::Hex(0x7b9460), PerlinNoise(vertex.position.x, vertex.position.z));
        Color color = Mix(grass, Color::Hex(0x6d6a5e), glm::smoothstep(0.12f, 0.3f, steep));
        // Sand comes last and so covers grass and rock alike: it is pure up to -0.42, just above
        // the water, and gone from -0.2 on.
        return Mix(Color::Hex(0xc2ab7c), color, glm::smoothstep(-0.42f, -0.2f, height));
    });
    AddMesh(page, "ground", {0, 0, 0}, ground);
    AddMesh(page, "water", {0, -0.5f, 0}, MakeRing(0, 40), 0, {Material::Find("water")});

    // A generator of its own with a fixed seed repeats the same draws at every build and leaves
    // the shared one alone. An extra draw in the loop changes all plants after it.
    Random random(5);
    for (int i = 0; i < 60; ++i) {
        Vector3 place = OnGround(float(random.Range(-7.0, 7.0)), float(random.Range(-3.0, 6.0)));
        // Skips the lake and its shore, so there may be fewer than 60 plants. A skipped place
        // draws neither height nor turn.
        if (place.y < -0.25f) continue;
        PlantForm form{.height = float(random.Range(0.5, 1.1)), .crown = 0.34f, .seed = uint32_t(i + 1)};
        if (i % 3 == 0) form.leaves = Color::Hex(0x3e8a72);
        // Comes after the test for 3 and wins where both hold, as for 0, 21 and 42.
        if (i % 7 == 0) form.leaves = Color::Hex(0xd69a5a);
        AddMesh(page, "plant", place, MakePlant(form), float(random.Range(0, 360)), {Material::Find("plant")});
    }
    auto addCreature = [&](const char* name, float x, float z, float turn, const CreatureForm& form) -> SceneObject& {
        return AddMesh(page, name, OnGround(x, z), MakeCreature(form), turn, {Material::Find("figure")});
    };
    addCreature("long neck", -1.6f, -3.1f, 75,
                {.length = 1,
                 .girth = 0.5f,
                 .legs = 0.5f,
                 .neck = 0.9f,
                 .neckRise = 0.9f,
                 .head = 0.2f,
                 .tail = 1.1f,
                 .skin = Color::Hex(0x7f9a86)});
    SceneObject& deer = addCreature("deer", 0, 0, 0,
                                    {.length = 0.5f,
                                     .girth = 0.24f,
                                     .legs = 0.42f,
                                     .neck = 0.24f,
                                     .neckRise = 0.9f,
                                     .head = 0.15f,
                                     .snout = 0.1f,
                                     .tail = 0.1f,
                                     .skin = Color::Hex(0xb98456)});
    // The stroll sets the place anew each frame, so the deer's starting place of (0, 0) does not
    // last.
    deer.Add<Stroll>([](Stroll& stroll) { stroll.middle = {1.6f, -2.4f}, stroll.radius = 1.3f; });
    addCreature("lizard", 2.4f, -4.0f, 210,
                {.length = 0.5f,
                 .girth = 0.16f,
                 .legs = 0.12f,
                 .neck = 0.05f,
                 .head = 0.15f,
                 .tail = 0.7f,
                 .skin = Color::Hex(0xc9a24a)});
    for (int i = 0; i < 5; ++i) {
        // i * 7 % 4 runs through 0, 3, 2, 1, 0, which mixes the sizes without chance: heights of
        // 1, 2.35, 1.9, 1.45 and 1, with 8, 17, 14, 11 and 8 floors. The second tower, the
        // tallest, is the one with a roof.
        BuildingForm form{.size = {0.5f, 1.0f + 0.45f * float(i * 7 % 4), 0.5f},
                          .floors = 8 + i * 7 % 4 * 3,
                          .steps = 1 + i % 3,
                          .roof = i == 1 ? 0.3f : 0,
                          .seed = uint32_t(i + 1)};
        // The remainder gives the column and the whole division the row: three towers in the first
        // row, two in the second.
        float x = 4.1f + 0.75f * float(i % 3), z = 0.4f + 0.9f * float(i / 3);
        // Sunk by 0.1 so that no gap shows under the base where the ground slopes.
        AddMesh(page, "tower", OnGround(x, z) - Vector3(0, 0.1f, 0), MakeBuilding(form), 12,
                {Material::Find("painted"), Material::Find("shining")});
    }
}

// Turns around its parent.
struct Orbit : Component {
    float radius = 1, degreesPerSecond = 40;
    void OnFrame() override {
        // Summed up frame by frame, so a change of speed alters the motion from then on without a
        // jump. At 40 degrees per second a round takes 9 seconds.
        angle += degreesPerSecond * float(clocks().DeltaTime());
        float turn = glm::radians(angle);
        object().SetPosition({std::cos(turn) * radius, 0, std::sin(turn) * radius});
    }
    float angle = 0;
};

void BuildPlanet(SceneObject& page) {
    auto ball = MakeSphere(1, 48);
    ball->Paint([](const Vertex& vertex) {
        // The height on the ball, times 7, makes the bands; the inner noise over x and z shifts it
        // a little, so that their edges waver.
        float bands =
            PerlinNoise(vertex.position.y * 7 + PerlinNoise(vertex.position.x * 2, vertex.position.z * 2) * 1.5f, 3);
        return Mix(Color::Hex(0x5a3f8c), Color::Hex(0xd9a0c8), bands);
    });
    SceneObject& planet = AddMesh(page, "planet", {-6.5f, 6.2f, 14}, ball, 0, {Material::Find("heavenly")});
    planet.SetRotation(glm::quat(glm::radians(Vector3(18, 0, -20))));
    planet.SetScale(1.5f);
    for (float radius : {1.5f, 1.62f, 1.85f}) {
        planet.AddChild("ring").Add<LineRenderer>([&](LineRenderer& ring) {
            std::vector<LinePoint> points;
            for (int i = 0; i < 96; ++i) {
                // 96 steps of 3.75 degrees make 360, so the last point lies at 356.25 and the loop
                // setting closes the gap. A change of the count needs a new step.
                float turn = glm::radians(float(i) * 3.75f);
                points.push_back(
                    {{std::cos(turn) * radius, 0, std::sin(turn) * radius}, 0.05f, Color::Hex(0xe6c8ff, 0.45f)});
            }
            ring.SetPoints(std::move(points));
            ring.SetLook({.isLoop = true});
        });
    }
    SceneObject& moon =
        AddMesh(planet, "moon", {0, 0, 0}, MakeRock(0.22f, Color::Hex(0xdfe6ee)), 0, {Material::Find("heavenly")});
    // Beyond the outermost ring at 1.85. The orbit also moves the moon away from the planet's
    // centre, where it is added.
    moon.Add<Orbit>().radius = 2.4f;
    moon.Add<TrailRenderer>([](TrailRenderer& trail) {
        // At 40 degrees per second, a lifetime of 4 seconds leaves a trail over 160 degrees of the
        // orbit.
        trail.lifetime = 4;
        trail.width = 0.08f;
        trail.color = {{0, Color::Hex(0xfff1c4, 0.8f)}, {1, Color::Hex(0xa463ff, 0)}};
    });
}

// The air of a summer night, while the page is open.
struct NightAir : Component {
    Surroundings before;
    void OnEnable() override {
        // The surroundings are shared by everything drawn, so they are saved before they are
        // overwritten and put back in OnDisable. A change that other code makes in between is lost
        // then.
        before = surroundings();
        surroundings() = {.skyLight = Color::Hex(0x4a6478),
                          .equatorLight = Color::Hex(0x33424f),
                          .groundLight = Color::Hex(0x1d2228),
                          .hasFog = true,
                          .fogColor = Color::Hex(0x0e2230),
                          .fogStart = 10,
                          .fogEnd = 42,
                          .sky = nullptr};
    }
    void OnDisable() override { surroundings() = before; }
};

void BuildLights(SceneObject& page) {
    page.Add<NightAir>();
    SceneObject& sun = page.AddChild("sun");
    sun.SetRotation(glm::quat(glm::radians(Vector3(38, 50, 0))));
    sun.Add<Light>([](Light& light) {
        light.color = Color::Hex(0xffcf9a);
        light.intensity = 0.62f;
        light.shadowReach = 12;
    });
    SceneObject& flies = page.AddChild("fireflies");
    flies.SetPosition({0, 0.6f, -1});
    flies.Add<ParticleSystem>([](ParticleSystem& system) {
        system.source = ParticleSystem::Source::Box;
        system.extent = {6, 0.8f, 3};
        system.rate = 14;
        system.lifetime = {3, 6};
        system.speed = {0, 0.1f};
        system.size = {0.06f, 0.14f};
        system.wander = 0.4f;
        system.startColor = {{0, Color::Hex(0xf9dc6a)}, {1, Color::Hex(0xc0ff90)}};
        // Fades each fly in over the first 30 percent of its life and out over the last 30, so
        // that none appears or vanishes at once.
        system.color = {{0, WHITE.WithAlpha(0)}, {0.3f, WHITE}, {0.7f, WHITE}, {1, WHITE.WithAlpha(0)}};
        system.light = 1.5f;
        // Comes after the settings, because it runs the system ahead with them: at a rate of 14,
        // five seconds bring about 70 flies, and the air is not empty at first sight.
        system.Advance(5);
    });
    SceneObject& fire = page.AddChild("fire");
    fire.SetPosition(OnGround(0.1f, -4.3f));
    fire.Add<ParticleSystem>([](ParticleSystem& system) {
        system.source = ParticleSystem::Source::Cone;
        system.extent = {0.08f, 12, 0};
        system.rate = 34;
        system.lifetime = {0.5f, 1.1f};
        system.speed = {0.4f, 0.9f};
        system.size = {0.12f, 0.26f};
        system.color = {
            {0, Color::Hex(0xffd27a, 0.8f)}, {0.4f, Color::Hex(0xff8a34, 0.6f)}, {1, Color::Hex(0xbe3246, 0)}};
        system.sizes = {{0, 1, 0, -0.8f}, {1, 0.1f, -0.8f, 0}};
        system.light = 0.8f;
    });
}

}   // namespace

void Gallery::BuildWorld(SceneObject& page) {
    SceneObject& eye = page.AddChild("camera");
    eye.Add<StepBack>([](StepBack& view) { view.place = {0, 2.1f, -9.5f}, view.most = 1.8f, view.rise = 0.14f; });
    eye.SetRotation(glm::angleAxis(glm::radians(8.f), Vector3(1, 0, 0)));
    eye.Add<Camera>([](Camera& camera) {
        camera.background = Camera::Background::Sky;
        camera.fieldOfView = 45;
        camera.effects.bloom.strength = 0.6f;
        camera.effects.vignette.strength = 0.35f;
    });
    BuildGarden(page);
    BuildPlanet(page);
    BuildLights(page);
}

}   // namespace game
