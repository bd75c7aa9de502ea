#include "core/Constants.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/sound/AudioSource.h"
#include "events/garden/GardenProps.h"
#include "events/garden/MusicStage.h"
#include "presentation/audio/AudioController.h"
#include "support/worlds/InEvent.h"
#include "tree/gardens/reveal/UINewLifeController.h"

namespace game {
namespace {

using namespace engine;

class MusicEvent : public InEvent {
protected:
    static AudioController& Audio() { return AudioController::getSingleton(); }
    MusicEventLightController& OpenStage() {
        OpenScene("music");
        Constants::SkipCutscenes = true;
        EXPECT_TRUE(Tap("Garden"));
        return *FindLoaded<MusicEventLightController>();
    }
};

TEST_F(MusicEvent, EachRevealBringsTheNextVersionOfThePiece) {
    OpenScene("music");
    EXPECT_EQ(Audio().CurrentBgmID(), "bgmMusicBlank");
    for (auto [item, track] : {std::pair("g_notes", "bgmMusic"),
                               {"g_sound_waves", "bgmMusic2"},
                               {"g_just_a_theory", "bgmMusic3"},
                               {"g_innovation", "bgmMusic4"},
                               {"g_instruments", "bgmMusic5"},
                               {"g_inventions", "bgmMusic6"},
                               {"g_history", "bgmMusic7"},
                               {"r_end", "bgmMusic7"}}) {
        SCOPED_TRACE(item);
        Buy(fmt::format("lte_music_{}", item));
        auto& card = UINewLifeController::newLifeInstance;
        auto isConfirmed = [&] { return card && card->TryClickOK(); };
        // A card about the second currency keeps the fourth reveal waiting, and its music with it.
        for (int step = 0; !isConfirmed() || Audio().CurrentBgmID() != track; ++step, Pass(0.5, 0.1))
            ASSERT_LT(step, 40);
        Pass(1.5, 0.1);
    }

    SaveSystem::SaveGame();
    Open("EventGame");
    Pass(1);
    EXPECT_EQ(Audio().CurrentBgmID(), "bgmMusic7");
}

TEST_F(MusicEvent, APieceThatARevealBeginsIsHeardToItsEnd) {
    OpenScene("music");
    Pass(100, 0.5);
    Buy("lte_music_g_history");
    Pass(60, 0.5);
    EXPECT_NEAR(Audio().Get<AudioSource>()->Position(), 60, 3) << "and doesn't end when the one before would have";
}

TEST_F(MusicEvent, ARevealLooksFromTheSideOnWhichTheInstrumentStands) {
    OpenScene("music");
    Buy("lte_music_g_sound_waves");
    Pass(1);
    Vector3 eye = Camera::Main()->object().WorldPosition();
    EXPECT_LT(FindLoadedObject("fork")->WorldPosition().x, 0);
    EXPECT_LT(eye.x, -3);
    EXPECT_LT(eye.z, 0) << "in front of the stage";
}

TEST_F(MusicEvent, EachPartOfTheStageWaitsForThoseBeforeIt) {
    MusicEventLightController& stage = OpenStage();
    using Shown = std::array<bool, 3>;
    for (auto [part, shown] : {std::pair(&stage.ring, Shown{false, false, false}),
                               {&stage.notes, Shown{true, false, false}},
                               {&stage.bars, Shown{true, true, true}}}) {
        part->info->SetOwned(1);
        Frame();
        EXPECT_EQ((Shown{stage.notes.object->IsActive(), stage.bars.object->IsActive(), stage.ring.object->IsActive()}),
                  shown);
    }
}

TEST_F(MusicEvent, TheLightGoesThroughItsColoursOnceItIsPluggedIn) {
    MusicEventLightController& stage = OpenStage();
    const Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};
    stage.colors = {RED, GREEN, BLUE};
    stage.targetColor = BLACK;
    stage.interval = 1;
    stage.lerp = false;
    const Color &light = Light::Sun()->color, usual = light;
    Pass(2, 0.1);
    EXPECT_EQ(light, usual);

    Buy("lte_music_r_electricity");
    auto flashesOf = [&](int frames) {
        std::vector<Color> flashes;
        for (; frames > 0; --frames) {
            Frame(0.07);
            if (light != BLACK) flashes.push_back(light);
        }
        return flashes;
    };
    EXPECT_EQ(flashesOf(58), (std::vector{GREEN, BLUE, RED, GREEN})) << "for one frame each";

    stage.lerp = true;
    flashesOf(7);
    EXPECT_NEAR(light.g, 0.5, 0.1) << "half a second after it";
}

TEST_F(MusicEvent, AnInstrumentPaysSongsAtEveryTapAndPlaysOnceASecond) {
    OpenStage();
    Buy("lte_music_g_just_a_theory");
    Frame();
    const auto& notes = FindLoadedObject("harp")->Get<SpawnNotes>()->notes;
    for (auto [after, rising] : {std::pair(0.0, 5u), {0.5, 5u}, {0.6, 10u}}) {
        Pass(after);
        BigNumber songs = Calculator::bank().b;
        ASSERT_TRUE(Press("harp"));
        EXPECT_GT(Calculator::bank().b, songs);
        EXPECT_EQ(notes->Particles().size(), rising);
    }
}

}   // namespace
}   // namespace game
