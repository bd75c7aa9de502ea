#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"

namespace game {

// Runs at most one tween for each channel, in real time. A new tween replaces the old one, whose `complete` is never
// called. Whoever owns this object must end together with the owner of its tweens.
class FutureBreachAnimation {
public:
    // If `immediate` or without a duration, the end state is applied and `complete` called before this returns.
    void Play(engine::TweenOwner owner, int channel, engine::Duration duration, engine::Easing ease,
              std::function<void(float)> apply, bool immediate = false, std::function<void()> complete = {});
    void Cancel(int channel);
    void Stop();
    bool IsAnimating() const;

private:
    std::map<int, engine::Tween> tweens;
};

// Remembers how an object stood, to put it back.
class FutureBreachPose {
public:
    FutureBreachPose() = default;
    explicit FutureBreachPose(engine::SceneObject& object);

    engine::SceneObject* Target() const { return target.Get(); }

    void Restore() const;
    void RestorePosition() const;
    void RestoreRotation() const;

    // --- Called by nobody today

    const engine::Vector3& OriginalScale() const { return scale; }

private:
    engine::Ref<engine::SceneObject> target;
    engine::Vector3 position{0}, scale{1};
    engine::Quaternion rotation{1, 0, 0, 0};
};

}   // namespace game
