#pragma once

#include "engine/animation/ChannelBinding.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace engine {

// Plays the clips of a set on its object and the named children below it, and goes from clip to clip as the set's
// transitions say. The pose depends only on the time that has passed, not on the number of frames.
//
//     Animator& animator = AddAnimator(volcano, "volcano");
//     animator.On("Rumble", this, [this](const std::string&) { shaker->Shake(20, 0.2f, 1); });
//     animator.Play("Volcano_Errupt");
//
// The children are looked up when the animator first shows a pose; where they stand then is their place of rest. An
// animator that is switched off leaves the pose as it is; switched on again, it begins anew.
class Animator final : public Component {
public:
    float speed = 1;   // 0 holds the pose
    bool usesRealTime = false;
    bool keepsStateWhileDisabled = false;

    void SetClips(std::shared_ptr<const ClipSet> clips);
    const ClipSet& Clips() const { return *set; }

    // -- States. Each has the name of its clip; an unknown one is logged and changes nothing.

    bool HasState(std::string_view state) const { return set->FindClip(state).has_value(); }
    // The pose follows with the next update. A state that is playing already goes on, unless a fraction is given.
    void Play(std::string_view state, std::optional<float> fraction = {});
    void CrossFade(std::string_view state, Duration fade);
    void Pose(std::string_view state, float fraction);   // at once, and without events
    void Update(double seconds);                         // moves on by so much time; 0 only shows the pose

    const AnimationClip* State() const;        // during a fade the new one; null in a set without clips
    bool IsIn(std::string_view state) const;   // also while that state fades out
    bool IsFading() const { return fadeLeft > 0; }
    float Fraction() const;   // how much of the state's clip has passed: 1 at its end, more in later passes
    bool IsDone() const { return !State() || Fraction() >= 1; }   // a routine can wait for it

    // Jumps ahead in the clip that is playing. No event is fired on the way.
    void Skip(double seconds);

    // -- Parameters. A name that the set doesn't have reads 0, and setting it does nothing.

    void SetFloat(std::string_view name, float value);
    float GetFloat(std::string_view name) const;
    void SetInteger(std::string_view name, int value) { SetFloat(name, float(value)); }
    void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
    void SetTrigger(std::string_view name) { SetBool(name, true); }

    // -- Events. Each fires once in each pass of its clip, however long a frame is.

    Event<const ClipEvent&> OnEvent;
    Connection On(std::string operation, const Mortal* owner, std::function<void(const std::string& argument)> call);

    void OnFrame() override;
    void OnDisable() override;

    // --- Called by nobody today

    int GetInteger(std::string_view name) const { return int(GetFloat(name)); }
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
    void ResetTrigger(std::string_view name) { SetBool(name, false); }

private:
    struct Playing {
        size_t clip = 0;
        double time = 0;        // in seconds of the clip, counted over all passes
        size_t nextEvent = 0;   // counted over all passes
    };
    struct Exit {
        const ClipTransition* transition;
        double time;   // the time in the clip that is playing
    };

    void Restart();
    std::optional<size_t> FindState(std::string_view state) const;
    void Enter(size_t clip, float fade);
    void Take(const ClipTransition& transition);
    bool IsOpen(const ClipTransition& transition) const;
    std::optional<Exit> NextExit() const;
    double Rate(const Playing& of) const;
    double EventTime(size_t number) const;
    void PassEvents();
    void Advance(double seconds);
    void Bind();
    void ShowPose();
    float PoseTime(const Playing& of) const;
    Vector4 Sample(const Playing& of, float time, size_t channel) const;

    std::shared_ptr<const ClipSet> set = std::make_shared<ClipSet>();
    std::vector<float> parameters;
    std::vector<ChannelBinding> bindings;   // one for each channel of the set, once a pose was shown
    Playing playing;
    uint32_t entries = 0;   // how many states were entered; shows whether a listener has played another one

    // A fade comes from a clip that goes on, or from the pose in which another fade was cut short.
    std::optional<Playing> leaving;
    std::vector<Vector4> leftPose;
    double fadeLength = 0, fadeLeft = 0;
};

// Adds an animator that plays the clip set of this name in content/clips.
Animator& AddAnimator(SceneObject& object, std::string_view clips);

}   // namespace engine
