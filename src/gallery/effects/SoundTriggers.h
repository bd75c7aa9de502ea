#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/render/Particles.h"
#include "engine/sound/AudioSource.h"

namespace game {

// Makes a sound when its object is pressed or clicked; quick taps make one sound.
class PlaySfxOnClick final : public engine::Component,
                             public engine::PointerClickHandler,
                             public engine::PointerDownHandler {
public:
    engine::AudioClip* clip = nullptr;
    bool onDown = false;   // makes the sound when the object is pressed, not when it is let go
    float minTimeBetweenClicks = 0.3f;

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnPointerDown(engine::PointerEvent& event) override;

private:
    void Play();
    double lastTime = -std::numeric_limits<double>::infinity();
};

// Answers the names that animations call: sounds on the object's own loudspeaker, objects that come and go, particles.
class AnimationEventListener final : public engine::Component {
public:
    std::map<std::string, engine::AudioClip*, std::less<>> sfxList;
    engine::Ref<engine::SceneObject> spawnObj;
    std::vector<engine::Ref<engine::SceneObject>> spawnObjs;
    engine::Ref<engine::ParticleSystem> particles;

    void OnCreate() override;
    void OnStart() override;   // listens to the animator beside this component

    void PlaySoundID(std::string_view id) const;
    void PlaySound(engine::AudioClip& clip) const;
    void ShowObj() const { SetShown(spawnObj.Get(), true); }
    void HideObj() const { SetShown(spawnObj.Get(), false); }
    void ShowObjIdx(int idx) const { SetShownAt(idx, true); }
    void HideObjIdx(int idx) const { SetShownAt(idx, false); }
    void PlayParticle() const;

private:
    void Call(const std::string& operation, const std::string& argument) const;
    static void SetShown(engine::SceneObject* object, bool shown);
    void SetShownAt(int idx, bool shown) const;
    engine::AudioSource* audioSource = nullptr;
};

}   // namespace game
