#include "tree/camera/CameraHandlerTarget.h"

#include "core/GameController.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointers.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "gallery/effects/CameraHelpers.h"
#include "support/Stage.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraReticule.h"
#include "ui/UIManager.h"

using namespace game;
using namespace engine;

namespace {

class CameraTargets : public Stage {
protected:
    CameraTargets() {
        GameController::camHandler = camera;
        GameController::UI = BuildUI(scene);
        camera.SetCamDistance(50);
        planet.SetPosition({5, 0, 0});
        planet.Add<MeshRenderer>([](MeshRenderer& ball) { ball.mesh = MakeSphere(2, 12); });
        planet.Add<SphereCollider>([](SphereCollider& ball) { ball.radius = 2; });
        Pass(0.5);
    }

    CameraHandler& camera = CameraHandler::AddTo(scene.Add("rig"));
    SceneObject& planet = scene.Add("planet");
};

}   // namespace

TEST_F(CameraTargets, AreWhatTheCameraGoesToWhenTheyAreTapped) {
    auto& target = planet.Add<CameraHandlerTarget>([](CameraHandlerTarget& added) {
        added.followHeight3 = 0;
        added.followCamDist4 = 12;
    });
    CameraReticule& reticule = *ui().reticule;
    EXPECT_EQ(reticule.Target(), nullptr);
    Lock::Hold game = CameraHandlerTarget::allowSelectionGlobal.Forbid();
    Press("planet");
    EXPECT_EQ(camera.focusCHT.Get(), nullptr);
    game.reset();
    ASSERT_TRUE(Press("planet"));
    planet.SetPosition({9, 3, 0});
    Pass(3);
    EXPECT_EQ(reticule.Target(), &target);
    EXPECT_NEAR(glm::distance(camera.GetRootPosition(), planet.WorldPosition()), 0, 0.1) << "it is followed";
    EXPECT_NEAR(camera.CamDistance(), 12, 0.1);

    // The brackets stand around the planet.
    Vector2 middle(camera.cam().WorldToScreen(planet.WorldPosition()));
    Rect area = RectOf(reticule.object()).AreaOnScreen();
    EXPECT_NEAR(glm::distance(area.Center(), middle), 0, 2);
    EXPECT_GT(area.Width(), 100);

    // They light up anew at each choice, also while they still fade after the last one.
    target.ApplyCamSettings();
    Pass(1);
    target.ApplyCamSettings();
    Pass(0.1);
    EXPECT_GT(reticule.object().FindChild("brackets")->Get<Graphic>()->GetColor().a, 0.9);
    planet.Destroy();
    Pass(0.2);
    EXPECT_EQ(reticule.Target(), nullptr);
}

// The camera sets off at once, and others come below the hand.
TEST_F(CameraTargets, AreLeftAloneByADoubleClickOnAnother) {
    auto& target = planet.Add<CameraHandlerTarget>();
    SceneObject& moon = scene.Add("moon");
    moon.Add<SphereCollider>([](SphereCollider& ball) { ball.radius = 2; });
    moon.Add<CameraHandlerTarget>();
    moon.SetPosition({500, 0, 0});
    Frame();
    Vector2 place(camera.cam().WorldToScreen(planet.WorldPosition()));
    for (int click = 0; click < 2; ++click) {
        pointers().Press(LEFT_BUTTON, place);
        Pass(0.1);
        pointers().Release(LEFT_BUTTON, place);
        moon.SetPosition(camera.cam().ScreenToWorld({place, 20}));
        Pass(0.1);
    }
    EXPECT_EQ(camera.focusCHT, &target);
}

TEST_F(CameraTargets, LetTapsThroughToWhatIsWithinThemWhileTheCameraIsThere) {
    auto& target = planet.Add<CameraHandlerTarget>();
    auto& collider = *planet.Get<SphereCollider>();
    planet.Add<CameraHideColliderWhenActive>([&](CameraHideColliderWhenActive& hiding) {
        hiding.cameraHandler = target;
        hiding.cameraHandlerCollider = collider;
    });
    Pass(0.1);
    EXPECT_TRUE(collider.IsEnabled());
    target.ApplyCamSettings();
    Pass(0.1);
    EXPECT_FALSE(collider.IsEnabled());
    camera.PlaceAt({0, 0, 0});
    Pass(0.1);
    EXPECT_TRUE(collider.IsEnabled());
}

TEST_F(CameraTargets, AreStoodForByTheirMarkedMesh) {
    auto& target = planet.Add<CameraHandlerTarget>();
    SceneObject &ring = planet.AddChild("ring"), &shadow = planet.AddChild("shadow");
    auto &ringMesh = ring.Add<MeshRenderer>(), &shadowMesh = shadow.Add<MeshRenderer>();
    EXPECT_EQ(target.GetFirstRenderer(), &shadowMesh) << "the last one";
    shadow.SetActive(false);
    EXPECT_EQ(target.GetFirstRenderer(), &ringMesh);
    planet.Add<CHTImportantRendererMarker>();
    EXPECT_EQ(target.GetFirstRenderer(), planet.Get<MeshRenderer>());
}
