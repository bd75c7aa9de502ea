#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/base/Ref.h"
#include "engine/base/Time.h"
#include "engine/motion/Curve.h"

namespace engine {

class Component;
class SceneObject;

// A value on its way, or a call that is still to come. It runs by itself and ends silently with its owner.
//
//     ScaleTo(object(), 1.2f, 0.15_s).Ease(OutBack).Then([this] { Refresh(); });
//     fading = Drive(*this, 0.3_s, [this](float t) { SetAlpha(t); });   // ends the tween that `fading` held before
//
// Copies stand for the same tween; none of them ends it by going out of scope.
class Tween {
public:
    static constexpr int FOREVER = -1;

    Tween() = default;
    Tween(const Tween&) = default;
    Tween& operator=(const Tween& other);

    Tween& Ease(Easing easing);
    Tween& Delay(Duration delay);
    Tween& Loops(int times = FOREVER);
    Tween& PingPong(int times = FOREVER);             // every second time backwards
    Tween& InRealTime();                              // also while the game stands still
    Tween& OnStart(std::function<void()> call);       // after the delay
    Tween& OnStep(std::function<void(float)> call);   // with the eased way from 0 to 1
    Tween& Then(std::function<void()> call);          // when the tween has arrived, not when it is cancelled

    bool IsRunning() const;
    bool IsDone() const { return !IsRunning(); }
    void Cancel();
    void Finish();                       // jumps to the end and runs the calls that were to come then
    uint64_t Id() const { return id; }   // unique; 0 if there is none

private:
    friend class TweenRunner;
    explicit Tween(uint64_t id) : id(id) {}
    uint64_t id = 0;
};

// Who a tween belongs to: an object or one of its components.
class TweenOwner {
public:
    TweenOwner(SceneObject& object);
    TweenOwner(Component& component);

private:
    friend class TweenRunner;
    Ref<Mortal> owner;
    SceneObject* object;
};

// Drives a step of your own: `step` gets the eased way from 0 to 1.
Tween Drive(TweenOwner owner, Duration duration, std::function<void(float)> step);
Tween DriveValue(TweenOwner owner, float from, float to, Duration duration, std::function<void(float)> step);
// Drives a value to `to`, starting at what `read` answers when the delay has passed. Both functions live as long as the
// owner.
template <class Value, class Read, class Write>
Tween DriveTo(TweenOwner owner, Value to, Duration duration, Read read, Write write) {
    return Drive(std::move(owner), duration, [=, from = std::optional<Value>()](float t) mutable {
        if (!from) from = read();
        write(*from + (to - *from) * t);
    });
}
Tween CallLater(TweenOwner owner, Duration delay, std::function<void()> call);

// Places are relative to the parent. The way starts where the object is when the delay has passed.
Tween MoveTo(SceneObject& object, glm::vec3 position, Duration duration);
Tween MoveWorldTo(SceneObject& object, glm::vec3 position, Duration duration);
Tween ScaleTo(SceneObject& object, glm::vec3 scale, Duration duration);
Tween ScaleTo(SceneObject& object, float scale, Duration duration);
Tween RotateTo(SceneObject& object, glm::quat rotation, Duration duration);

// All tweens and delayed calls of an object and its components, whoever started them.
void CancelTweens(const SceneObject& object);
void FinishTweens(const SceneObject& object);
bool IsTweening(const SceneObject& object);

// Moves all tweens on. The frame loop calls it.
class TweenRunner {
public:
    Tween Start(TweenOwner owner, Duration duration, std::function<void(float)> step);
    void RunFrame();
    size_t Count() const { return running.size(); }

private:
    friend class Tween;
    friend void CancelTweens(const SceneObject&);
    friend void FinishTweens(const SceneObject&);
    friend bool IsTweening(const SceneObject&);

    struct State {
        uint64_t id = 0;
        Ref<Mortal> owner;
        SceneObject* object = nullptr;
        Easing easing;
        double duration = 0, delay = 0, elapsed = 0;
        int loops = 1;
        bool pingPong = false, realTime = false, begun = false, arriving = false;
        int64_t startFrame = 0;
        std::function<void()> onStart, then;
        std::function<void(float)> step, onStep;

        bool Moves(const SceneObject& of) const { return id && owner && object == &of; }
    };
    State* Find(uint64_t id);   // null once the tween or its owner has ended
    void Advance(State& state);
    bool Show(State& state, double way);   // false if one of the tween's calls has ended it
    void Arrive(State& state);
    void End(State& state);

    std::vector<std::unique_ptr<State>> slots;   // by the lower half of the id
    std::vector<uint32_t> freeSlots;
    std::vector<uint32_t> running;   // in the order of their start
    uint32_t generation = 0;
};

TweenRunner& tweens();

}   // namespace engine
