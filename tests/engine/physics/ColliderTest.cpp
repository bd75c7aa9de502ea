#include "engine/physics/Collider.h"

#include <gtest/gtest.h>

#include "engine/canvas/Pointers.h"
#include "engine/render/Mesh.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

// Rays along the z axis towards an object at (10, 0, 5), twice as large but flat, and turned by 90 degrees around z.
TEST(Colliders, AreMetWhereTheyStand) {
    Scene& scene = world().Create("test");
    struct Case {
        const char* form;
        std::function<void(SceneObject&)> add;
        Vector2 inside, outside;   // both measured from the object
        float distance;
    };
    auto square = PolygonCollider::Box({{-1, -0.1f}, {1, 0.1f}});
    const Case cases[] = {
        {"box", [](SceneObject& o) { o.Add<BoxCollider>().size = {2, 0.2f, 1}; }, {0.15f, 1.9f}, {1.9f, 0.15f}, 4.75f},
        {"sphere", [](SceneObject& o) { o.Add<SphereCollider>().radius = 1; }, {0, 0}, {1.5f, 1.5f}, 4.5f},
        {"mesh",
         [](SceneObject& o) { o.Add<MeshCollider>().mesh = MakeBox({2, 0.2f, 1}); },
         {0.15f, 1.9f},
         {1.9f, 0.15f},
         4.75f},
        {"circle", [](SceneObject& o) { o.Add<CircleCollider>().radius = 1; }, {1.3f, 1.3f}, {1.5f, 1.5f}, 5},
        {"polygon",
         [&](SceneObject& o) { o.Add<PolygonCollider>().corners = square; },
         {0.15f, 1.9f},
         {1.9f, 0.15f},
         5},
        {"patches",
         [](SceneObject& o) {
             o.Add<PatchesCollider>().patches = {{{-1, -0.1f}, {-0.5f, 0.1f}}, {{0.5f, -0.1f}, {1, 0.1f}}};
         },
         {0.15f, 1.9f},
         {0, 0},
         5},
    };
    for (const auto& [form, add, inside, outside, distance] : cases) {
        SCOPED_TRACE(form);
        SceneObject& object = scene.Add(form);
        object.SetPosition({10, 0, 5});
        object.SetScale({2, 2, 0.5f});
        object.SetRotation(glm::angleAxis(glm::radians(90.f), Vector3(0, 0, 1)));
        add(object);
        auto hit = CastRay({{10 + inside.x, inside.y, 0}, {0, 0, 1}});
        ASSERT_TRUE(hit);
        EXPECT_NEAR(hit->distance, distance, 1e-4f);
        EXPECT_NEAR(hit->normal.z, -1, 1e-4f);
        EXPECT_FALSE(CastRay({{10 + outside.x, outside.y, 0}, {0, 0, 1}}));
        EXPECT_FALSE(CastRay({{10 + inside.x, inside.y, 0}, {0, 0, -1}}));
        object.SetActive(false);
    }
}

TEST(Colliders, ArePickedByTheUpperCameraFromTheNearest) {
    screen().Resize(800, 400);
    Scene& scene = world().Create("test");
    auto addBall = [&](const char* name, float z, int layer) {
        SceneObject& ball = scene.Add(name);
        ball.SetPosition({0, 0, z});
        ball.SetLayer(layer);
        ball.Add<SphereCollider>();
    };
    addBall("far", 9, 0);
    addBall("near", 5, 0);
    addBall("above", 20, 3);
    scene.Add("world").Add<Camera>().layers = 1 << 0;
    EXPECT_EQ(pointers().Pick({400, 200}).object->name, "near");
    Camera& upper = scene.Add("upper").Add<Camera>();
    upper.order = 1;
    upper.layers = 1 << 3;
    EXPECT_EQ(pointers().Pick({400, 200}).object->name, "above");
    upper.takesPointers = false;
    EXPECT_EQ(pointers().Pick({400, 200}).object->name, "near");
    EXPECT_FALSE(pointers().Pick({10, 10}).object);
}

TEST(Colliders, CanBePressedByName) {
    struct Tile : Component, PointerClickHandler {
        int clicks = 0;
        void OnPointerClick(PointerEvent&) override { ++clicks; }
    };
    screen().Resize(800, 400);
    Scene& scene = world().Create("test");
    scene.Add("eye").Add<Camera>();
    SceneObject& object = scene.Add("cell");
    object.SetPosition({1, 1, 6});
    object.Add<CircleCollider>();
    Tile& tile = object.Add<Tile>();
    EXPECT_TRUE(Press("cell"));
    EXPECT_EQ(tile.clicks, 1);
    object.SetPosition({1, 1, -6});
    EXPECT_FALSE(Press("cell"));
}
