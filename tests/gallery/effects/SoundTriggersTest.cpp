/*
 * Puts sound and animation components on a small stage and checks what they leave behind: recorded
 * sounds, visible objects, log lines and band heights. The visualiser tests hand arrays of 512
 * levels to Follow themselves, so no music has to play. What listens to the bands reacts only when
 * time passes afterwards, so a Pass or Frame has to stand between Follow and the checks.
 */
#include "gallery/effects/SoundTriggers.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/system/DataFile.h"
#include "gallery/effects/AudioVisualiser.h"
#include "presentation/audio/AudioController.h"
#include "presentation/audio/AudioTrace.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

class SoundTriggers : public Stage {
protected:
    // The samples are all zero, so the clip is silent but still counts as a sound when it is
    // started.
    AudioClip chirp{"chirp", std::vector<int16_t>(AudioClip::RATE)};
};

TEST_F(SoundTriggers, QuickClicksDontStammer) {
    AudioController::getSingleton().SetSfxMuted(false);
    AudioTrace::Recording = true;
    auto& button = scene.Add("button").Add<PlaySfxOnClick>([&](PlaySfxOnClick& sound) { sound.clip = &chirp; });
    PointerEvent click;
    // Clicks twice, the given number of seconds apart, and returns how many sounds that added to
    // the trace. A gap of 0.2 gives one sound and 0.3 gives two, so the shortest gap that is heard
    // lies between them.
    auto sounds = [&](double apart) {
        size_t before = AudioTrace::Count();
        for (int i = 0; i < 2; ++i) {
            button.OnPointerDown(click);   // makes no sound: the button waits for the click
            button.OnPointerClick(click);
            Pass(apart);
        }
        // The extra second keeps the last click of one call from silencing the first click of the
        // next.
        Pass(1);
        return AudioTrace::Count() - before;
    };
    EXPECT_EQ(sounds(0.2), 1u);
    EXPECT_EQ(sounds(0.3), 2u);
    AudioTrace::Recording = false;
}

TEST_F(SoundTriggers, AnimationsNameOnlyWhatIsThere) {
    auto& listener = scene.Add("actor").Add<AnimationEventListener>(
        [&](AnimationEventListener& added) { added.spawnObjs = {Ref<SceneObject>(scene.Add("hat"))}; });
    LogWatch log;
    listener.HideObjIdx(0);
    // With one object in spawnObjs only index 0 is valid. Both bad indexes are logged and change
    // nothing, and the text "1 not valid" is also the end of "-1 not valid", so one search counts
    // both.
    listener.ShowObjIdx(1);
    listener.ShowObjIdx(-1);
    EXPECT_FALSE(scene.FindObject("hat")->IsActive());
    EXPECT_EQ(log.Count("1 not valid"), 2);
}

TEST_F(SoundTriggers, ALoudBandStartsAClipWhoseEventsReachTheListener) {
    auto& bands = scene.Add("music").Add<AudioVizController>();
    // Switched off so that the bands change only through Follow.
    bands.SetEnabled(false);
    SceneObject &actor = scene.Add("actor"), &hat = scene.Add("hat");
    actor.Add<AnimationEventListener>([&](AnimationEventListener& added) { added.spawnObj = hat; });
    actor.Add<CharacterAnimControl>([&](CharacterAnimControl& added) { added.audioController = bands; });
    // The actor waits until Check is true, then dances, and halfway through its second the dance
    // calls ShowObj on the listener.
    DataFile clips = DataFile::Parse(
        "clips actor\n\tbool Check\n\tclip wait 1\n\tclip dance 1\n\t\tevent 0.5 ShowObj\n\tgo wait dance when Check",
        "");
    actor.Add<Animator>().SetClips(std::make_shared<ClipSet>(clips.Nodes()[0]));
    Pass(1);
    EXPECT_FALSE(hat.IsActive());
    // Only the first of the 512 levels is 1, the rest are zero. That is enough to start the dance,
    // and one second takes it past its event at 0.5.
    bands.Follow(std::array<float, 512>{1});
    Pass(1);
    EXPECT_TRUE(hat.IsActive());
}

TEST_F(SoundTriggers, BandsRiseAtOnceAndFallSlowly) {
    AudioVizController bands;
    std::array<float, 512> loud{}, silent{};
    loud[0] = 1;
    bands.Follow(silent);
    EXPECT_EQ(bands.Band(0), 0);
    bands.Follow(loud);
    EXPECT_EQ(bands.Band(0), 1);
    EXPECT_EQ(bands.Band(15), 0) << "nothing was heard there";
    // Each number is ten times the whole fall so far. The steps are 0.0005, 0.0006 and 0.00072, so
    // each is 1.2 times the one before.
    for (float fallen : {0.005f, 0.011f, 0.0182f}) {
        bands.Follow(silent);
        EXPECT_NEAR(bands.Band(0), 1 - fallen / 10, 1e-5f);
    }
}

TEST_F(SoundTriggers, ALoudBandMovesAndColoursWhatFollowsIt) {
    auto& bands = scene.Add("music").Add<AudioVizController>();
    bands.SetEnabled(false);
    SceneObject& dancer = scene.Add("dancer");
    // Takes the base class, so the same setup serves both kinds of reactor.
    auto follow = [&](BandReactor& reactor) {
        reactor.audioController = bands;
        reactor.threshold = 0.5f;
    };
    dancer.Add<UnshObjectBehaviour>([&](UnshObjectBehaviour& lamp) {
        follow(lamp);
        lamp.scaleBy = {0, 2, 0};
        lamp.colorStart = BLACK;
    });
    dancer.Add<ParticleBehaviour>(follow);
    auto& lamp = dancer.AddChild("lamp").Add<SpriteRenderer>();
    auto& sparks = dancer.Add<ParticleSystem>();
    for (bool isLoud : {false, true, false}) {
        // The fall starts very slowly, so a single silent call would leave the band far above the
        // threshold of 0.5. At the growth seen in the test above it takes about 30.
        for (int i = 0; i < 60; ++i) bands.Follow(std::array<float, 512>{isLoud ? 1.f : 0.f});
        Frame();
        // At a full band scaleBy adds 2 to the resting height of 1, which makes 3. The last silent
        // round shows that scale, colour and rate all return.
        EXPECT_FLOAT_EQ(dancer.Scale().y, isLoud ? 3 : 1);
        EXPECT_EQ(lamp.GetColor(), isLoud ? WHITE : BLACK);
        EXPECT_FLOAT_EQ(sparks.rate, isLoud ? 10 : 0);
    }
}
