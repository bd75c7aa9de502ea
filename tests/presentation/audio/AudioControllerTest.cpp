#include "presentation/audio/AudioController.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/base/Log.h"
#include "presentation/audio/GameSounds.h"
#include "presentation/audio/SoundPack.h"
#include "support/FreshItems.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

namespace {

class AudioControllerTest : public Stage {
protected:
    AudioControllerTest() {
        PlayerPrefsUtil::DeleteAll();
        Pass(10);   // what earlier tests have played
        AudioController::OnUnloadSceneHandler();
        Frame();
    }

    static AudioController& Audio() { return AudioController::getSingleton(); }
    static size_t PoolSize() {
        size_t count = 0;
        for (auto& child : Audio().object().Children())
            count += child->name == "sfx pool entry" && !child->IsDestroyed();
        return count;
    }

    AudioClip chirp{"chirp", std::vector<int16_t>(AudioClip::RATE)};   // half a second
};

}   // namespace

TEST_F(AudioControllerTest, LoudspeakersAreMadeWhenNeededAndLetGoWithTheScene) {
    for (int i = 0; i < 8; ++i) Audio().PlaySfx(&chirp);
    EXPECT_EQ(PoolSize(), 8u);
    AudioController::OnUnloadSceneHandler();
    EXPECT_EQ(PoolSize(), 8u) << "what can be heard goes on";
    Pass(0.6);
    AudioController::OnUnloadSceneHandler();
    EXPECT_EQ(PoolSize(), 5u);
}

TEST_F(AudioControllerTest, AHandleOfAnEarlierSoundHarmsNoLaterOne) {
    SfxHandle first = Audio().PlaySfx(&chirp);
    Pass(0.6);
    SfxHandle second = Audio().PlaySfx(&chirp);
    EXPECT_FALSE(first.IsValid());
    first.Cancel();
    EXPECT_TRUE(second.IsActive());
    second.Cancel();
    EXPECT_FALSE(second.IsActive());
}

TEST_F(AudioControllerTest, ASoundThatIsCancelledBeforeItsStartNeverStarts) {
    SfxHandle handle = Audio().PlaySfx(&chirp, 1, 1, 0.3f);
    EXPECT_TRUE(handle.IsActive());
    handle.Cancel();
    SfxHandle next = Audio().PlaySfx(&chirp, 1, 1, 1);
    Pass(0.5);
    EXPECT_TRUE(next.IsActive()) << "the same loudspeaker waits for the next sound";
    Pass(1.2);
    EXPECT_FALSE(next.IsActive());
}

TEST_F(AudioControllerTest, MutedEffectsTakeNoLoudspeakerUnlessTheyLoop) {
    Audio().SetSfxFromSlider(0.4f);
    Audio().SetSfxFromSlider(0);
    EXPECT_TRUE(Audio().PlaySfx(&chirp).WasHandleCancelled());
    SfxHandle loop = Audio().PlaySfx(&chirp, 1, 1, 0, true);
    Pass(2);
    EXPECT_TRUE(loop.IsActive());
    Audio().SetSfxMuted(false);
    EXPECT_FLOAT_EQ(Audio().SfxVolume(), 0.4f);
}

TEST_F(AudioControllerTest, LayersThatWaitAreFreedWhenTheirStartIsCutShort) {
    SfxInfo chord;
    chord.variationMode = SfxInfo::VariationMode::Simultaneous;
    chord.clips = {&chirp, nullptr, &chirp};
    SfxHandle waiting = Audio().PlaySfx(chord, 1, 1, 5);
    EXPECT_TRUE(waiting.IsActive());
    Audio().StopRoutines();
    EXPECT_FALSE(waiting.IsActive());

    SfxHandle played = Audio().PlaySfx(chord);
    Pass(0.3);
    EXPECT_TRUE(played.IsActive());
    Pass(0.4);
    EXPECT_FALSE(played.IsActive());
}

TEST_F(AudioControllerTest, AStreamOfPurchasesDoesNotRattle) {
    for (int i = 0; i < 60; ++i) {
        Audio().PlayOneOfMany("holdbuy"_sound);
        Frame();
    }
    EXPECT_LE(PoolSize(), 13u);
}

TEST_F(AudioControllerTest, AnUnknownSoundIsSilentAndLoggedOnce) {
    LogWatch log;
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(Audio().PlaySfx(std::string("no such sound")).IsValid());
    EXPECT_EQ(log.Count("no such sound not found"), 1);
}

TEST_F(AudioControllerTest, LevelMuteAndSpeechLeaveEachOtherAlone) {
    EXPECT_FLOAT_EQ(Audio().BgmVolume(), 0.75f);
    Audio().SetBgmFromSlider(0.3f);
    Audio().DuckMusicForVO();
    Audio().DuckMusicForVO();
    Pass(1.5);
    const AudioSource& music = *Audio().Get<AudioSource>();
    EXPECT_FLOAT_EQ(music.Volume(), 0);
    Audio().SetBgmMuted(true);
    Lock::Hold panel = clocks().StandStill();   // the next panel stops the game
    Audio().UnDuckMusicForVO();
    Pass(1.5);
    EXPECT_TRUE(music.IsMuted());
    Audio().SetBgmFromSlider(0.3f);
    EXPECT_FALSE(music.IsMuted());
    EXPECT_FLOAT_EQ(music.Volume(), 0.3f);
}

TEST_F(AudioControllerTest, AStoredMuteHoldsAfterARestart) {
    PlayerPrefsUtil::SetFloat("BgmVolume", 0.5f);
    PlayerPrefsUtil::writeBoolPref("muteBGM", true);
    Frame();
    EXPECT_TRUE(Audio().IsBgmMuted());
    EXPECT_FLOAT_EQ(Audio().BgmVolume(), 0.5f);
}

TEST_F(AudioControllerTest, APackFromTheStoreReplacesTheSoundsOfTheInterface) {
    FreshItems items;
    const SfxInfo* plain = Audio().TryGetSfxInfo("tap");
    ItemInfo& pack = ItemInfo::RegisterMe({.type = "store_sound_pack_cartoon", .startOwned = 1});
    Sound_Pack_Manager::instance().GetCurrentSoundPack();
    EXPECT_EQ(Audio().TryGetSfxInfo("tap")->id, "cartoon/tap");
    EXPECT_EQ(Audio().TryGetSfxInfo("locked")->id, "locked") << "no pack has another one";
    pack.SetOwned(2);   // owned, but put aside
    Sound_Pack_Manager::instance().GetCurrentSoundPack();
    EXPECT_EQ(Audio().TryGetSfxInfo("tap"), plain);
}

TEST_F(AudioControllerTest, MusicFollowsWhatThePlayerHasReached) {
    FreshItems items;
    EXPECT_EQ(Audio().GetIDForBgm(), "bgm02");
    for (auto [item, track] :
         {std::pair("item_sponge", "bgm04"), {"item_lizard", "bgm05"}, {"tech_survival", "bgm03"}}) {
        ItemInfo::RegisterMe({.type = item, .startOwned = 1});
        EXPECT_EQ(Audio().GetIDForBgm(), track) << item;
    }
}

TEST_F(AudioControllerTest, BetweenTwoWorldsOnlyTheRealityEngineIsHeard) {
    FreshItems items;
    GameController::currentViewID = GameViewID::ASCENSION;
    EXPECT_EQ(Audio().GetIDForBgm(), "bgm02");
    Calculator::isAscending = true;
    EXPECT_EQ(Audio().GetIDForBgm(), "bgmMusicBlank");
    Calculator::isAscending = false;
    GameController::currentViewID = GameViewID::NONE;
}

TEST_F(AudioControllerTest, TheJukeboxHasWhatThePlayerOwns) {
    FreshItems items;
    auto has = [](const char* id) { return std::ranges::count(AudioController::GetJukeboxTrackIDs(), id) == 1; };
    EXPECT_TRUE(has("bgm02"));
    EXPECT_FALSE(has("bgm07"));
    ItemInfo::RegisterMe({.type = "store_jukebox_pack_mv", .startOwned = 1});
    EXPECT_TRUE(has("bgm07"));

    EXPECT_EQ(Audio().GetBGMLength(), 999);
    for (const std::string& id : AudioController::GetJukeboxTrackIDs()) {
        Audio().PlayBgm(id);
        EXPECT_EQ(Audio().GetPlayingJukeboxTrack()->id, id);
    }
    Audio().PlayBgm("bgm08"_sound);
    Pass(2);
    EXPECT_NEAR(Audio().GetBGMTime(), 2, 0.1);
    EXPECT_EQ(Audio().CurrentBgmID(), "bgm04") << "elsewhere it counts as the same piece, as the dinosaurs hear it";
}

TEST_F(AudioControllerTest, APieceThatFollowsItselfGoesOn) {
    FreshItems items;
    const AudioSource& music = *Audio().Get<AudioSource>();
    Audio().PlayBgm("bgm03"_sound);
    Audio().PlayBgm("bgm02"_sound, 1, true, 30);
    Audio().PlayBgm("bgm02"_sound, 1, true, 90);
    EXPECT_NEAR(music.Position(), 90, 0.1) << "also while it plays already";
    Audio().PlayBgmInterlude("bgm02"_sound);
    std::string before = Audio().PrevBgmID();
    Pass(music.Clip()->Length() + 5);
    EXPECT_NEAR(music.Position(), 5, 0.1);
    EXPECT_EQ(Audio().PrevBgmID(), before) << "it didn't begin anew";
    ItemInfo::RegisterMe({.type = "item_sponge", .startOwned = 1});
    Pass(music.Clip()->Length());
    EXPECT_EQ(Audio().CurrentBgmID(), "bgm04");
    const AudioClip* first = music.Clip();
    Pass(first->Length() + 1);
    EXPECT_EQ(Audio().CurrentBgmID(), "bgm04");
    EXPECT_NE(music.Clip(), first) << "an age that lasts has more than one piece";
}

TEST_F(AudioControllerTest, ShortVisitsHearAllTakesOfAPiece) {
    std::set<const AudioClip*> first;
    for (int visit = 0; visit < 20; ++visit) {
        engine::random().Next();
        AudioController::OnUnloadSceneHandler();
        Audio().PlayBgm("bgm09"_sound);
        first.insert(Audio().Get<AudioSource>()->Clip());
    }
    EXPECT_GT(first.size(), 2u);
}

TEST_F(AudioControllerTest, TheBeyondIsNeverSilent) {
    FreshItems items(SimulationOrigin::Beyond);
    Audio().ambientController->InitAmbientMusic();
    auto isUp = [](const char* player) { return mixer().Volume(player) > -20; };
    Pass(10);
    EXPECT_TRUE(isUp("Ambient1Vol"));
    EXPECT_FALSE(isUp("Ambient2Vol"));
    for (bool second : {true, false, true}) {   // at 11, 33 and 55 s
        Pass(5.5);
        EXPECT_EQ(isUp("Ambient2Vol"), second);
        EXPECT_EQ(isUp("Ambient1Vol"), !second);
        Pass(16.5);
    }
    Audio().PlayBeyondGeneratorSong("a type without music", true);
    Pass(5);
    EXPECT_GT(mixer().Volume("MasterVol"), -10) << "nothing takes the place of the ambience";
    Audio().PlayBeyondGeneratorSong("s_mars", true);
    EXPECT_EQ(Audio().CurrentBgmID(), "bgm12");
    Pass(5);
    EXPECT_EQ(mixer().Volume("MasterVol"), -80);
    Pass(audioCatalog().Find("bgm12")->clip->Length() + 5);
    EXPECT_GT(mixer().Volume("MasterVol"), -10) << "the ambience is back";
}

TEST_F(AudioControllerTest, AmbienceComesSlowlyAndStaysInTheBeyond) {
    const AudioSource& first = *Audio().object().FindChild("Ambient1")->Get<AudioSource>();
    {
        FreshItems items(SimulationOrigin::Beyond);
        Audio().ambientController->InitAmbientMusic();
        Pass(1);
        Audio().PlayBgm("bgm_beyond_noise_brown_lowpass"_sound);
        Pass(0.5);
        EXPECT_LT(mixer().Volume("MasterVol"), -8) << "music that begins doesn't cut its fade short";
        EXPECT_TRUE(first.IsPlaying());
    }
    FreshItems items;
    Pass(25);
    EXPECT_FALSE(first.IsPlaying());
}
