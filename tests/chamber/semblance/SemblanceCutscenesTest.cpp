#include "chamber/semblance/SemblanceCutscenes.h"

#include <gtest/gtest.h>

#include "core/GameController.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "prestige/reboot/RecoveryShow.h"
#include "prestige/rules/RealityReboot.h"
#include "support/WholeGame.h"
#include "tree/camera/CameraHandler.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace game;

namespace {

class SemblanceCutscenes : public WholeGame {
protected:
    // Each line takes a tap to complete it, and one to end it. The answer comes below the last one.
    void ReadLinesAndConfirm(int lines) {
        for (int i = 0; i < 2 * lines; ++i) {
            ASSERT_TRUE(engine::Press("semblance line")) << i;
            Pass(0.5, 0.125);
        }
        EXPECT_FALSE(UIManager::IsInputEnabled);
        ASSERT_TRUE(engine::Press("w_ok"));
    }
};

}   // namespace

TEST_F(SemblanceCutscenes, ShowANewcomerTheRealityEngineBeforeItPays) {
    OpenWithoutScene();
    AssendReset::BigResetWithoutTransition();
    Close();
    readsUnaskedPanels = true;
    Open();
    Pass(7, 0.125);
    EXPECT_FALSE(Recovery::IsRecoveryRunning());
    engine::Vector3 atTheSemblance = GameController::camHandler->GetRootPosition();
    engine::input().Add({.kind = engine::InputEvent::KeyDown, .key = engine::Key::W});
    Pass(0.25, 0.125);
    engine::input().Add({.kind = engine::InputEvent::KeyUp, .key = engine::Key::W});
    EXPECT_LT(glm::distance(GameController::camHandler->GetRootPosition(), atTheSemblance), 0.1f);
    ASSERT_NO_FATAL_FAILURE(ReadLinesAndConfirm(3));
    Pass(5.5, 0.125);
    EXPECT_TRUE(Recovery::IsRecoveryRunning());
    EXPECT_EQ(ui().hud->GetState(), HudState::Minimized);
}

TEST_F(SemblanceCutscenes, WelcomeAPlayerBackAndLeadToTheEarth) {
    Open();
    OpenTree();
    engine::Ref<RuzizudedCutscene> cutscene = RuzizudedCutscene::Show(engine::world().Active());
    Pass(1.5, 0.125);
    ASSERT_TRUE(engine::Press("semblance line"));
    Pass(2.25, 0.125);
    ASSERT_NO_FATAL_FAILURE(ReadLinesAndConfirm(4));
    Pass(6, 0.125);
    EXPECT_FALSE(cutscene);
    EXPECT_EQ(GameController::currentViewID, GameViewID::EARTH);
    EXPECT_TRUE(UIManager::IsInputEnabled);
}
