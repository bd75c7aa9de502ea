#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "items/ItemInfo.h"
#include "presentation/effects/light/Glows.h"
#include "presentation/effects/light/Node_FX_Ref.h"
#include "presentation/effects/light/ParticleControls.h"
#include "presentation/effects/light/Pulses.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class LightEffects : public Stage {
protected:
    Image& AddImage() { return AddRect(canvas, "image").object().Add<Image>(); }
    Canvas& canvas = AddCanvas(scene, "canvas");
};

TEST_F(LightEffects, WhatPulsesIsInStepAndNeverInvisibleEvenWhileTheGameStandsStill) {
    clocks().SetTimeScale(0);
    Image &image = AddImage(), &frame = AddImage();
    image.object().Add<PulseUIImage>();
    frame.SetStyle({.border = Color::Hex(0xff0000)});
    auto& outline = frame.object().Add<PulseOutline>();
    for (auto [passed, alpha] : {std::pair{0.025, 0.2f}, {2.35, 0.6f}, {0.375, 1.f}, {0.75, 0.2f}}) {
        Pass(passed, 0.025);
        EXPECT_NEAR(image.GetColor().a, alpha, 1e-4f);
        EXPECT_EQ(frame.Style().border, Color::Hex(0xff0000, image.GetColor().a));
    }
    outline.Hide();
    Pass(1);
    EXPECT_EQ(frame.Style().border.a, 0);
}

TEST_F(LightEffects, PulsesWithATimingOfTheirOwn) {
    struct Case {
        double time;
        float period, length, value;
    };
    for (auto [time, period, length, value] :
         {Case{0, 4, 0.8f, 0}, {0.4, 4, 0.8f, 1}, {1, 4, 0.8f, 0}, {-3.6, 4, 0.8f, 1}, {1, 2, 9, 1}, {0.005, 0, 0, 1}})
        EXPECT_NEAR(PulseUIImage::EvaluatePulse(time, period, length), value, 1e-4f) << time;

    PulseSprite sprite;
    sprite.pulseSpeed = glm::pi<float>();   // a second for each ramp
    sprite.maxPulseDuration = 2;
    sprite.minPulseDuration = 1;
    for (auto [time, value] : {std::pair{0.0, 0.5f}, {1.5, 1.f}, {3.0, 0.5f}, {4.0, 0.f}, {5.0, 0.5f}})
        EXPECT_NEAR(sprite.EvaluatePulse(time), value, 1e-4f) << time;

    Image& image = AddImage();
    image.object().Add<PulseUIImage>().ConfigureTimedColorPulse(BLACK, WHITE, 4, 0.8f);
    Pass(0.4);
    EXPECT_NEAR(image.GetColor().r, 1, 1e-4f);
}

TEST_F(LightEffects, AScalePulseLeavesNothingBehindWheneverItIsDisabled) {
    for (double enabledFor : {0.2, 0.8}) {
        auto& pulse = scene.Add("button").Add<PulseObjectScale>();
        Pass(enabledFor);
        EXPECT_EQ(pulse.object().Scale().x > 1, enabledFor > 0.5);
        pulse.SetEnabled(false);
        Pass(0.7);
        EXPECT_EQ(pulse.object().Scale(), Vector3(1));
    }
}

TEST_F(LightEffects, ABlinkCanBeStartedTwiceAndEndsOpaque) {
    Image& image = AddImage();
    CanvasGroup& group = image.object().Add<CanvasGroup>();
    auto& blink = group.object().Add<AlphaColorPingPongImage>();
    Pass(0.5);
    blink.StartPingPong();
    Pass(0.5);
    EXPECT_NEAR(group.Alpha(), 0.3f, 0.04f);
    blink.StopPingPong();
    Pass(0.5);
    EXPECT_EQ(group.Alpha(), 1);
    blink.img = image;
    blink.setColorCallback({0.5f, 0, 0, 0.2f});
    EXPECT_EQ(image.GetColor(), Color(0.5f, 0, 0, 1));
}

TEST_F(LightEffects, ATransferSwellsToItsPeakShrinksAwayAndGivesThePictureBack) {
    ItemInfo item{ItemDefinition{}};
    Node_FX_Ref& effect = Node_FX_Ref::AddTo(scene.Add("tile"), nullptr, 1);
    SceneObject& picture = effect.prediction->object();
    Color colour = effect.prediction->GetColor();
    effect.Initialize(item);
    EXPECT_EQ(effect.prediction->GetColor(), Node_FX_Ref::Dim(colour));

    item.dVar4 = 1;
    effect.Refresh(true);
    EXPECT_FALSE(picture.IsActive());
    effect.PlayLocalDissolve(2, 0.25f);
    Pass(0.5);
    EXPECT_TRUE(picture.IsActive());
    EXPECT_NEAR(picture.Scale().x, effect.transferScale, 1e-4f);
    effect.SetTransferProgress(1);
    EXPECT_EQ(picture.Scale().x, 0);

    Pass(1.6);
    EXPECT_EQ(effect.TransferRemaining(), 0);
    EXPECT_FALSE(picture.IsActive());
    EXPECT_EQ(picture.Scale().x, 1);
    EXPECT_EQ(effect.prediction->GetColor(), colour);
    EXPECT_FALSE(effect.dissolveOutParticles->IsAlive());
}

TEST_F(LightEffects, ACircuitParticleKeepsItsDirectionWhenOthersDie) {
    SceneObject& board = scene.Add("board");
    auto& system =
        board.Add<ParticleSystem>([](ParticleSystem& added) { added.rate = 60, added.lifetime = {0.2f, 1}; });
    board.Add<CircuitBoardTraceParticles>().turnChance = 0;
    std::map<uint32_t, Vector3> directions;
    for (int frame = 0; frame < 90; ++frame) {
        Frame();
        for (const Particle& particle : system.Particles()) {
            Vector3 way = glm::normalize(particle.velocity);
            ASSERT_LT(glm::distance(directions.try_emplace(particle.seed, way).first->second, way), 1e-4f);
        }
    }
    EXPECT_GT(directions.size(), system.Particles().size());
}

TEST_F(LightEffects, ParticlesRunAlongTheirPathToItsEndPoint) {
    SceneObject& end = scene.Add("end");
    end.SetPosition({0, 5, 0});
    for (bool hasMovingEnd : {false, true}) {
        SceneObject& stream = scene.Add("stream");
        auto& system = stream.Add<ParticleSystem>([](ParticleSystem& added) { added.rate = 0; });
        Particle_Path& follower = hasMovingEnd ? stream.Add<Particle_Path_Moving_End>() : stream.Add<Particle_Path>();
        follower.path = Path::Bezier({{0, 0, 0}, {30, 0, 0}, {60, 0, 0}, {90, 0, 0}});
        follower.endPoint = end;
        Frame();
        system.Emit(1);
        Pass(double(follower.path.PointCount()) - 2, 0.25);
        EXPECT_LT(glm::distance(system.Particles().at(0).position, Vector3(hasMovingEnd ? -1 : -2, 5, 0)), 0.01f);
    }
}
