/*
 * Turns presses, clicks and animation events into sounds, and events also into shown objects and
 * particles. PlaySfxOnClick answers either the press or the click, and Play drops what comes too
 * soon. AnimationEventListener gets its source ready on creation and connects to the animator at
 * its start; from then on Call picks a method by the name of the event.
 */
#include "gallery/effects/SoundTriggers.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

void PlaySfxOnClick::OnPointerClick(PointerEvent&) {
    if (!onDown) Play();
}

void PlaySfxOnClick::OnPointerDown(PointerEvent&) {
    if (onDown) Play();
}

void PlaySfxOnClick::Play() {
    // The rule allows a tiny difference, since times that were added up are never quite exact.
    if (clocks().Time() - lastTime < minTimeBetweenClicks - 1e-6) return;
    // A dropped tap doesn't reach this line, so the wait counts from the last tap that was let
    // through: with 0.3 seconds, taps at 0, 0.2 and 0.35 pass at 0 and 0.35. The first tap passes
    // because lastTime starts at minus infinity.
    lastTime = clocks().Time();
    AudioController::getSingleton().PlaySfx(clip);
}

void AnimationEventListener::OnCreate() {
    audioSource = Get<AudioSource>();
    AudioController::getSingleton().RouteSfxSource(audioSource);
    HideObj();
}

void AnimationEventListener::OnStart() {
    if (auto* animator = Get<Animator>())
        animator->OnEvent.Connect(this, [this](const ClipEvent& event) { Call(event.operation, event.argument); });
}

// An unknown name does nothing. std::atoi gives 0 for text without a number, so an empty argument
// means the first object.
void AnimationEventListener::Call(const std::string& operation, const std::string& argument) const {
    if (operation == "PlaySoundID") PlaySoundID(argument);
    if (operation == "ShowObj") ShowObj();
    if (operation == "HideObj") HideObj();
    if (operation == "ShowObjIdx") ShowObjIdx(std::atoi(argument.c_str()));
    if (operation == "HideObjIdx") HideObjIdx(std::atoi(argument.c_str()));
    if (operation == "PlayParticle") PlayParticle();
    if (operation != "PlaySound") return;
    // This name is looked up in the audio controller, whereas PlaySoundID searches the component's
    // own sfxList.
    SfxInfo* sound = AudioController::getSingleton().TryGetSfxInfo(argument);
    if (AudioClip* clip = sound ? sound->GetClip() : nullptr) PlaySound(*clip);
}

void AnimationEventListener::PlaySoundID(std::string_view id) const {
    auto found = sfxList.find(id);
    if (found != sfxList.end() && found->second) PlaySound(*found->second);
}

void AnimationEventListener::PlaySound(AudioClip& clip) const {
    if (audioSource && audioSource->IsEnabled()) audioSource->PlayOnce(clip);
}

void AnimationEventListener::PlayParticle() const {
    if (particles) particles->Play();
}

void AnimationEventListener::SetShown(SceneObject* object, bool shown) {
    if (object) object->SetActive(shown);
}

// An index out of range or an empty entry is logged, while a null spawnObj is passed over in
// silence.
void AnimationEventListener::SetShownAt(int idx, bool shown) const {
    if (idx >= 0 && idx < int(spawnObjs.size()) && spawnObjs[size_t(idx)]) {
        SetShown(spawnObjs[size_t(idx)].Get(), shown);
    } else {
        LogWarning("{} not valid", idx);
    }
}

}   // namespace game
