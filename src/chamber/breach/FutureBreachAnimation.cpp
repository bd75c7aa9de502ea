/*
 * Keeps the tweens of the breach apart by channel, and remembers poses to return to. Play first
 * ends what runs on its channel, then either applies the end at once or stores a new tween, which
 * removes itself when it is done.
 */
#include "chamber/breach/FutureBreachAnimation.h"

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace game {

void FutureBreachAnimation::Play(TweenOwner owner, int channel, Duration duration, Easing ease,
                                 std::function<void(float)> apply, bool immediate, std::function<void()> complete) {
    // Needed for an immediate change too: an old tween would overwrite the end state in its next
    // step.
    Cancel(channel);
    if (immediate || duration <= Duration()) {
        apply(1);
        if (complete) complete();
        return;
    }
    tweens[channel] = Drive(std::move(owner), duration, std::move(apply))
                          .Ease(std::move(ease))
                          .InRealTime()
                          .Then([this, channel, complete = std::move(complete)] {
                              // Frees the channel before `complete`, which may start the next
                              // tween on it, as FlashMembranes does. Erasing afterwards would drop
                              // that new tween.
                              tweens.erase(channel);
                              if (complete) complete();
                          });
}

void FutureBreachAnimation::Cancel(int channel) {
    if (auto playing = tweens.extract(channel)) playing.mapped().Cancel();
}

void FutureBreachAnimation::Stop() {
    // Empties the map first, so the loop runs over a copy that no callback can change.
    for (auto& [channel, tween] : std::exchange(tweens, {})) tween.Cancel();
}

bool FutureBreachAnimation::IsAnimating() const {
    return std::ranges::any_of(tweens, [](const auto& playing) { return playing.second.IsRunning(); });
}

FutureBreachPose::FutureBreachPose(SceneObject& object)
    : target(object), position(object.Position()), scale(object.Scale()), rotation(object.Rotation()) {}

void FutureBreachPose::Restore() const {
    RestorePosition();
    RestoreRotation();
    if (target) target->SetScale(scale);
}

void FutureBreachPose::RestorePosition() const {
    if (target) target->SetPosition(position);
}

void FutureBreachPose::RestoreRotation() const {
    if (target) target->SetRotation(rotation);
}

}   // namespace game
