/*
 * Runs tweens and delayed calls in slots that are used again and again. Start fills a slot and
 * hands out a Tween, which holds only an id; its methods look the state up by that id and do
 * nothing once the tween has ended. RunFrame sends the running states through Advance, which shows
 * a value or lets the tween arrive. The tweens' own calls may cancel, finish or start tweens, so
 * End only marks a state, and RunFrame frees the slot after its loop.
 */
#include "engine/motion/Tween.h"

#include "engine/base/Clocks.h"
#include "engine/base/TakeOut.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The runner is never destroyed, so code that runs while the program ends can still reach it.
TweenRunner& tweens() {
    static TweenRunner& runner = *new TweenRunner;
    return runner;
}

// -- The handle

Tween& Tween::operator=(const Tween& other) {
    // The tween that was held ends without its `then`; assigning a copy of the same tween leaves
    // it running.
    if (id != other.id) Cancel();
    id = other.id;
    return *this;
}

Tween& Tween::Ease(Easing easing) {
    if (auto* state = tweens().Find(id)) state->easing = std::move(easing);
    return *this;
}

Tween& Tween::Delay(Duration delay) {
    if (auto* state = tweens().Find(id)) state->delay = delay.Seconds();
    return *this;
}

Tween& Tween::Loops(int times) {
    if (auto* state = tweens().Find(id)) state->loops = times;
    return *this;
}

Tween& Tween::PingPong(int times) {
    if (auto* state = tweens().Find(id)) {
        // One time is one way: 2 goes there and back.
        state->loops = times;
        state->pingPong = true;
    }
    return *this;
}

Tween& Tween::InRealTime() {
    if (auto* state = tweens().Find(id)) state->realTime = true;
    return *this;
}

Tween& Tween::OnStart(std::function<void()> call) {
    if (auto* state = tweens().Find(id)) state->onStart = std::move(call);
    return *this;
}

Tween& Tween::OnStep(std::function<void(float)> call) {
    if (auto* state = tweens().Find(id)) state->onStep = std::move(call);
    return *this;
}

Tween& Tween::Then(std::function<void()> call) {
    if (auto* state = tweens().Find(id)) state->then = std::move(call);
    return *this;
}

bool Tween::IsRunning() const { return tweens().Find(id) != nullptr; }

void Tween::Cancel() {
    if (auto* state = tweens().Find(id)) tweens().End(*state);
}

void Tween::Finish() {
    if (auto* state = tweens().Find(id)) tweens().Arrive(*state);
}

TweenOwner::TweenOwner(SceneObject& object) : owner(object), object(&object) {}

TweenOwner::TweenOwner(Component& component) : owner(component), object(&component.object()) {}

// -- Starting tweens

Tween Drive(TweenOwner owner, Duration duration, std::function<void(float)> step) {
    return tweens().Start(std::move(owner), duration, std::move(step));
}

Tween DriveValue(TweenOwner owner, float from, float to, Duration duration, std::function<void(float)> step) {
    return Drive(std::move(owner), duration, [=](float t) { step(from + (to - from) * t); });
}

Tween CallLater(TweenOwner owner, Duration delay, std::function<void()> call) {
    // Without a step the tween is only a delay, and Arrive makes the call.
    return Drive(std::move(owner), {}, nullptr).Delay(delay).Then(std::move(call));
}

Tween MoveTo(SceneObject& object, glm::vec3 position, Duration duration) {
    return DriveTo(
        object, position, duration, [&object] { return object.Position(); },
        [&object](const glm::vec3& now) { object.SetPosition(now); });
}

Tween MoveWorldTo(SceneObject& object, glm::vec3 position, Duration duration) {
    return DriveTo(
        object, position, duration, [&object] { return object.WorldPosition(); },
        [&object](const glm::vec3& now) { object.SetWorldPosition(now); });
}

Tween ScaleTo(SceneObject& object, glm::vec3 scale, Duration duration) {
    return DriveTo(
        object, scale, duration, [&object] { return object.Scale(); },
        [&object](const glm::vec3& now) { object.SetScale(now); });
}

Tween ScaleTo(SceneObject& object, float scale, Duration duration) {
    return ScaleTo(object, glm::vec3(scale), duration);
}

Tween RotateTo(SceneObject& object, glm::quat rotation, Duration duration) {
    return Drive(object, duration, [&object, rotation, from = std::optional<glm::quat>()](float t) mutable {
        // Read in the first step, not when the tween is made, as the object may still turn during
        // the delay.
        if (!from) from = object.Rotation();
        object.SetRotation(glm::slerp(*from, rotation, t));
    });
}

void CancelTweens(const SceneObject& object) {
    TweenRunner& runner = tweens();
    for (size_t i = 0; i < runner.slots.size(); ++i) {
        if (runner.slots[i]->Moves(object)) runner.End(*runner.slots[i]);
    }
}

void FinishTweens(const SceneObject& object) {
    TweenRunner& runner = tweens();
    // The calls may start tweens and lengthen `slots`. The count taken beforehand lets the loop
    // end even if each call starts another.
    for (size_t i = 0, count = runner.slots.size(); i < count; ++i) {
        if (runner.slots[i]->Moves(object)) runner.Arrive(*runner.slots[i]);
    }
}

bool IsTweening(const SceneObject& object) {
    auto& slots = tweens().slots;
    return std::ranges::any_of(slots, [&](auto& state) { return state->Moves(object); });
}

// -- The runner

Tween TweenRunner::Start(TweenOwner owner, Duration duration, std::function<void(float)> step) {
    if (freeSlots.empty()) {
        freeSlots.push_back(static_cast<uint32_t>(slots.size()));
        // Each state has its own allocation, so a State& stays valid while `slots` grows.
        slots.push_back(std::make_unique<State>());
    }
    uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    State& state = *slots[slot];
    // The fifth tween to start, if it lands in slot 2, gets 5 * 2^32 + 2. A handle from an earlier
    // use of the slot has another upper half and finds nothing.
    state.id = (static_cast<uint64_t>(++generation) << 32) | slot;
    state.owner = std::move(owner.owner);
    state.object = owner.object;
    state.duration = duration.Seconds();
    state.step = std::move(step);
    state.startFrame = clocks().FrameCount();
    running.push_back(slot);
    return Tween(state.id);
}

TweenRunner::State* TweenRunner::Find(uint64_t id) {
    uint32_t slot = static_cast<uint32_t>(id);
    bool isRunning = id && slot < slots.size() && slots[slot]->id == id && slots[slot]->owner;
    return isRunning ? slots[slot].get() : nullptr;
}

// The functions stay in the state, as End may be called from within one of them.
void TweenRunner::End(State& state) {
    // The slot is used again once the list of running tweens has let it go.
    state.id = 0;
    state.owner = nullptr;
}

bool TweenRunner::Show(State& state, double way) {
    uint64_t id = state.id;
    if (!std::exchange(state.begun, true) && state.onStart) state.onStart();
    // `onStart` may have cancelled the tween. Its state is still there to compare, with an id of
    // 0.
    if (state.id != id) return false;
    float value = state.easing.At(static_cast<float>(way));
    if (state.step) state.step(value);
    if (state.id == id && state.onStep) state.onStep(value);
    return state.id == id;
}

void TweenRunner::Arrive(State& state) {
    if (std::exchange(state.arriving, true)) return;   // one of the tween's own calls asks for the end that has begun
    // A ping-pong of two ways ends at 0, one of three at 1.
    if (!Show(state, state.pingPong && state.loops % 2 == 0 ? 0 : 1)) return;
    std::function<void()> then = std::move(state.then);
    // Ended before the call, so that `then` already finds the tween done.
    End(state);
    if (then) then();
}

void TweenRunner::Advance(State& state) {
    // A tween that starts in this frame has all its time before it.
    if (state.startFrame != clocks().FrameCount()) {
        state.elapsed += state.realTime ? clocks().RealDeltaTime() : clocks().DeltaTime();
    }
    double time = state.elapsed - state.delay;
    // A tiny tolerance: five steps of 0.1 s are half a second.
    if (time < -1e-9) return;
    // With 0.5 s for each pass, 1.25 s give 2.5: two passes are over and the third is half way.
    // Without a duration, a fixed number of passes is over at once.
    double round = state.duration > 0 ? (time + 1e-9) / state.duration : std::max(state.loops, 1);
    if (state.loops != Tween::FOREVER && round >= state.loops) return Arrive(state);

    double way = round - std::floor(round);
    if (state.pingPong && static_cast<int64_t>(round) % 2 == 1) way = 1 - way;
    Show(state, way);
}

void TweenRunner::RunFrame() {
    // Tweens that a call starts go to the end of `running` and wait for the next frame.
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        State& state = *slots[running[i]];
        if (!state.id) continue;
        if (state.owner) {
            Advance(state);
        } else {
            End(state);
        }
    }
    // Start sets neither delay, loops nor easing; it relies on the fresh State that a slot gets
    // here.
    for (uint32_t slot : TakeOut(running, [this](uint32_t slot) { return !slots[slot]->id; })) {
        *slots[slot] = State();
        freeSlots.push_back(slot);
    }
}

}   // namespace engine
