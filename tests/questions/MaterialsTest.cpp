// Does each material show what wears it, with the light from where the sun is?

#include "beyond/sky/looks/SkyLooks.h"
#include "engine/figures/BoundingBox.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Gpu.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "support/Content.h"
#include "support/Stage.h"

using namespace engine;

namespace game {

namespace {

class Materials : public Stage {
protected:
    static constexpr int SIDE = 48;   // of the picture, in pixels

    // What differs from the background, and how bright it is in each half of the picture.
    struct Sight {
        int pixels = 0;
        BoundingBox area;
        double lightLeft = 1, lightRight = 1, lightAbove = 1, lightBelow = 1;
    };

    Materials() { screen().Resize(SIDE, SIDE); }
    ~Materials() override { screen() = {}; }

    Sight Look() {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        drawer.Draw(frame);
        std::vector<uint8_t> pixels = frame.ReadPixels();
        if (empty.empty()) empty = pixels;
        Sight seen;
        for (int y = 0; y < SIDE; ++y) {
            for (int x = 0; x < SIDE; ++x) {
                size_t at = size_t(y * SIDE + x) * 4;
                int difference = 0, light = 0;
                for (size_t i = at; i < at + 3; ++i)
                    difference = std::max(difference, std::abs(pixels[i] - empty[i])), light += pixels[i];
                if (difference <= 4) continue;
                ++seen.pixels;
                seen.area.Include({x, y, 0});
                (x < SIDE / 2 ? seen.lightLeft : seen.lightRight) += light;
                (y < SIDE / 2 ? seen.lightAbove : seen.lightBelow) += light;
            }
        }
        return seen;
    }

    Vector3 ColorOfMiddle() {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        drawer.Draw(frame);
        std::vector<uint8_t> pixels = frame.ReadPixels();
        constexpr int FROM = SIDE / 3, TO = 2 * SIDE / 3;
        Vector3 sum(0);
        for (int y = FROM; y < TO; ++y)
            for (int x = FROM; x < TO; ++x) {
                size_t at = size_t(y * SIDE + x) * 4;
                sum += Vector3(pixels[at], pixels[at + 1], pixels[at + 2]) / 255.f;
            }
        return sum / float((TO - FROM) * (TO - FROM));
    }

    std::unique_ptr<Window> window = Window::Open({.width = SIDE, .height = SIDE, .isHidden = true});
    FrameDrawer drawer;
    Camera& camera = scene.Add("eye").Add<Camera>([](Camera& eye) {
        eye.hasPerspective = false;
        eye.halfHeight = 0.6f;
        eye.backgroundColor = Color{0.3f, 0.3f, 0.3f, 1};
    });
    std::vector<uint8_t> empty;   // the picture without anything
};

}   // namespace

TEST_F(Materials, FillABallAndAreBrighterTowardsTheSun) {
    constexpr int WHOLE = 1060;   // pixels, with a soft edge
    constexpr double DARKER = 0.75;
    AddKeyLight(scene.Add("sun"), 0).object().SetRotation(Euler({0, 90, 0}));   // it stands on the left
    Look();
    std::shared_ptr<Mesh> ball = MakeSphere();
    for (const DataNode& row : Content("materials.txt")) {
        const DataNode* turn = row.Find("queue");
        if (turn && turn->Number(1) < 2000) continue;   // a sky has its own light
        SceneObject& object = scene.Add("ball");
        object.SetPosition({0, 0, 5});
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        renderer.mesh = ball;
        renderer.materials = {Material::Find(row.Word(1))};
        Sight seen = Look();
        bool isSolid = !row.Find("glass") && !row.Find("light");
        EXPECT_TRUE(!isSolid || seen.pixels > WHOLE) << row.Word(1) << " has holes";
        if (seen.pixels > WHOLE) {
            EXPECT_GT(seen.lightLeft / seen.lightRight, DARKER) << row.Word(1) << " is darker towards the sun";
            EXPECT_GT(seen.lightAbove / seen.lightBelow, DARKER) << row.Word(1) << " is darker towards the sky";
        }
        object.SetActive(false);
    }
}

// Under a common sky, neither the light nor the dark of a solid thing hides its colour.
TEST_F(Materials, OfSolidThingsKeepTheColourThatTheyAreGiven) {
    const std::set<std::string> SHADERS = {"surface", "ground", "flat"};   // others mix their colours
    AddKeyLight(scene.Add("sun"), 0);
    SceneObject& object = scene.Add("ball");
    object.SetPosition({0, 0, 5});
    MeshRenderer& renderer = object.Add<MeshRenderer>();
    renderer.mesh = MakeSphere();
    for (const DataNode& row : Content("materials.txt")) {
        renderer.materials = {Material::Find(row.Word(1))};
        const Material& material = *renderer.materials[0];
        if (!SHADERS.contains(material.shader) || !row.Find("_Color") || row.Find("glass")) continue;
        for (const Color& given : {Color(0.6f, 0.3f, 0.3f), Color(0.3f, 0.6f, 0.3f), Color(0.3f, 0.3f, 0.6f)}) {
            renderer.overrides.Set("_Color", given);
            Vector3 seen = ColorOfMiddle(), wanted(given.r, given.g, given.b);
            for (int i = 0; i < 3; ++i) {
                EXPECT_GT(seen[i], 0.4f * wanted[i]) << row.Word(1) << " is too dark in " << given.Name();
                EXPECT_LT(seen[i], 1.5f * wanted[i]) << row.Word(1) << " is too bright in " << given.Name();
            }
        }
    }
}

// A look is one unit across.
TEST_F(Materials, OfTheSkyAreSeenOnEachBody) {
    camera.backgroundColor = BLACK;
    Look();
    for (const DataNode& row : Content("sky/looks.txt")) {
        if (row.Key() != "look") continue;
        SceneObject& object = scene.Add("body");
        object.SetPosition({0, 0, 5});
        SkyLooks::MakeModel(row.Word(1), object);
        Frame();
        Sight seen = Look();
        float width = std::max(seen.area.Size().x, seen.area.Size().y) / SIDE * 2 * camera.halfHeight;
        EXPECT_GT(width, 0.35f) << row.Word(1) << " is hardly seen";
        object.SetActive(false);
    }
}

}   // namespace game
