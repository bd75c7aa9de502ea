/*
 * Tests pulses, blinks and particle controls by letting set spans of time pass and comparing
 * colours, scales or particles with values worked out by hand. Where a pulse can be evaluated for
 * a given time, that is asked directly, without a frame. The fixture gives each test a canvas for
 * images; things in the world go to the stage's scene.
 */
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldDrawer.h"
#include "gallery/effects/Glows.h"
#include "gallery/effects/ParticleControls.h"
#include "gallery/effects/SparePulses.h"
#include "presentation/effects/light/Pulses.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class GalleryLights : public Stage {
protected:
    Image& AddImage() { return AddRect(canvas, "image").object().Add<Image>(); }
    Canvas& canvas = AddCanvas(scene, "canvas");
};

TEST_F(GalleryLights, PulsesWithATimingOfTheirOwn) {
    struct Case {
        double time;
        float period, length, value;
    };
    // A pulse peaks in the middle of its length and is 0 for the rest of the period, and time -3.6
    // wraps to 0.4. A length of 9 is cut to the period of 2 and peaks at 1. With period and length
    // 0 it still peaks at 0.005, as if both were 0.01.
    for (auto [time, period, length, value] :
         {Case{0, 4, 0.8f, 0}, {0.4, 4, 0.8f, 1}, {1, 4, 0.8f, 0}, {-3.6, 4, 0.8f, 1}, {1, 2, 9, 1}, {0.005, 0, 0, 1}})
        EXPECT_NEAR(PulseUIImage::EvaluatePulse(time, period, length), value, 1e-4f) << time;

    PulseSprite sprite;
    sprite.pulseSpeed = glm::pi<float>();   // a second for each ramp
    sprite.maxPulseDuration = 2;
    sprite.minPulseDuration = 1;
    // A round lasts 5 seconds: 1 up, 2 at the top, 1 down, 1 at the bottom. It starts halfway up,
    // so the top lasts from 0.5 to 2.5 and the bottom from 3.5 to 4.5.
    for (auto [time, value] : {std::pair{0.0, 0.5f}, {1.5, 1.f}, {3.0, 0.5f}, {4.0, 0.f}, {5.0, 0.5f}})
        EXPECT_NEAR(sprite.EvaluatePulse(time), value, 1e-4f) << time;

    Image& image = AddImage();
    image.object().Add<PulseUIImage>().ConfigureTimedColorPulse(BLACK, WHITE, 4, 0.8f);
    Pass(0.4);
    EXPECT_NEAR(image.GetColor().r, 1, 1e-4f);
}

TEST_F(GalleryLights, AScalePulseLeavesNothingBehindWheneverItIsDisabled) {
    for (double enabledFor : {0.2, 0.8}) {
        auto& pulse = scene.Add("button").Add<PulseObjectScale>();
        Pass(enabledFor);
        // At 0.2 seconds the pulse hasn't grown yet, at 0.8 it has, so disabling is tried in both
        // states.
        EXPECT_EQ(pulse.object().Scale().x > 1, enabledFor > 0.5);
        pulse.SetEnabled(false);
        Pass(0.7);
        EXPECT_EQ(pulse.object().Scale(), Vector3(1));
    }
}

TEST_F(GalleryLights, ABlinkCanBeStartedTwiceAndEndsOpaque) {
    Image& image = AddImage();
    CanvasGroup& group = image.object().Add<CanvasGroup>();
    auto& blink = group.object().Add<AlphaColorPingPongImage>();
    Pass(0.5);
    // Started again while it runs: the blink must go on as a single one, which 0.5 seconds later
    // is near its faintest.
    blink.StartPingPong();
    Pass(0.5);
    EXPECT_NEAR(group.Alpha(), 0.3f, 0.04f);
    blink.StopPingPong();
    Pass(0.5);
    EXPECT_EQ(group.Alpha(), 1);
    blink.img = image;
    // Only the colour is taken over; the alpha of 0.2 must not make the image transparent.
    blink.setColorCallback({0.5f, 0, 0, 0.2f});
    EXPECT_EQ(image.GetColor(), Color(0.5f, 0, 0, 1));
}

TEST_F(GalleryLights, ACircuitParticleKeepsItsDirectionWhenOthersDie) {
    SceneObject& board = scene.Add("board");
    auto& system =
        board.Add<ParticleSystem>([](ParticleSystem& added) { added.rate = 60, added.lifetime = {0.2f, 1}; });
    // Without turns, any change of direction would come from mixing up particles.
    board.Add<CircuitBoardTraceParticles>().turnChance = 0;
    std::map<uint32_t, Vector3> directions;
    for (int frame = 0; frame < 90; ++frame) {
        Frame();
        for (const Particle& particle : system.Particles()) {
            Vector3 way = glm::normalize(particle.velocity);
            // The seed tells a particle apart even when its place in the list shifts. Its first
            // direction is kept and later ones are compared with that.
            ASSERT_LT(glm::distance(directions.try_emplace(particle.seed, way).first->second, way), 1e-4f);
        }
    }
    // More seeds seen than particles alive proves that some did die meanwhile.
    EXPECT_GT(directions.size(), system.Particles().size());
}

TEST_F(GalleryLights, ParticlesHurryForAMomentWhenACameraTurnsToThem) {
    Camera& camera = scene.Add("eye").Add<Camera>();
    SceneObject& fountain = scene.Add("fountain");
    fountain.SetPosition({0, 0, 9});
    auto& system = fountain.Add<ParticleSystem>();
    fountain.Add<Quickstart_PS>();
    for (bool looksAway : {true, false}) {
        camera.object().SetRotation(Euler({0, looksAway ? 180 : 0, 0}));
        // Collecting for the camera is what tells the particles whether they are seen, so it must
        // come before the frame.
        WorldDrawer().Collect(camera);
        Frame();
        EXPECT_EQ(system.timeScale, looksAway ? 1 : 2);
    }
    Pass(0.5);
    EXPECT_EQ(system.timeScale, 1);
}

TEST_F(GalleryLights, ParticlesRunAlongTheirPathToItsEndPoint) {
    SceneObject& end = scene.Add("end");
    end.SetPosition({0, 5, 0});
    for (bool hasMovingEnd : {false, true}) {
        SceneObject& stream = scene.Add("stream");
        // With rate 0 the one particle emitted below is the only one, and at(0) is sure to be it.
        auto& system = stream.Add<ParticleSystem>([](ParticleSystem& added) { added.rate = 0; });
        Particle_Path& follower = hasMovingEnd ? stream.Add<Particle_Path_Moving_End>() : stream.Add<Particle_Path>();
        follower.path = Path::Bezier({{0, 0, 0}, {30, 0, 0}, {60, 0, 0}, {90, 0, 0}});
        follower.endPoint = end;
        Frame();
        system.Emit(1);
        Pass(double(follower.path.PointCount()) - 2, 0.25);
        // The particle ends near endPoint and not at the path's own end at x 90, 1 or 2 short of
        // it in x depending on the kind of follower.
        EXPECT_LT(glm::distance(system.Particles().at(0).position, Vector3(hasMovingEnd ? -1 : -2, 5, 0)), 0.01f);
    }
}
