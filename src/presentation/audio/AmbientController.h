#pragma once

#include "core/GameScene.h"
#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"

namespace game {

// Plays long quiet clips, which fade into one another, in the Beyond between two pieces of music. Anywhere else it does
// nothing.
class AmbientController : public engine::Component {
public:
    static bool IsWanted() { return GameScene::IsBeyond(); }

    void Init();
    void InitAmbientMusic();   // begins anew with the clips
    void FadeInMaster();
    void FadeOutMaster();
    void StopAllAmbientSources();

    void UpdateAmbientVolumeFromSlider(float sliderValue);   // the volume of all music, from 0 to 1
    void SetMuted(bool muted);

private:
    // Fades one volume of the mixer. Each volume has its own, so that no fade cuts another short.
    struct Fader {
        std::string volume;
        engine::Tween fade;
    };
    struct Player {
        engine::AudioSource* source = nullptr;
        Fader fader;
    };
    struct Song {
        engine::AudioClip* clip;
        float volume;
    };
    using Set = std::vector<Song>;

    void Fade(Fader& fader, float to, engine::Duration duration);
    void NextSong();
    void SwapSet();
    void Play(Player& player);

    std::vector<Set> sets;
    const Set* currentSet = nullptr;
    std::array<Player, 2> players;
    size_t live = 0;
    Fader master{"MasterVol", {}}, mute{"MuteVol", {}};
    float musicVolume = 1;
    bool isMasterUp = false, isMuted = false;
    engine::Tween nextSong, nextSet, stopping;
};

}   // namespace game
