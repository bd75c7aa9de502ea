#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/render/WorldDrawer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

TEST(Shapes, AreDrawnTogetherUntilTheyNeedAFifthTexture) {
    struct Case {
        const char* when;
        std::vector<uint32_t> textures;
        std::vector<size_t> cuts, runs;   // the first shape of each run
    };
    for (const auto& [when, textures, cuts, runs] : {Case{"nothing", {}, {}, {}},
                                                     {"few", {0, 7, 8, 7, 0, 9}, {}, {0}},
                                                     {"many", {1, 2, 3, 4, 1, 5, 1}, {}, {0, 5}},
                                                     {"something in between", {1, 1, 1}, {0, 2, 2}, {0, 2}},
                                                     {"something at the end", {1}, {1}, {0}}}) {
        SCOPED_TRACE(when);
        std::vector<Shape> shapes;
        for (uint32_t texture : textures) shapes.push_back({.texture = texture});
        std::vector<ShapeRun> found;
        SplitIntoRuns(shapes, cuts, found);
        std::vector<size_t> starts;
        for (const ShapeRun& run : found) {
            starts.push_back(run.first);
            for (size_t i = run.first; i < run.first + run.count; ++i) {
                if (shapes[i].texture) EXPECT_EQ(run.textures[shapes[i].place - 1], shapes[i].texture);
            }
        }
        EXPECT_EQ(starts, runs);
    }
}

TEST(MeshRenderer, ChangesItsOwnMaterialAndNobodyElses) {
    MeshRenderer& mine = world().Create("test").Add("mine").Add<MeshRenderer>();
    mine.materials = {Material::Find("painted")};
    Material& own = mine.OwnMaterial();
    own.properties.Set("_Color", Color{1, 0, 0, 1});
    EXPECT_EQ(&mine.OwnMaterial(), &own);
    EXPECT_EQ(Material::Find("Painted")->properties.GetColor("_Color"), WHITE);

    LogWatch log;
    EXPECT_EQ(Material::Find("no such"), Material::Find("no such"));
    EXPECT_EQ(log.Count("no such"), 1);
}

TEST(WorldDrawer, LeavesOutWhatTheCameraDoesNotSee) {
    Scene& scene = world().Create("test");
    Camera& camera = scene.Add("eye").Add<Camera>();
    camera.layers = 1;
    auto add = [&](const Vector3& place, int layer) -> ShapeRenderer& {
        SceneObject& object = scene.Add("thing");
        object.SetPosition(place);
        object.SetLayer(layer);
        ShapeRenderer& renderer = object.Add<ShapeRenderer>();
        renderer.SetShapes({{.rect = Rect::Around({0, 0}, {1, 1})}});
        return renderer;
    };
    ShapeRenderer &ahead = add({0, 0, 10}, 0), &behind = add({0, 0, -10}, 0), &beside = add({30, 0, 10}, 0),
                  &hidden = add({0, 0, 10}, 1);
    ShapeRenderer& distant = add({0, 0, 1e18f}, 0);
    EXPECT_EQ(WorldDrawer().Collect(camera), 1u);
    EXPECT_TRUE(ahead.WasSeen());
    EXPECT_TRUE(distant.WasSeen());
    for (ShapeRenderer* renderer : {&behind, &beside, &hidden}) EXPECT_FALSE(renderer->WasSeen());
}

TEST(ParticleSystem, KeepsAsManyAliveAsAreBornInALifetime) {
    ParticleSystem& system = world().Create("test").Add("dust").Add<ParticleSystem>([](ParticleSystem& dust) {
        dust.rate = 50;
        dust.lifetime = 2;
        dust.bursts = {{0.5f, 30}};
        dust.duration = 4;
        dust.loops = false;
    });
    auto pass = [&](float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 50)); ++i) system.Advance(0.02f);
    };
    pass(1);
    EXPECT_NEAR(double(system.Particles().size()), 80, 2);
    pass(2);
    EXPECT_NEAR(double(system.Particles().size()), 100, 2);
    pass(1.1f);
    EXPECT_FALSE(system.IsPlaying());
    EXPECT_TRUE(system.IsAlive());
    pass(2);
    EXPECT_FALSE(system.IsAlive());
    system.most = 10;
    system.Emit(100);
    EXPECT_EQ(system.Particles().size(), 10u);
}
