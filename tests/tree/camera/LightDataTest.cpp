#include "core/GameController.h"
#include "support/Stage.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/LightData.h"

using namespace engine;

using namespace game;

namespace {

class LightOfAView : public Stage {
protected:
    LightOfAView() { GameController::camHandler = camera; }

    CameraHandler& camera = CameraHandler::AddTo(scene.Add("rig"));
};

}   // namespace

TEST_F(LightOfAView, GiveBackTheLightThatACutsceneTook) {
    LightData &valley = scene.Add("valley").Add<LightData>(), &cutscene = scene.Add("cutscene").Add<LightData>();
    valley.camBgColor = WHITE;
    valley.Apply();
    cutscene.Apply();
    EXPECT_EQ(camera.cam().backgroundColor, BLACK);
    LightData::RestoreLastSetting();
    EXPECT_EQ(camera.cam().backgroundColor, WHITE);
}
