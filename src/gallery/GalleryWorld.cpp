/*
 * Builds the gallery's night scene: a garden on a hill by a lake, a ringed planet, and the light
 * and air around them. HeightAt alone decides the ground's shape: the terrain is made from it, and
 * whatever stands or walks on the ground asks it again. BuildWorld sets up the camera and then
 * calls three builders, which hang their objects on the page. Stroll and Orbit move things each
 * frame, and NightAir swaps the shared surroundings while it is enabled.
 */
#include <numbers>

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/Renderer.h"
#include "gallery/Gallery.h"

using namespace engine;

namespace game {

namespace {

// The height of the ground: a hill with a lake in front of it.
float HeightAt(Vector2 place) {
    // Distance is measured in an ellipse with half axes 9 and 7, so 1 is its rim. The first
    // smoothstep has its edges reversed: hills keep their full height up to 0.25 and are gone at
    // 1. The second sinks the ground by 2.5, so from 1.15 on it lies at -3.25, well under the
    // water at -0.5.
    float away = glm::length(place / Vector2(9, 7));
    float hills = 2.2f * PerlinNoise(place.x * 0.16f + 3, place.y * 0.2f + 8) +
                  0.35f * PerlinNoise(place.x * 0.6f, place.y * 0.6f);
    return hills * glm::smoothstep(1.f, 0.25f, away) - 0.75f - 2.5f * glm::smoothstep(0.75f, 1.15f, away);
}

SceneObject& AddMesh(SceneObject& parent, std::string name, const Vector3& place, std::shared_ptr<const Mesh> mesh,
                     const char* material = "painted") {
    SceneObject& object = parent.AddChild(std::move(name));
    object.SetPosition(place);
    object.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = std::move(mesh);
        renderer.materials = {Material::Find(material)};
    });
    return object;
}

Vector3 OnGround(float x, float z) { return {x, HeightAt({x, z}), z}; }

// The height comes from HeightAt, so callers give only x and z. The object from AddFigure has to
// carry a Figure.
SceneObject& Put(SceneObject& page, const char* path, float x, float z, float size, float turn = 0) {
    SceneObject& object = AddFigure(page, path);
    object.Get<Figure>()->FitInto(size);
    object.SetPosition(OnGround(x, z));
    object.SetRotation(Euler({0, turn, 0}));
    return object;
}

// Lets the object go round in a circle, on the ground or above it.
struct Stroll : Component {
    Vector2 middle{0, 0};
    float radius = 1, secondsAround = 30, height = 0, ahead = 0;   // `ahead` is in radians

    void OnEnable() override { Get<Figure>()->SetPace(1); }
    void OnFrame() override {
        float turn = ahead + float(clocks().Time()) / secondsAround * 2 * std::numbers::pi_v<float>;
        Vector2 place = middle + Vector2(std::cos(turn), std::sin(turn)) * radius;
        // A height above 0 counts from zero and not from the ground below, so a flier stays level
        // over the hills.
        object().SetPosition(height > 0 ? Vector3(place.x, height, place.y) : OnGround(place.x, place.y));
        // Turning by -turn points the z axis to (-sin turn, cos turn), the direction of travel: at
        // turn 0 the object stands at the +x end of the circle and faces +z.
        object().SetRotation(glm::angleAxis(-turn, Vector3(0, 1, 0)));
    }
};

void BuildGarden(SceneObject& page) {
    auto ground = MakeTerrain({24, 20}, 110, HeightAt);
    ground->Paint([](const Vertex& vertex) {
        // Steepness is 0 on flat ground and 1 on a wall. The slope colour sets in at 0.12, about
        // 28 degrees, and is full at 0.3, about 46 degrees.
        float steep = 1 - vertex.normal.y, height = vertex.position.y;
        Color grass =
            Mix(Color::Hex(0x35685a), Color::Hex(0x7b9460), PerlinNoise(vertex.position.x, vertex.position.z));
        Color color = Mix(grass, Color::Hex(0x6d6a5e), glm::smoothstep(0.12f, 0.3f, steep));
        return Mix(Color::Hex(0xc2ab7c), color, glm::smoothstep(-0.42f, -0.2f, height));
    });
    AddMesh(page, "ground", {0, 0, 0}, ground);
    // The shore colours and the lowest height for trees are chosen around this level of -0.5, so
    // these numbers have to change together.
    AddMesh(page, "water", {0, -0.5f, 0}, MakeRing(0, 40), "water");

    Random random(5);
    for (int i = 0; i < 46; ++i) {
        auto x = float(random.Range(-7.0, 7.0)), z = float(random.Range(-0.6, 6.0));
        // Keeps trees away from the water and from the corner with the Parthenon and Eiffel trees.
        // A rejected place draws no size from the random numbers, so a change to this test also
        // moves the trees that follow.
        if (HeightAt({x, z}) < -0.25f || (x > 1.2f && z < 2)) continue;
        SceneObject& tree = Put(page, i % 3 ? "model/plants/fir" : "model/plants/oak", x, z,
                                float(random.Range(0.8, 1.4)), float(i * 70));
        // A multiple of 9 is also one of 3, so this tint falls on oaks only.
        if (i % 9 == 0) tree.Get<Figure>()->SetTint({1.7f, 0.95f, 0.7f});
    }
    Put(page, "model/dino/d_triceratops_tree", -1.9f, -3.1f, 1.6f, 115);
    Put(page, "model/elephantTree", -0.9f, -1.4f, 1.3f, 215);
    Put(page, "model/humenTree", 0.6f, -4.1f, 0.62f, 235);
    Put(page, "model/parthenonTree", 2.2f, 0, 1.7f, 215);
    Put(page, "model/eiffelTree", 4.0f, -0.3f, 2.4f);
    Put(page, "model/skyscraperTree", 0.9f, 2.6f, 1.9f, 20);
    Put(page, "model/foxTree", 0, 0, 0.7f).Add<Stroll>([](Stroll& stroll) { stroll.middle = {1.7f, -2.6f}; });
    // The birds share one pace, so their formation holds. Each is 0.22 radians ahead of the one
    // before, about 0.56 seconds at 16 seconds a round, and the radius alternates between 2.4 and
    // 2.9.
    for (float i = 0; i < 5; ++i) {
        Put(page, "model/bird", 0, 0, 0.5f).Add<Stroll>([&](Stroll& flight) {
            flight.radius = 2.4f + std::fmod(i, 2.f) * 0.5f;
            flight.secondsAround = 16;
            flight.height = 2 + i * 0.09f;
            flight.ahead = 4 + i * 0.22f;
        });
    }
    AddMesh(page, "mirror", OnGround(2.4f, -4.0f) + Vector3(0, 0.3f, 0), MakeSphere(0.3f), "mirror")
        .Add<ReflectionProbe>();
}

// Lets the object turn around its parent.
struct Orbit : Component {
    float radius = 1, degreesPerSecond = 40;
    void OnFrame() override {
        // Adding up frame times keeps the pace independent of the frame rate; 40 degrees a second
        // make a round in 9 seconds.
        angle += degreesPerSecond * float(clocks().DeltaTime());
        float turn = glm::radians(angle);
        object().SetPosition({std::cos(turn) * radius, 0, std::sin(turn) * radius});
    }
    float angle = 0;
};

void BuildPlanet(SceneObject& page) {
    auto ball = MakeSphere(1, 48);
    ball->Paint([](const Vertex& vertex) {
        // The colour depends mostly on y, which gives stripes around the poles. The inner noise
        // shifts them from place to place, so their edges are wavy.
        float bands =
            PerlinNoise(vertex.position.y * 7 + PerlinNoise(vertex.position.x * 2, vertex.position.z * 2) * 1.5f, 3);
        return Mix(Color::Hex(0x5a3f8c), Color::Hex(0xd9a0c8), bands);
    });
    SceneObject& planet = AddMesh(page, "planet", {-6.5f, 6.2f, 14}, ball, "heavenly");
    planet.SetRotation(glm::quat(glm::radians(Vector3(18, 0, -20))));
    planet.SetScale(1.5f);
    for (float radius : {1.5f, 1.62f, 1.85f}) {
        planet.AddChild("ring").Add<LineRenderer>([&](LineRenderer& ring) {
            std::vector<LinePoint> points;
            // 96 steps of 3.75 degrees make 360. The last point is at 356.25, and isLoop draws the
            // closing piece.
            for (int i = 0; i < 96; ++i) {
                float turn = glm::radians(float(i) * 3.75f);
                points.push_back(
                    {{std::cos(turn) * radius, 0, std::sin(turn) * radius}, 0.05f, Color::Hex(0xe6c8ff, 0.45f)});
            }
            ring.SetPoints(std::move(points));
            ring.SetLook({.isLoop = true});
        });
    }
    // As a child of the planet, the moon takes on its tilt and scale: the orbit's 2.4 becomes 3.6.
    SceneObject& moon = AddMesh(planet, "moon", {0, 0, 0}, MakeSphere(0.11f, 10), "heavenly");
    moon.Add<Orbit>().radius = 2.4f;
    moon.Add<TrailRenderer>([](TrailRenderer& trail) {
        trail.lifetime = 4;
        trail.width = 0.08f;
        trail.color = {{0, Color::Hex(0xfff1c4, 0.8f)}, {1, Color::Hex(0xa463ff, 0)}};
    });
}

// The air of a summer night, while the page is open.
struct NightAir : Component {
    Surroundings before;
    void OnEnable() override {
        // This has to come before the next line overwrites the surroundings, since OnDisable puts
        // the saved ones back.
        before = surroundings();
        // The reference is to the shared surroundings themselves, so the changes below take effect
        // there and not in a copy.
        Surroundings& air = surroundings() = LamplightAir();
        for (Color* light : {&air.skyLight, &air.equatorLight, &air.groundLight})
            *light = *light * Color::Hex(0x9fb4c4);
        air.hasFog = true;
        air.fogColor = Color::Hex(0x0e2230);
        air.fogStart = 8;
        air.fogEnd = 28;
    }
    void OnDisable() override { surroundings() = before; }
};

void BuildLights(SceneObject& page) {
    page.Add<NightAir>();
    Light& sun = AddKeyLight(page, 0);
    sun.shadowCenter = Vector3(0);
    sun.shadowReach = 9;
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
        system.color = {{0, WHITE.WithAlpha(0)}, {0.3f, WHITE}, {0.7f, WHITE}, {1, WHITE.WithAlpha(0)}};
        system.light = 1.5f;
        // Runs the system five seconds ahead, so that the page does not open on empty air. It
        // comes last because it needs the settings above.
        system.Advance(5);
    });
    SceneObject& fire = page.AddChild("fire");
    fire.SetPosition(OnGround(0.1f, -4.3f));
    fire.AddChild("glow").Add<PointLight>([](PointLight& glow) {
        glow.object().SetPosition({0, 0.25f, 0});
        glow.color = Color::Hex(0xff8a34);
        glow.range = 2.2f;
    });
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
    // Tilts the view down: 9.5 units ahead, at the middle of the garden, 8 degrees lower it by
    // about 1.3.
    eye.SetRotation(glm::angleAxis(glm::radians(8.f), Vector3(1, 0, 0)));
    eye.Add<Camera>([](Camera& camera) {
        camera.background = Camera::Background::Sky;
        camera.fieldOfView = 45;
        camera.effects.bloom.strength = 0.6f;
        camera.effects.depthOfField = {.size = 2.5f, .focalLength = 7, .sharpRange = 0.7f};
        camera.effects.vignette.strength = 0.35f;
    });
    BuildGarden(page);
    BuildPlanet(page);
    BuildLights(page);
}

}   // namespace game
