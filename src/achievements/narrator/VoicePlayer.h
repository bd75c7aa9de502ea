#pragma once

#include "engine/canvas/Pointers.h"

namespace engine {
class AudioClip;
class AudioSource;
class Image;
class Slider;
}   // namespace engine

namespace game {

class AudioController;

// Plays a voice on a panel, with bars that move to it, a line to scrub along, and buttons for "again" and for sound.
// The music is quieter while the player exists. The component sits on the scrub line, because it needs the line's
// presses.
class VoicePlayer final : public engine::Component, public engine::PointerDownHandler, public engine::PointerUpHandler {
public:
    static engine::SceneObject& Build(engine::SceneObject& parent);

    void Play(engine::AudioClip* clip, engine::Duration delay);   // without a clip the player is silent
    void ReplayClip() { StartAt(0); }
    void StartAt(double seconds);
    void ButtonPress();   // switches the sound on or off

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override;

private:
    void ShowMuteButton();

    engine::Ref<engine::AudioSource> source;
    engine::Ref<engine::Slider> scrubber;
    engine::Ref<engine::Image> icon;
    engine::Ref<AudioController> ducked;
    engine::Tween pendingStart;
    bool scrubbing = false;
};

}   // namespace game
