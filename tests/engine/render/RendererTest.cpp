/*
 * Checks what is drawn and how it is put together, mostly without a picture: the order of shapes,
 * materials of one's own, what a camera leaves out, and particles over time. The particle tests
 * advance their systems by hand in small steps, so the numbers expected follow from rates and
 * lifetimes.
 */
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

TEST(ShapeSorter, DrawsLikeTogetherWithoutChangingThePicture) {
    struct Placed {
        float x;
        uint32_t texture;
        float width = 10;
    };
    struct Case {
        const char* when;
        std::vector<Placed> shapes;
        std::vector<size_t> cuts, order;
        size_t runs;
    };
    // Shapes may change places only if they do not overlap. Tiles 1 and 2 have different textures
    // and lie 500 apart, so 0, 2, 1, 3 is allowed and saves two runs. A shape 5000 wide touches
    // both its neighbors, so everything stays in its place. The cuts {0, 1, 1} part the first
    // shape from the other two despite their common texture, which makes two runs.
    for (const auto& [when, placed, cuts, order, runs] :
         {Case{"nothing", {}, {}, {}, 0},
          {"tiles side by side", {{0, 1}, {0, 2}, {500, 1}, {500, 2}}, {}, {0, 2, 1, 3}, 2},
          {"one over the other", {{0, 1}, {0, 2}, {0, 1}}, {}, {0, 1, 2}, 3},
          {"something wide over both", {{0, 1}, {0, 2, 5000}, {500, 1}}, {}, {0, 1, 2}, 3},
          {"something else in between", {{0, 1}, {500, 1}, {900, 1}}, {0, 1, 1}, {0, 1, 2}, 2}}) {
        SCOPED_TRACE(when);
        std::vector<Shape> shapes;
        for (const auto& [x, texture, width] : placed) {
            shapes.push_back({.rect = Rect::Around({x, 0}, {width, 10}),
                              .texture = texture,
                              .layer = uint8_t(shapes.size())});   // to know it again
        }
        ShapeSorter sorter;
        sorter.Sort(shapes, cuts);
        std::vector<size_t> found;
        for (const Shape& shape : shapes) found.push_back(shape.layer);
        EXPECT_EQ(found, order);
        ASSERT_EQ(sorter.Runs().size(), runs);
        for (const ShapeRun& run : sorter.Runs()) {
            // A run is a range of the sorted shapes and has one texture for its whole length.
            for (size_t i = run.first; i < run.first + run.count; ++i) EXPECT_EQ(run.texture, shapes[i].texture);
        }
    }
}

TEST(MeshRenderer, ChangesItsOwnMaterialAndNobodyElses) {
    MeshRenderer& mine = world().Create("test").Add("mine").Add<MeshRenderer>();
    mine.materials = {Material::Find("painted")};
    Material& own = mine.OwnMaterial();
    own.properties.Set("_Color", Color{1, 0, 0, 1});
    EXPECT_EQ(&mine.OwnMaterial(), &own);
    // Found with a capital letter as well, and still white: the red went to the copy.
    EXPECT_EQ(Material::Find("Painted")->properties.GetColor("_Color"), WHITE);

    LogWatch log;
    // An unknown name gives the same answer again, but it is logged only the first time.
    EXPECT_EQ(Material::Find("no such"), Material::Find("no such"));
    EXPECT_EQ(log.Count("no such"), 1);
}

TEST(WorldDrawer, LeavesOutWhatTheCameraDoesNotSee) {
    Scene& scene = world().Create("test");
    Camera& camera = scene.Add("eye").Add<Camera>();
    // A mask with one bit for each layer: 1 lets layer 0 through and keeps out layer 1.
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
    // Two renderers are seen and yet the answer is 1, so this is not a count of renderers.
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
    // After 1 second 50 were born steadily and 30 in the burst, which makes 80. After 3 the burst
    // is gone and the last two seconds remain: 2 * 50 = 100. At 4.1 births have ended, but the
    // last ones live on until about 6.
    pass(1);
    EXPECT_NEAR(double(system.Particles().size()), 80, 2);
    pass(2);
    EXPECT_NEAR(double(system.Particles().size()), 100, 2);
    pass(1.1f);
    EXPECT_FALSE(system.IsPlaying());
    EXPECT_TRUE(system.IsAlive());
    pass(2);
    EXPECT_FALSE(system.IsAlive());
    // The limit holds for Emit too: the 90 beyond it are dropped.
    system.most = 10;
    system.Emit(100);
    EXPECT_EQ(system.Particles().size(), 10u);
}

// Each part of a particle's style does to it what its name says.
TEST(ParticleSystem, LetsParticlesMoveAndFadeAsTheirStyleSays) {
    Scene& scene = world().Create("test");
    struct Sight {
        Vector3 place;
        float size, alpha;
    };
    // Lets a single particle live for the given time, in 100 steps, and tells how it would be
    // drawn. It has no speed, and its system bears no others, so what moves it is the chosen
    // style.
    auto lookAfter = [&](float seconds, const std::function<void(ParticleStyle&)>& choose) {
        ParticleSystem& sparks = scene.Add("sparks").Add<ParticleSystem>([&](ParticleSystem& created) {
            created.rate = 0;
            created.lifetime = 2;
            created.speed = 0;
            created.size = 1;
            created.softness = 0;
            choose(created);
        });
        sparks.Emit(1);
        // Put off the middle, as a particle in the middle has no direction outwards and no circle
        // to go around.
        sparks.Particles()[0].position = {1, 0, 0};
        for (int i = 0; i < 100; ++i) sparks.Advance(seconds / 100);
        Shape shape = sparks.Shapes(Matrix(1), {1, 0, 0}, {0, 1, 0})[0];
        // The alpha is in the highest byte of the packed color.
        return Sight{shape.origin, shape.rect.Width(), float(shape.glow.value >> 24) / 255};
    };
    auto nothing = [](ParticleStyle&) {};
    EXPECT_EQ(lookAfter(1, nothing).place, Vector3(1, 0, 0));
    // A force of 3 for one second moves it by 3 / 2 = 1.5. Drag must keep it well below that.
    EXPECT_GT(lookAfter(1, [](ParticleStyle& style) { style.force = {0, 3, 0}; }).place.y, 1);
    EXPECT_LT(lookAfter(1, [](ParticleStyle& style) { style.force = {0, 3, 0}, style.drag = 5; }).place.y, 0.8f);
    EXPECT_GT(lookAfter(1, [](ParticleStyle& style) { style.outwards = 1; }).place.x, 1.5f);
    // 90 degrees in a second is a quarter of a circle, from (1, 0) to (0, 1).
    EXPECT_GT(lookAfter(1, [](ParticleStyle& style) { style.around = 90; }).place.y, 0.9f);
    // Both go from 1 to 0 in a straight line over the lifetime of 2 seconds. After 0.2 seconds a
    // tenth of it is over and about 0.9 is left; after 1.8 seconds about 0.1.
    auto fade = [](ParticleStyle& style) {
        style.color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}};
        style.sizes = {{0, 1, -1, -1}, {1, 0, -1, -1}};
    };
    EXPECT_GT(lookAfter(0.2f, fade).alpha, 0.8f);
    EXPECT_LT(lookAfter(1.8f, fade).alpha, 0.2f);
    EXPECT_GT(lookAfter(0.2f, fade).size, 0.8f);
    EXPECT_LT(lookAfter(1.8f, fade).size, 0.2f);
}
