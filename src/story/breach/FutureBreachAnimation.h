#pragma once

#include "engine/base/Vector.h"
#include "engine/motion/Tween.h"

namespace game {

// At most one tween for each channel, on real time: a new one takes the place of the old, whose completion never comes.
// It is a member of something that ends with the tweens' owner.
class FutureBreachAnimation {
public:
    // Without a duration, or immediately, the end is applied and completed before this returns.
    void Play(engine::TweenOwner owner, int channel, engine::Duration duration, engine::Easing ease,
              std::function<void(float)> apply, bool immediate = false, std::function<void()> complete = {});
    void Cancel(int channel);
    void Stop();
    bool IsAnimating() const;

private:
    std::map<int, engine::Tween> tweens;
};

// How an object stood, to put it back.
class FutureBreachPose {
public:
    FutureBreachPose() = default;
    explicit FutureBreachPose(engine::SceneObject& object);

    engine::SceneObject* Target() const { return target.Get(); }

    void Restore() const;
    void RestorePosition() const;
    void RestoreRotation() const;

    // --- For tests and tools

    const engine::Vector3& OriginalScale() const { return scale; }

private:
    engine::Ref<engine::SceneObject> target;
    engine::Vector3 position{0}, scale{1};
    engine::Quaternion rotation{1, 0, 0, 0};
};

}   // namespace game
