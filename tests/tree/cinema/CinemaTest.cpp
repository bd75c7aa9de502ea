#include "engine/render/Camera.h"
#include "gallery/effects/CameraHelpers.h"
#include "support/Stage.h"
#include "tree/cinema/BallTalk.h"
#include "tree/cinema/CinemaController.h"
#include "tree/cinema/FutureBreachCameraEffects.h"
#include "tree/cinema/ScreenHold.h"
#include "ui/UIManager.h"

using namespace engine;
using namespace game;

namespace {

class Cinema : public Stage {
protected:
    Camera& camera = scene.Add("eye").Add<Camera>();
    ScreenEffects& effects = camera.effects;
};

}   // namespace

TEST_F(Cinema, ABurstOfGlitchEndsOneThatBeganAfterIt) {
    cinema().MinorEffect3(0.3_s);
    Pass(0.2);
    cinema().MinorEffect3(2_s);
    Pass(0.05);
    EXPECT_GT(effects.glitch.strength, 0);
    Pass(0.15);
    EXPECT_EQ(effects.glitch.strength, 0);
}

TEST_F(Cinema, TheGlitchOfARebootTakesTheFormsThatASceneAsksFor) {
    auto& glitch = cinema().glitch();
    cinema().TriggerFirstPrestigeGlitchEffect();
    cinema().EndExtraGlitchEndingImpact();
    EXPECT_TRUE(glitch.IsEnabled() && glitch.EnableBlockGlitch);
    EXPECT_EQ(glitch.HorizontalResolution, 300);
    cinema().EndFirstLevelGlitch();
    EXPECT_FALSE(glitch.EnableBlockGlitch);
    EXPECT_EQ(glitch.HorizontalResolution, 400);
    cinema().DisableFirstPrestigeGlitchEffect();
    EXPECT_FALSE(glitch.IsEnabled());
}

TEST_F(Cinema, PulsesFadeAndLeaveThePictureAsItWas) {
    effects.vignette.aberration = 3;
    FutureBreachCameraEffects& pulses = cinema().pulses();
    pulses.Pulse(1_s, 10, 0.1f, true);
    Pass(0.5);
    EXPECT_NEAR(effects.vignette.aberration, 8, 0.01);
    EXPECT_NEAR(effects.inversion, 0.5, 0.01);
    EXPECT_NE(camera.beforeDraw(camera.Projection()), camera.Projection());

    pulses.Pulse(0.2_s, 20, 0, false);
    EXPECT_EQ(effects.vignette.aberration, 23);
    pulses.HoldInversion();
    Pass(0.3);
    EXPECT_EQ(effects.vignette.aberration, 3);
    EXPECT_FALSE(camera.beforeDraw);
    EXPECT_EQ(effects.inversion, 1);
    pulses.ReleaseInversion();
    EXPECT_EQ(effects.inversion, 0);
}

TEST_F(Cinema, AHoldPutsBackAllThatASequenceDidToThePicture) {
    effects.bloom.strength = 0.5f;
    {
        ScreenHold screen;
        screen.Effects().bloom.strength = 3;
        screen.Effects().vortex.angle = 10;
        cinema().TriggerFirstPrestigeGlitchEffect();
        cinema().pulses().Pulse(5_s, 10, 0.1f, true);
        ui().black->SetColor(WHITE);
        Frame();
    }
    Frame();
    EXPECT_EQ(effects.bloom.strength, 0.5f);
    effects.bloom.strength = 0;
    EXPECT_FALSE(effects.Any());
    EXPECT_EQ(ui().black->GetColor().a, 0);
}

TEST_F(Cinema, TheBallComesBackToItsSizeHoweverOftenItIsInterrupted) {
    BallTalk& talk = BallTalk::AddTo(scene.Add("stage"));
    Frame();
    for (int i = 0; i < 3; ++i) {
        talk.Talk();
        Pass(0.15);
    }
    EXPECT_GT(talk.ball->Scale().x, 1);
    talk.ballLeave();
    Pass(4.2);
    EXPECT_EQ(talk.ball->Scale(), Vector3(1));
    EXPECT_EQ(talk.wire->Scale(), Vector3(1));
}

TEST_F(Cinema, AChattyBallIsSilentWhileAWorldRuns) {
    BallTalk& talk = BallTalk::AddTo(scene.Add("stage"), BallTalk::SCREEN, BallTalk::Role::Chatty);
    Pass(2.2);
    EXPECT_EQ(talk.ball->Scale(), Vector3(1));
    talk.byPassTalkHack = true;
    Pass(4.05);
    EXPECT_GT(talk.wire->Scale().x, 1);
}

TEST_F(Cinema, TheScreensAreAwayWhileATransitionCameraIsOn) {
    SceneObject& screens = ui().object();
    camera.object().Add<MagicCutsceneFixer>([](MagicCutsceneFixer& fixer) { fixer.bCaseTransitionCamera = true; });
    EXPECT_FALSE(screens.IsActive());
    camera.object().SetActive(false);
    EXPECT_TRUE(screens.IsActive());
}
