/*
 * Checks that the world is drawn with fewer pixels when pictures take too long, and at full size
 * again when they don't. The first test feeds made-up times to the scale alone. The second draws
 * real frames whose slowness comes from a clock that moves on when it is read, and compares the
 * size the camera drew with the pixels that came out.
 */
#include "engine/render/WorldScale.h"

#include <gtest/gtest.h>

#include "engine/base/Clocks.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextRenderer.h"

using namespace engine;

TEST(WorldScale, ChangesOnceAndNeverToAndFro) {
    struct Case {
        const char* where;
        double large, small;   // how long pictures take, in seconds
        bool endsSmall;
        int changes;
    };
    // The times depend on the scale, as they do in a game: in the last case 0.034 becomes 0.017
    // once the scale is small. That looks fast enough to go back, which would be too slow again,
    // so one change is the most allowed.
    for (const Case& c : {Case{"a quiet place", 0.02, 0.01, false, 0}, Case{"a full garden", 0.071, 0.045, true, 1},
                          Case{"just too slow, and all for its pixels", 0.034, 0.017, true, 1}}) {
        SCOPED_TRACE(c.where);
        WorldScale scale;
        int changes = 0;
        for (int picture = 0; picture < 200; ++picture) {
            float before = scale.Value();
            // Every ninth picture takes 0.1 seconds whatever the scale is. Such single slow
            // pictures must not cause a change, not even in the quiet place.
            bool stutters = picture % 9 == 0;
            scale.Learn(stutters ? 0.1 : before < 1 ? c.small : c.large);
            changes += scale.Value() != before;
        }
        EXPECT_EQ(scale.Value() < 1, c.endsSmall);
        EXPECT_EQ(changes, c.changes);
        for (int picture = 0; picture < 20; ++picture) scale.Learn(0.01);   // the player goes elsewhere
        EXPECT_EQ(scale.Value(), 1);
    }
}

TEST(WorldScale, OnlyASlowWorldWithoutWordsIsStretched) {
    auto window = Window::Open({.width = 64, .height = 48, .isHidden = true});
    screen().savesPixels = true;
    Scene& scene = world().Create("test");
    Camera& camera = scene.Add("eye").Add<Camera>();
    camera.hasPerspective = false;
    SceneObject& left = scene.Add("left half");
    left.SetPosition({0, 0, 10});
    // Ends at x = 0, the middle of the view, so the edge lies at column 32 of the picture.
    left.Add<ShapeRenderer>().SetShapes({{.rect = {{-100, -100}, {0, 100}}, .color = Color{1, 0, 0, 1}}});
    ScreenLayer hud;
    hud.shapes.Add({.rect = {{40, 0}, {41, 48}}, .color = Color{0, 1, 0, 1}});
    int work = 1000;
    hud.onDraw = [&] {
        for (int i = 0; i < work; ++i) clocks().WorkTime();   // each reading takes a moment on a test's clocks
    };

    FrameDrawer drawer;
    RenderTarget frame(64, 48, PixelFormat::Color, false);
    auto draw = [&] {
        // One slow picture is not enough to change the scale, so several are drawn before the size
        // is read.
        for (int i = 0; i < 12; ++i) drawer.Draw(frame);
        return camera.DrawnSize();
    };
    EXPECT_LT(draw().x, 64);
    std::vector<uint8_t> pixels = frame.ReadPixels();
    auto red = [&](int x, int y) { return pixels[size_t(y * 64 + x) * 4]; };
    auto green = [&](int x, int y) { return pixels[size_t(y * 64 + x) * 4 + 1]; };
    // The first and the last row show that the stretched world fills the picture. The columns 29
    // and 34 keep away from the edge at 32, which stretching makes soft.
    for (int y : {0, 47}) {
        EXPECT_GT(red(0, y), 250);
        EXPECT_GT(red(29, y), 250);
        EXPECT_LT(red(34, y), 50);
        EXPECT_LT(red(63, y), 50);
        EXPECT_LT(green(39, y), 50);   // the HUD stays sharp
        EXPECT_EQ(green(40, y), 255);
        EXPECT_LT(green(41, y), 50);
    }
    auto& sign = scene.Add("sign").Add<TextRenderer>();
    // The work is as slow as before, so it is the text in the world that brings back the full
    // size.
    EXPECT_EQ(draw().x, 64);
    sign.object().Destroy();
    // Must come before the next pictures: without the sign, slow ones would make the world small
    // again.
    work = 0;
    EXPECT_EQ(draw().x, 64);
}
