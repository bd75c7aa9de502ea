/*
 * Checks the camera's way from pixels to the world and back, on a screen of 800 by 400. Pixels
 * count from the lower left, and the third coordinate is the distance ahead of the camera.
 */
#include "engine/render/Camera.h"

#include <gtest/gtest.h>

#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

// What a player taps is what is drawn there, whatever the camera does.
TEST(Camera, FindsThePlaceOfAPixelAgain) {
    screen().Resize(800, 400);
    SceneObject& eye = world().Create("test").Add("eye");
    eye.SetPosition({1, 2, -3});
    eye.SetRotation(glm::quat(Vector3(0.3f, -0.5f, 0.1f)));
    Camera& camera = eye.Add<Camera>();
    for (bool perspective : {true, false}) {
        for (Vector2 shift : {Vector2(0), Vector2(0.2f, -0.1f)}) {
            // The second area starts at pixel (400, 100), so the pixel (600, 300) lies inside
            // both. A point outside the area would test something else.
            for (const Rect& area : {Rect{{0, 0}, {1, 1}}, Rect{{0.5f, 0.25f}, {1, 1}}}) {
                camera.hasPerspective = perspective;
                camera.lensShift = shift;
                camera.area = area;
                Vector3 point = camera.ScreenToWorld({600, 300, 7});
                Vector3 back = camera.WorldToScreen(point);
                EXPECT_NEAR(back.x, 600, 0.1f);
                EXPECT_NEAR(back.y, 300, 0.1f);
                EXPECT_NEAR(back.z, 7, 0.01f);
            }
        }
    }
}

TEST(Camera, LooksAlongItsAxisWithRightToTheRight) {
    screen().Resize(800, 400);
    Camera& camera = world().Create("test").Add("eye").Add<Camera>();
    EXPECT_EQ(camera.WorldToScreen({0, 0, 5}), Vector3(400, 200, 5));
    EXPECT_GT(camera.WorldToScreen({1, 0, 5}).x, 400);
    EXPECT_GT(camera.WorldToScreen({0, 1, 5}).y, 200);
    // A lens that is shifted to the right looks further right: things move to the left.
    camera.lensShift = {0.25f, 0};
    // A shift of 0.25 is a quarter of the width: 400 - 0.25 * 800 = 200.
    EXPECT_FLOAT_EQ(camera.WorldToScreen({0, 0, 5}).x, 200);
}
