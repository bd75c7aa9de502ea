/*
 * Draws small scenes with one camera at the origin and judges single pixels of the result. The
 * surroundings start black, so what is bright was lit by a lamp, shines by itself or is mirrored.
 * Pixel rows count from the top and the middle is at (32, 32). The checks use wide limits rather
 * than exact colors, since graphics cards round differently.
 */
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Mesh.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "support/Stage.h"

using namespace engine;

// A camera at the origin, in the dark.
class Lighting : public Stage {
protected:
    static constexpr int SIDE = 64;

    Lighting() {
        // Runs after the members below are made, so this size holds whatever opening the window
        // did to the screen.
        screen().Resize(SIDE, SIDE);
        camera.backgroundColor = BLACK;
        surroundings() = {.skyLight = BLACK, .equatorLight = BLACK, .groundLight = BLACK};
    }
    // Sets the screen back to its defaults, so that a size or a sample count does not reach the
    // next test.
    ~Lighting() override { screen() = {}; }

    SceneObject& Add(std::shared_ptr<Mesh> mesh, const Vector3& place, const char* material,
                     const Color& color = WHITE) {
        SceneObject& object = scene.Add("thing");
        object.SetPosition(place);
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        renderer.mesh = std::move(mesh);
        renderer.materials = {Material::Find(material)};
        // The material is shared by name, so the color is set on the renderer and not on the
        // material.
        renderer.overrides.Set("_Color", color);
        return object;
    }

    // Draws the whole frame anew at every call, so a change to the scene between two calls shows
    // in the second.
    glm::ivec3 PixelAt(int x, int y) {
        RenderTarget frame(SIDE, SIDE, PixelFormat::Color, false);
        drawer.Draw(frame);
        std::vector<uint8_t> pixels = frame.ReadPixels();
        size_t at = size_t(y * SIDE + x) * 4;
        return {pixels[at], pixels[at + 1], pixels[at + 2]};
    }

    // Members are made in the order of their declaration: the window has to come before the
    // drawer, which needs its graphics context.
    std::unique_ptr<Window> window = Window::Open({.width = SIDE, .height = SIDE, .isHidden = true});
    FrameDrawer drawer;
    Camera& camera = scene.Add("eye").Add<Camera>();
};

TEST_F(Lighting, ALampLightsWhatIsInItsRange) {
    Add(MakeQuad({9, 9}), {0, 0, 4}, "plain");
    PointLight& lamp = scene.Add("lamp").Add<PointLight>();
    lamp.color = {1, 0, 0};
    // The lamp hangs 0.5 before the wall, so it reaches a circle with a radius of sqrt(4 - 0.25),
    // about 1.94. The pixel in the corner looks at a place beyond it.
    lamp.range = 2;
    lamp.object().SetPosition({0, 0, 3.5f});
    EXPECT_GT(PixelAt(32, 32).r, 100);
    EXPECT_LT(PixelAt(32, 32).g, 5);
    EXPECT_LT(PixelAt(1, 1).r, 5);
}

TEST_F(Lighting, IsSeenWhereTheCardHasFewerSamplesThanAreWanted) {
    screen().samples = 64;
    Add(MakeQuad({9, 9}), {0, 0, 4}, "shining", {0, 1, 0});
    EXPECT_GT(PixelAt(32, 32).g, 150);
}

TEST_F(Lighting, AMirrorShowsWhatLiesBehindTheCameraOnItsOwnSide) {
    Add(MakeQuad({4, 4}), {0, 0, 3}, "mirror").Add<ReflectionProbe>();
    // Covers 0 to 10 in x and y behind the camera, so its reflection belongs in the upper right
    // quarter. A picture flipped sideways or upside down would fail one of the checks below.
    Add(MakeBox({10, 10, 1}), {5, 5, -4}, "shining", {0, 1, 0});
    EXPECT_GT(PixelAt(44, 20).g, 150);
    EXPECT_LT(PixelAt(20, 20).g, 30);
    EXPECT_LT(PixelAt(44, 44).g, 30);
    EXPECT_EQ(Camera::InOrder().size(), 1u) << "the probe looks only once";
}

TEST_F(Lighting, ABallMirrorsWhatIsAboveInItsUpperHalf) {
    Add(MakeSphere(1), {0, 0, 3}, "mirror").Add<ReflectionProbe>();
    Add(MakeBox({20, 1, 20}), {0, 6, 0}, "shining", {0, 1, 0});
    EXPECT_GT(PixelAt(32, 18).g, 150);
    EXPECT_LT(PixelAt(32, 46).g, 30);
}

TEST_F(Lighting, AShadowGoesWithWhatCastsIt) {
    Add(MakeQuad({20, 20}), {0, 0, 6}, "painted");
    SceneObject& box = Add(MakeBox({2, 2, 0.1f}), {-4, 0, 2}, "painted");
    SceneObject& sun = scene.Add("sun");
    // The light now goes as far to the right as it goes ahead. From the box at x = -4 and z = 2 to
    // the wall at z = 6 that is 4 to the right, so the shadow falls on the middle of the picture.
    sun.SetRotation(glm::angleAxis(glm::radians(45.f), Vector3(0, 1, 0)));
    sun.Add<Light>();
    int shaded = PixelAt(32, 32).g;
    // Raises the box by 8, and its shadow with it, so nothing else about the light changes.
    box.SetPosition({-4, 8, 2});
    int open = PixelAt(32, 32).g;
    EXPECT_GT(open, 60);
    EXPECT_LT(shaded, open / 2);
}

TEST_F(Lighting, OnlyWhatIsOutOfFocusIsBlurred) {
    Add(MakeQuad({9, 9}), {4.5f, 0, 3}, "shining");   // the right half of the picture
    // In focus at the distance of the quad: the edge between the columns 30 and 33 must stay
    // sharp. With 30 instead, the bright side loses light and the dark side gains some.
    camera.effects.depthOfField = {.size = 8, .focalLength = 3};
    EXPECT_GT(PixelAt(33, 32).r, 250);
    EXPECT_LT(PixelAt(30, 32).r, 12);
    camera.effects.depthOfField.focalLength = 30;
    EXPECT_LT(PixelAt(33, 32).r, 230);
    EXPECT_GT(PixelAt(30, 32).r, 25);
}

TEST_F(Lighting, WhatHalfDissolvesHasHoles) {
    surroundings().equatorLight = WHITE;
    // Takes a copy for this renderer, so that the keyword does not stay on the shared material.
    Material& material = Add(MakeQuad({4, 4}), {0, 0, 3}, "plain").Get<MeshRenderer>()->OwnMaterial();
    material.SetKeyword("DISSOLVE", true);
    material.properties.Set("_DissolvePower", 0.5f);
    int seen = 0;
    for (int x = 0; x < SIDE; x += 4) seen += PixelAt(x, x).r > 100;
    // Of the 16 pixels along the diagonal at least two must be seen and at least two must not.
    EXPECT_GT(seen, 1);
    EXPECT_LT(seen, 15);
}

TEST_F(Lighting, WhatIsNearerCoversWhatIsFurther) {
    auto add = [&](bool isFlat, float distance, const Color& color) -> SceneObject& {
        if (!isFlat) return Add(MakeQuad({9, 9}), {0, 0, distance}, "shining", color);
        SceneObject& object = scene.Add("thing");
        object.SetPosition({0, 0, distance});
        object.Add<ShapeRenderer>().SetShapes(
            {{.rect = Rect::Around({0, 0}, {9, 9}), .color = color, .bottom = color}});
        return object;
    };
    auto nameOf = [](bool isFlat) { return isFlat ? "shapes" : "a mesh"; };
    for (int i = 0; i < 8; ++i) {
        // The three bits of i go through the eight cases. 5 is 101 in binary: shapes in front of a
        // mesh, the nearer one added first.
        bool isNearFlat = i & 1, isFarFlat = i & 2, isNearFirst = i & 4;
        SCOPED_TRACE(fmt::format("{} in front of {}, the {} one added first", nameOf(isNearFlat), nameOf(isFarFlat),
                                 isNearFirst ? "nearer" : "further"));
        std::vector<SceneObject*> things;
        for (bool isNear : {isNearFirst, !isNearFirst})
            things.push_back(isNear ? &add(isNearFlat, 3, {0, 1, 0}) : &add(isFarFlat, 5, {0, 0, 1}));
        glm::ivec3 pixel = PixelAt(32, 32);
        EXPECT_GT(pixel.g, 200);
        EXPECT_LT(pixel.b, 50);
        // Takes both out of the picture, or they would cover what the next round adds.
        for (SceneObject* thing : things) thing->SetActive(false);
    }
}
