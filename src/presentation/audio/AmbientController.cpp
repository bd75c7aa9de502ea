#include "presentation/audio/AmbientController.h"

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "presentation/audio/AudioCatalog.h"

namespace game {

using namespace engine;

namespace {

constexpr Duration CROSS_FADE = 4_s, MASTER_FADE = 4_s, MUTE_FADE = 0.5_s;
constexpr Duration FIRST_SONG = 11_s, SONG = 22_s, FIRST_SET = 69_s, SET = 184_s;
constexpr float LIVE = 0.15f;   // the volume of a player that is heard

}   // namespace

void AmbientController::Init() {
    for (size_t i = 0; i < players.size(); ++i) {
        std::string name = fmt::format("Ambient{}", i + 1);
        players[i].source = &object().AddChild(name).Add<AudioSource>();
        players[i].fader.volume = name + "Vol";
        players[i].source->SetGroup(&mixer().AddGroup(name, {players[i].fader.volume, master.volume, mute.volume}));
        players[i].source->SetLoops(true);
        players[i].source->SetFade(2);
    }
    // The clips of a set share the middle of their ids: "ambience/nebula/1".
    std::map<std::string, Set> found;
    for (auto& [id, sound] : audioCatalog()) {
        if (!id.starts_with("ambience/")) continue;
        Set& set = found[id.substr(0, id.rfind('/'))];
        for (AudioClip* clip : sound.GetAllClips()) set.push_back({clip, sound.volumeMultiplier});
    }
    for (auto& [name, set] : found) sets.push_back(std::move(set));
}

void AmbientController::InitAmbientMusic() {
    if (sets.empty()) return;
    live = 0;
    mixer().SetVolume(master.volume, GainToDecibels(0));
    for (Player& player : players) {
        player.fader.fade.Cancel();
        mixer().SetVolume(player.fader.volume, GainToDecibels(0));
    }
    SwapSet();
    FadeInMaster();
    Play(players[live]);
    nextSong = CallLater(*this, FIRST_SONG, [this] { NextSong(); });
    nextSet = CallLater(*this, FIRST_SET, [this] { SwapSet(); });
}

void AmbientController::Play(Player& player) {
    const Song& song = engine::random().Pick(*currentSet);
    player.source->SetClip(song.clip);
    player.source->SetVolume(song.volume);
    player.source->Play();
    Fade(player.fader, LIVE, CROSS_FADE);
}

void AmbientController::NextSong() {
    if (!IsWanted()) return StopAllAmbientSources();
    Fade(players[live].fader, 0, CROSS_FADE);
    live = 1 - live;
    Play(players[live]);
    nextSong = CallLater(*this, SONG, [this] { NextSong(); });
}

void AmbientController::SwapSet() {
    if (!IsWanted() && currentSet) return;
    currentSet = &engine::random().Pick(sets);
    nextSet = CallLater(*this, SET, [this] { SwapSet(); });
}

void AmbientController::Fade(Fader& fader, float to, Duration duration) {
    fader.fade = DriveValue(*this, DecibelsToGain(mixer().Volume(fader.volume)), to, duration,
                            [&fader](float gain) { mixer().SetVolume(fader.volume, GainToDecibels(gain)); });
    fader.fade.InRealTime();
}

void AmbientController::FadeInMaster() {
    stopping.Cancel();
    isMasterUp = true;
    Fade(master, musicVolume, MASTER_FADE);
}

void AmbientController::FadeOutMaster() {
    isMasterUp = false;
    Fade(master, 0, MASTER_FADE);
    stopping = CallLater(*this, MASTER_FADE, [this] { StopAllAmbientSources(); }).InRealTime();
}

void AmbientController::StopAllAmbientSources() {
    for (Player& player : players) player.source->SetClip(nullptr);
}

void AmbientController::UpdateAmbientVolumeFromSlider(float sliderValue) {
    // Setting the same volume again must not cut a running fade short.
    if (std::exchange(musicVolume, sliderValue) == sliderValue) return;
    if (isMasterUp && IsWanted()) Fade(master, sliderValue, {});
}

void AmbientController::SetMuted(bool muted) {
    if (std::exchange(isMuted, muted) != muted) Fade(mute, muted ? 0 : 1, MUTE_FADE);
}

}   // namespace game
