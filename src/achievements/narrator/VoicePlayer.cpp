/*
 * Builds the controls for a voice and keeps the scrub line in step with the audio source. The line
 * counts in seconds of the clip. Playback starts only in `StartAt`, whether after the first delay,
 * by replay or by scrubbing, and this drops a start that still waits. While the line is held,
 * `scrubbing` keeps both the frame update and the change handler from interfering.
 */
#include "achievements/narrator/VoicePlayer.h"

#include "achievements/narrator/VoiceVisualizer.h"
#include "engine/sound/AudioSource.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr double END_MARGIN = 0.05;   // in seconds; a start this near to the end would play nothing

AudioController& Audio() { return AudioController::getSingleton(); }

}   // namespace

SceneObject& VoicePlayer::Build(SceneObject& parent) {
    BuildScope building;
    SceneObject& object = Look::AddColumn(parent, "voice", 10);
    AudioSource& source = object.Add<AudioSource>();
    VoiceVisualizer::FindOrCreate(object, 48).Bind(source);

    SceneObject& controls = Look::AddRow(object, "controls", 10);
    UIButtonBase& replay = Look::AddIconButton(controls, "replay", FindSprite("ui/icons/replay"), nullptr);
    Slider& scrubber = Look::AddSlider(controls, "scrubber");
    SceneObject& line = *scrubber.object().Parent();
    line.Child(0).SetActive(false);   // the scrubber needs no name beside it
    for (SceneObject* part : {&line, &scrubber.object()}) part->GetOrAdd<LayoutElement>().SetFlexible({1, -1});
    UIButtonBase& mute = Look::AddIconButton(controls, "mute", FindSprite("ui/icons/sound"), nullptr);

    VoicePlayer& player = scrubber.object().Add<VoicePlayer>([&](VoicePlayer& created) {
        created.source = source;
        created.scrubber = scrubber;
        created.icon = mute.object().FindDescendant("sound")->Get<Image>();
    });
    // The buttons were made without handlers because the player they call didn't exist yet.
    replay.onButtonDown = [&player] { player.ReplayClip(); };
    mute.onButtonDown = [&player] { player.ButtonPress(); };
    return object;
}

void VoicePlayer::OnCreate() {
    Audio().RouteSfxSource(source.Get());
    // `OnDestroy` lifts the ducking through this reference, so each duck is paired with one
    // release.
    ducked = Audio();
    ducked->DuckMusicForVO();
    ShowMuteButton();
    scrubber->OnChanged.Connect(this, [this](float seconds) {
        // While the line is held its changes start nothing; the release starts the voice once, at
        // the final place.
        if (!scrubbing) StartAt(seconds);
    });
}

void VoicePlayer::OnDestroy() {
    if (ducked) ducked->UnDuckMusicForVO();
}

void VoicePlayer::Play(AudioClip* clip, Duration delay) {
    if (!clip) return;
    source->SetClip(clip);
    scrubbing = false;
    scrubber->SetRange(0, float(clip->Length()));
    // Silent, because a reported change would call `StartAt` and skip the delay.
    scrubber->SetValueSilently(0);
    source->Stop();
    // Real time lets the delay pass even when the game's clock stands still.
    pendingStart = CallLater(*this, delay, [this] { StartAt(0); }).InRealTime();
}

void VoicePlayer::StartAt(double seconds) {
    pendingStart.Cancel();
    source->Stop();
    // The source has been stopped by now, so a start too near the end leaves silence. In a clip of
    // 10 seconds that is from 9.95 on.
    if (!source->Clip() || seconds >= source->Clip()->Length() - END_MARGIN) return;
    source->SetPosition(std::max(seconds, 0.0));
    source->Play();
}

void VoicePlayer::OnFrame() {
    // During the delay the source isn't playing yet, and without this check the line would jump to
    // its end.
    if (!source->Clip() || scrubbing || pendingStart.IsRunning()) return;
    // A source that has stopped is taken as finished, so the line rests at its maximum.
    scrubber->SetValueSilently(source->IsPlaying() ? float(source->Position()) : scrubber->Max());
}

void VoicePlayer::OnPointerDown(PointerEvent&) {
    scrubbing = true;
    pendingStart.Cancel();
    source->Stop();
}

void VoicePlayer::OnPointerUp(PointerEvent&) {
    scrubbing = false;
    StartAt(scrubber->Value());
}

void VoicePlayer::ButtonPress() {
    Audio().SetSfxMuted(!Audio().IsSfxMuted());
    // Played after the switch, and only when sound is back on, so that the player hears the
    // result.
    if (!Audio().IsSfxMuted()) Audio().PlaySfx("unmute"_sound);
    ShowMuteButton();
}

void VoicePlayer::ShowMuteButton() {
    bool isMuted = Audio().IsSfxMuted();
    icon->SetSprite(FindSprite(isMuted ? "ui/icons/silent" : "ui/icons/sound"));
    icon->SetColor(isMuted ? Look::NOTE : Look::LIFE);
}

}   // namespace game
