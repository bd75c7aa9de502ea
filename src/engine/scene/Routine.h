#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Time.h"

namespace engine {

class Component;
class RoutineHandle;

// Things that a routine can wait for, beside a duration of game time and another routine.
struct NextFrame {};    // until the routines of the next frame
struct EndOfFrame {};   // until everything of this frame is done
struct RealTime {       // also while the game stands still
    Duration duration;
};
struct Until {   // asked once a frame
    std::function<bool()> condition;
};

// A sequence that goes on over many frames:
//
//     Routine Door::Open() {
//         InputHold input = ui().HoldInput();
//         co_await 0.5_s;
//         co_await Until{[this] { return guard->HasLeft(); }};
//         co_await Swing();          // another routine, as a part of this one
//         co_await ScaleTo(object(), 1, 0.3_s);   // whatever tells by IsDone() that it is over
//     }                              // holds end here, also when the routine is stopped
//
// A routine begins when it is started (Component::StartRoutine) or awaited, and then runs up to its first wait. It
// outlives the call that made it: parameters are values and `Ref`s, and a lambda that is a routine captures nothing. A
// routine that is a member runs on its own component. An exception goes to the routine that awaits it; the outermost
// logs it.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

private:
    friend class RoutineScheduler;
    friend struct promise_type;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

// A routine that was started.
class RunningRoutine : public Mortal {
    friend class RoutineScheduler;
    friend class RoutineHandle;
    friend struct Routine::promise_type;

    enum class Wait { Frame, EndOfFrame, Time, RealTime, Condition };

    std::optional<Routine> outermost;
    Routine::Handle innermost;   // the routine that goes on after the wait
    Ref<const Mortal> host;
    bool stopped = false, resuming = false;
    Wait wait = Wait::Frame;
    int64_t startFrame = 0;
    double until = 0;
    std::function<bool()> condition;
    std::exception_ptr fault;   // an exception that the condition has thrown
};

// Stops a routine that was started, or tells whether it still runs; can be awaited. Copies stand for the same routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(RunningRoutine& routine) : routine(routine) {}

    // All scope guards of the routine run: at once, or at its next wait if it is running just now.
    void Stop();
    bool IsRunning() const { return routine && !routine->stopped; }

private:
    Ref<RunningRoutine> routine;
};

struct Routine::promise_type {
    RunningRoutine* running = nullptr;
    Handle awaiting;   // the routine that goes on after this one
    std::exception_ptr exception;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    void return_void() {}
    void unhandled_exception() { exception = std::current_exception(); }

    struct Finish {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle finished) noexcept {
            promise_type& promise = finished.promise();
            if (!promise.awaiting) return std::noop_coroutine();
            promise.running->innermost = promise.awaiting;
            return promise.awaiting;
        }
        void await_resume() noexcept {}
    };
    Finish final_suspend() noexcept { return {}; }

    // The routine that is awaited lives in the frame of the one that awaits it, and ends with it.
    struct Inner {
        Routine routine;
        bool await_ready() { return !routine.handle || routine.handle.done(); }
        std::coroutine_handle<> await_suspend(Handle outer) {
            promise_type& promise = routine.handle.promise();
            promise.running = outer.promise().running;
            promise.awaiting = outer;
            promise.running->innermost = routine.handle;
            return routine.handle;
        }
        void await_resume() {
            if (routine.handle && routine.handle.promise().exception)
                std::rethrow_exception(routine.handle.promise().exception);
        }
    };
    Inner await_transform(Routine inner) { return Inner{std::move(inner)}; }

    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(EndOfFrame);
    std::suspend_always await_transform(Duration gameTime);
    std::suspend_always await_transform(RealTime realTime);

    // An exception of the condition is thrown in the routine that waits for it.
    struct Condition : std::suspend_always {
        RunningRoutine& running;
        void await_resume() {
            if (running.fault) std::rethrow_exception(std::exchange(running.fault, nullptr));
        }
    };
    Condition await_transform(Until until);
    Condition await_transform(RoutineHandle other);

    // Waits for an operation, which tells by IsDone() when the routine can go on. The operation is handed over by value
    // or by shared pointer; a null pointer counts as done.
    template <class Operation>
        requires requires(Operation operation) { operation.IsDone(); }
    Condition await_transform(Operation operation) {
        return await_transform(Until{[operation = std::move(operation)] { return operation.IsDone(); }});
    }
    template <class Operation>
        requires requires(Operation operation) { operation->IsDone(); }
    Condition await_transform(Operation operation) {
        return await_transform(Until{[operation = std::move(operation)] { return !operation || operation->IsDone(); }});
    }
};

// Starts a routine that belongs to nobody: it runs until it is done or all are stopped.
RoutineHandle StartRoutine(Routine routine);
void StopAllRoutines();

// Runs the routines that are due. The frame loop calls it.
class RoutineScheduler {
public:
    RoutineHandle Start(Routine routine, const Component* host);
    void StopOf(const Mortal& host);
    void StopAll();
    void RunFrame();
    void RunEndOfFrame();
    size_t Count() const { return routines.size(); }

private:
    friend class RoutineHandle;
    bool IsDue(RunningRoutine& routine) const;
    void Resume(RunningRoutine& routine);
    void End(RunningRoutine& routine);
    void Sweep();

    std::vector<std::unique_ptr<RunningRoutine>> routines;
    int depth = 0;
};

RoutineScheduler& routines();

}   // namespace engine
