#include "tree/camera/CameraHandler.h"

#include "support/Stage.h"
#include "tree/camera/CamShake.h"
#include "tree/camera/CameraControllerUtil.h"

using namespace game;
using namespace engine;

namespace {

class CameraRig : public Stage {
protected:
    CameraHandler& camera = CameraHandler::AddTo(scene.Add("rig"));
};

}   // namespace

TEST_F(CameraRig, TurnsTheShorterWay) {
    camera.SetRotateY(350);
    camera.RotateY(10, 0.3f);
    for (int i = 0; i < 60; ++i) {
        Frame();
        float yaw = std::fmod(camera.GetRotation().y, 360.f);
        EXPECT_TRUE(yaw >= 349.9f || yaw <= 10.1f) << yaw;
    }
    EXPECT_NEAR(std::fmod(camera.GetRotation().y, 360.f), 10, 0.5);
}

TEST_F(CameraRig, ArrivesSoftlyAndLooksAtItsRoot) {
    camera.SetCamDistance(20);
    camera.SetViewHeight(5);
    camera.PanTo({10, 0, 0}, 0.3f);
    Pass(0.1);
    EXPECT_GT(camera.GetRootPosition().x, 0);
    EXPECT_LT(camera.GetRootPosition().x, 9);
    Pass(3);
    EXPECT_NEAR(camera.GetRootPosition().x, 10, 0.01);
    Vector3 forward = camera.cam().object().WorldRotation() * Vector3(0, 0, 1);
    Vector3 wanted = glm::normalize(camera.GetRootPosition() - camera.cam().object().WorldPosition());
    EXPECT_GT(glm::dot(forward, wanted), 0.9999f);
}

TEST_F(CameraRig, StaysWhereItsOrbitStopped) {
    camera.orbitSpeed = 2;
    Pass(1, 0.02);
    EXPECT_NEAR(camera.GetRotation().y, 120, 1);   // whatever the frame rate
    camera.StopOrbitAtCurrentRotation();
    float yaw = camera.GetRotation().y;
    Pass(1);
    EXPECT_NEAR(camera.GetRotation().y, yaw, 0.01);
}

TEST_F(CameraRig, ReturnsToItsOwnPlaceAfterItHasFollowedSomething) {
    camera.PlaceAt({1, 0, 0});
    SceneObject& bird = scene.Add("bird");
    bird.SetPosition({30, 0, 0});
    camera.goFollowing = bird;
    Pass(3);
    EXPECT_NEAR(camera.GetRootPosition().x, 30, 0.01);
    bird.Destroy();
    Pass(3);
    EXPECT_NEAR(camera.GetRootPosition().x, 1, 0.01);
}

TEST_F(CameraRig, ShakesAtOnceWhenThereIsNoTimeToChange) {
    camera.shake().LerpValues(2, 0.5f, Duration());
    Frame();
    EXPECT_EQ(camera.shake().intensity, 2);
    EXPECT_EQ(camera.shake().moveRange, 0.5f);
}

TEST(SpinCamera, KeepsThePitchAboveOrBelowTheHorizon) {
    using Quill::CameraLogic::CameraControllerUtil::CalculateSpinCamera;
    constexpr Vector4 SPACE(0, 77, 283, 380);
    struct Case {
        float from, by, to;
    };
    for (auto [from, by, to] : {Case{70, 30, 77}, Case{0, -30, 330}, Case{300, -100, 283}, Case{10, 5, 15}}) {
        EXPECT_NEAR(CalculateSpinCamera({by, 0}, {from, 0, 0}, SPACE).x, to, 1e-3) << from << " by " << by;
    }
    using Quill::CameraLogic::CameraControllerUtil::ClampAngle;
    EXPECT_EQ(ClampAngle(-30, 0, 340), 330);
    EXPECT_EQ(ClampAngle(400, 0, 30), 30);
}
