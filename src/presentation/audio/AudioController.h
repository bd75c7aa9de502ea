#pragma once

#include "core/SimulationOrigin.h"
#include "core/SoundId.h"
#include "presentation/audio/AmbientController.h"
#include "presentation/audio/AudioCatalog.h"
#include "presentation/audio/SfxHandle.h"

namespace game {

// All sounds and music that the player hears. Everybody asks the controller for them by their id:
//
//     AudioController::getSingleton().PlaySfx("pop"_sound);
//
// An id without a sound is silent and logged once. How loud the music is, whether it is muted, and whether somebody
// speaks over it are three things: none of them changes the others.
class AudioController : public engine::Component {
public:
    using SfxHandle = game::SfxHandle;

    static constexpr float MaxBgmVolume = 0.75f;   // the volume until the player chooses another
    static constexpr float DefaultVolume = 1, DefaultPitch = 1, DefaultDelay = 0;
    static constexpr size_t InitialSfxPoolSize = 5;
    static constexpr const char* PrefKey_MuteSFX = "muteSFX";
    static constexpr const char* PrefKey_MuteBGM = "muteBGM";

    // The one controller, which the first call makes. Music and sounds go on when scenes change.
    static AudioController& getSingleton();
    // Called when a scene was left, or memory is short: frees the sounds that don't play.
    static void OnUnloadSceneHandler();

    // -- Sounds. The delay is in seconds of game time. A sound that loops plays silently while effects are muted.

    SfxHandle PlaySfx(SoundId id, float volume = DefaultVolume, float pitch = DefaultPitch, float delay = DefaultDelay,
                      bool loop = false);
    SfxHandle PlaySfx(SfxInfo& sfxInfo, float volume = DefaultVolume, float pitch = DefaultPitch,
                      float delay = DefaultDelay, bool loop = false);
    SfxHandle PlaySfx(engine::AudioClip* clip, float volume = DefaultVolume, float pitch = DefaultPitch,
                      float delay = DefaultDelay, bool loop = false);
    SfxHandle PlayVoiceSfx(SoundId id, float volume = DefaultVolume, float pitch = DefaultPitch,
                           float delay = DefaultDelay, bool loop = false) {
        return PlaySfx(id, volume, pitch, delay, loop);
    }
    SfxHandle PlayVoiceSfx(engine::AudioClip* clip, float volume = DefaultVolume, float pitch = DefaultPitch,
                           float delay = DefaultDelay, bool loop = false) {
        return PlaySfx(clip, volume, pitch, delay, loop);
    }
    // Plays a sound that may come many times at once. A sound that follows the last of its kind too closely is left
    // out, so that five at once are no louder than one.
    void PlayOneOfMany(SoundId id, float volume = DefaultVolume, float delay = DefaultDelay);
    bool HasSfx(std::string_view id) const { return TryGetSfxInfo(id) != nullptr; }
    SfxInfo* TryGetSfxInfo(std::string_view id) const;   // null when there is none

    // Makes a source that belongs to somebody else follow the volume and the mute switch of the effects.
    void RouteSfxSource(engine::AudioSource* source);

    // -- Music

    using AudioCallback = std::function<void()>;
    void PlayBgm(SoundId id, float volume = 1, bool loop = true, float startTime = 0);
    // Plays a track, and calls back once it has played to its end. The track then repeats, unless `callback` plays
    // another.
    void PlayBgmWithCallback(SoundId id, AudioCallback callback);
    // Plays a track once in place of the present one. Then the music of the place goes on.
    void PlayBgmInterlude(SoundId id);
    // Plays a track for something new in place of the present one, and only a few seconds of it if it has short takes.
    void PlayFanfare(SoundId id);
    void StopBgm();
    // The id of the track that belongs to this place and to what the player has reached.
    std::string GetIDForBgm();
    // Plays the track of a thing in the Beyond, by the thing's type. Unless forced to, the track doesn't replace one
    // that plays.
    void PlayBeyondGeneratorSong(std::string_view type, bool forcePlay);
    bool raveMusicPlaying = false;   // the music of the place waits for ResumeMusic
    void ResumeMusic();
    // What the present track counts as: "bgm08" and "bgm09" are other takes of "bgm04" and "bgm05". The jukebox has
    // them as pieces of their own.
    std::string CurrentBgmID() const;
    engine::Ref<AmbientController> ambientController;

    // -- Jukebox

    static bool IsJukeboxTypeOwned(SfxInfo::JukeBoxType type);
    static bool IsJukeboxTrackOwned(const SfxInfo* track) { return track && IsJukeboxTypeOwned(track->jukeBoxType); }
    static std::vector<std::string> GetJukeboxTrackIDs();   // the tracks that the player owns, in their order
    static SfxInfo::IconType GetIconType(std::string_view trackID);
    const SfxInfo* GetPlayingJukeboxTrack() const;   // null while something else plays
    double GetBGMTime() const;                       // the place in that track, in seconds
    double GetBGMLength() const;

    // -- The sound of music

    void FadeBgmVolume(float targetVol, float duration);
    void DuckMusicForVO();   // makes music quieter, since somebody speaks
    void UnDuckMusicForVO();
    void EffectsOn();   // makes music dull, as through a wall
    void EffectsOff();
    void EffectsMusicOn();   // makes music thin and dull, as from another time
    void EffectsMusicOff();

    // -- Volumes from 0 to 1, and mute switches

    float BgmVolume() const { return bgmVol; }   // the volume that counts when music isn't muted
    bool IsBgmMuted() const { return isBgmMuted; }
    void SetBgmMuted(bool muted);   // when unmuted, music is as loud as before
    void SetBgmFromSlider(float volume);
    float SfxVolume() const { return isSfxMuted ? 0 : sfxVolume; }
    bool IsSfxMuted() const { return isSfxMuted; }
    void SetSfxMuted(bool muted);
    void SetSfxFromSlider(float volume);
    void LoadPreferences();   // takes volumes and switches as the preferences have them
    engine::Event<> OnVolumesChanged;

    // Mutes everything while a full-screen ad plays.
    void AdStart();
    void AdFinished();

    // --- For tests and tools

    const std::string& PrevBgmID() const { return prevBgmID; }

private:
    void Init();
    void LoadSfxPreferences();
    void ApplySfxVolume();
    void ApplyBgmVolume();
    SfxEntry& CreateSFXPoolEntry();
    SfxEntry& GetFreeSfx();
    SfxEntry& Prepare(engine::AudioClip& clip, float volume, float pitch, bool loop);
    SfxHandle PlaySimultaneousSfx(SfxInfo& sfxInfo, float volume, float pitch, float delay, bool loop);
    engine::Routine StartTogether(std::vector<SfxHandle> handles, float delay);
    void AudioFinished();
    void WaitForEndOfTrack(AudioCallback callback);
    engine::Routine CallAtEnd(engine::Duration length, AudioCallback callback);
    int64_t NextSfxId();
    void ReleaseCachedAudio();

    bool IsRefused(bool loop) const { return !loop && (isSfxMuted || adAudioMuted); }

    inline static engine::Ref<AudioController> singleton;
    inline static int64_t sfxIdCounter = 0;

    std::set<std::string, std::less<>> missing;           // ids that were asked for in vain
    std::map<std::string, double, std::less<>> streams;   // when PlayOneOfMany last played a sound, by id
    std::vector<std::unique_ptr<SfxEntry>> sfxPool;
    float sfxVolume = 1;
    bool isSfxMuted = false, adAudioMuted = false;

    engine::AudioSource* bgmSource = nullptr;
    engine::RoutineHandle endOfTrack;
    std::string prevBgmID, playedBgmID;
    float bgmVol = MaxBgmVolume, trackVolume = 1, duckVolume = 1;
    bool isBgmMuted = false;
    float lowPassCutoff = 1369;
    engine::Tween fading, ducking;
};

// Chooses the music of a simulation other than the main one: `choose` is asked for the id of each new track. Each such
// simulation's room has one of these at file scope.
struct RegisterMusic {
    RegisterMusic(SimulationOrigin simulation, std::string (*choose)());
};

}   // namespace game
