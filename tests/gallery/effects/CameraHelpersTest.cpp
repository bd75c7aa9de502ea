/*
 * Tests components that follow, shift or drag the camera, on a stage with a real CameraHandler.
 * The fixture makes that handler the game's current one, so components that look for it there find
 * the rig of this test. Each test moves the camera or sends pointer events, lets frames run, and
 * then compares places and scales.
 */
#include "gallery/effects/CameraHelpers.h"

#include "core/GameController.h"
#include "engine/render/Screen.h"
#include "gallery/effects/DraggedCameras.h"
#include "support/Stage.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;
using namespace game;

namespace {

class CameraHelpers : public Stage {
protected:
    // The member camera is already made when this body runs, as members are initialised first.
    CameraHelpers() { GameController::camHandler = camera; }

    CameraHandler& camera = CameraHandler::AddTo(scene.Add("rig"));
};

}   // namespace

TEST_F(CameraHelpers, PutThingsWhereTheCameraIsAndLetThemGrowWithTheWayThere) {
    camera.SetCamDistance(40);
    SceneObject &backdrop = scene.Add("backdrop"), &beacon = scene.Add("beacon");
    backdrop.Add<PlaceAtCameraLate>().LerpMask = {1, 0, 0.5f};
    beacon.Add<ScaleObjectByCamDistance>([](ScaleObjectByCamDistance& scale) { scale.maxDist = 110; });
    // The camera stands at (way, 7, -40). The mask takes all of x, nothing of y and half of z,
    // which puts the backdrop at (way, 0, -20). The beacon grows from 1 at distance 10 to 10 at
    // maxDist 110, so size 5.5 belongs to distance 60.
    for (auto [way, size] : {std::pair(30.f, 5.5f), {0.f, 4.f}, {1000.f, 10.f}}) {
        camera.PlaceAt({way, 7, 0});
        camera.CompleteSmoothMovement();
        beacon.SetPosition(camera.cam().object().WorldPosition() + Vector3(0, 0, 10 + (size - 1) / 9 * 100));
        Frame();
        EXPECT_NEAR(glm::distance(backdrop.Position(), Vector3(way, 0, -20)), 0, 1e-3f);
        EXPECT_NEAR(beacon.Scale().x, size, 1e-3f);
    }
}

TEST_F(CameraHelpers, MakeTheCameraStepAsideWhileSomethingIsShown) {
    SceneObject& panel = scene.Add("panel");
    panel.Add<SetCameraOffsets>([](SetCameraOffsets& offsets) { offsets.landscape = offsets.portrait = {0.1f, 0}; });
    // The second false makes sure that an offset already withdrawn isn't withdrawn again.
    for (bool isShown : {true, false, false, true}) {
        panel.SetActive(isShown);
        Frame();
        EXPECT_FLOAT_EQ(camera.lensShiftOffset.x, isShown ? 0.1f : 0);
    }
}

TEST_F(CameraHelpers, DragACameraTheFasterTheFurtherThePointerIsFromItsPress) {
    SceneObject& eye = scene.Add("eye");
    eye.Add<DragCamera>().outerRight = 3;
    float height = float(screen().height);
    Do({.kind = InputEvent::PointerDown, .position = {5, 0}});
    // A move adds twice the pointer's share of the screen height: 0.5, then 1, then 2. That ends
    // at 3.5, past the limit of 3, and there the eye stays.
    for (auto [pointer, place] : {std::pair(0.25f, 0.5f), {0.5f, 1.5f}, {1.f, 3.5f}, {1.f, 3.5f}, {0.f, 3.5f}}) {
        Do({.kind = InputEvent::PointerMove, .position = {5, pointer * height}});
        EXPECT_NEAR(eye.Position().y, place, 1e-3f) << pointer;
    }
    Do({.kind = InputEvent::PointerUp, .position = {5, 0}});
}

TEST_F(CameraHelpers, DragACameraSoThatTheWorldStaysUnderThePointer) {
    SceneObject& eye = camera.cam().object();
    // The handler would otherwise place the camera itself and undo the drag.
    camera.SetEnabled(false);
    eye.SetWorldPosition({0, 0, -20});
    eye.Add<CameraDragMove>();
    Frame();
    // The press is at the middle of the picture, where the world's origin is seen, so after the
    // drag the origin must be seen at pulled.
    Vector2 press = camera.cam().PictureSize() * 0.5f, pulled = press + Vector2(100, 30);
    Do({.kind = InputEvent::PointerDown, .position = press});
    Do({.kind = InputEvent::PointerMove, .position = pulled});
    EXPECT_NEAR(glm::distance(Vector2(camera.cam().WorldToScreen({0, 0, 0})), pulled), 0, 0.5f);
    Do({.kind = InputEvent::PointerUp, .position = pulled});
    // A press of the right button takes the eye back to where it stood before the drag.
    Do({.kind = InputEvent::PointerDown, .pointer = RIGHT_BUTTON, .position = pulled});
    EXPECT_NEAR(glm::distance(eye.WorldPosition(), Vector3(0, 0, -20)), 0, 1e-3f);
    Do({.kind = InputEvent::PointerUp, .pointer = RIGHT_BUTTON, .position = pulled});
}
