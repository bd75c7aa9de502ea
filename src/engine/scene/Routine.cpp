/*
 * Carries coroutines across frames. Start runs a routine up to its first wait, the await_transform
 * overloads note in its RunningRoutine what it waits for, and RunFrame or RunEndOfFrame resumes it
 * once that has come. Ending a routine destroys its coroutine at once but leaves its entry in the
 * list, marked as stopped. Sweep removes such entries when no pass is under way, so that indexes
 * stay right while routines start and stop each other.
 */
#include "engine/scene/Routine.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/TakeOut.h"
#include "engine/scene/Component.h"

namespace engine {

RoutineScheduler& routines() {
    // Allocated and never deleted, so that it can still be used while static objects are
    // destroyed.
    static RoutineScheduler& scheduler = *new RoutineScheduler;
    return scheduler;
}

RoutineHandle StartRoutine(Routine routine) { return routines().Start(std::move(routine), nullptr); }

void StopAllRoutines() { routines().StopAll(); }

void RoutineHandle::Stop() {
    if (!IsRunning()) return;
    RunningRoutine& running = *routine;
    // A coroutine can't be destroyed while it executes. If it stops itself, only the flag is set,
    // and Resume ends it as soon as it suspends.
    if (running.resuming) {
        running.stopped = true;
    } else {
        routines().End(running);
    }
}

// -- Waits

std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    running->wait = RunningRoutine::Wait::Frame;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(EndOfFrame) {
    running->wait = RunningRoutine::Wait::EndOfFrame;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Duration gameTime) {
    running->wait = RunningRoutine::Wait::Time;
    // The end is an absolute time: 0.5 s awaited at time 10 gives 10.5, and IsDue lets the routine
    // go on from 10.4995.
    running->until = clocks().Time() + gameTime.Seconds();
    return {};
}

std::suspend_always Routine::promise_type::await_transform(engine::RealTime realTime) {
    running->wait = RunningRoutine::Wait::RealTime;
    running->until = clocks().RealTime() + realTime.duration.Seconds();
    return {};
}

Routine::promise_type::Condition Routine::promise_type::await_transform(Until until) {
    running->wait = RunningRoutine::Wait::Condition;
    running->condition = std::move(until.condition);
    // The result refers to the running routine, because its await_resume throws there what IsDue
    // caught from the condition.
    return {{}, *running};
}

Routine::promise_type::Condition Routine::promise_type::await_transform(RoutineHandle other) {
    // An empty handle counts as not running, so awaiting it takes just until the next frame's
    // pass.
    return await_transform(Until{[other] { return !other.IsRunning(); }});
}

// -- The scheduler

RoutineHandle RoutineScheduler::Start(Routine routine, const Component* host) {
    auto running = std::make_unique<RunningRoutine>();
    running->innermost = routine.handle;
    // This link must be set before the first resume, since the waits write through it.
    running->innermost.promise().running = running.get();
    running->outermost = std::move(routine);
    running->host = host;
    RunningRoutine& started = *running;
    RoutineHandle handle(started);
    routines.push_back(std::move(running));
    ++depth;
    Resume(started);
    --depth;
    return handle;
}

bool RoutineScheduler::IsDue(RunningRoutine& routine) const {
    // A routine that was started or resumed in this frame has had its turn, so a condition that is
    // already true still costs one frame.
    if (routine.startFrame == clocks().FrameCount()) return false;
    switch (routine.wait) {
        case RunningRoutine::Wait::Frame: return true;
        case RunningRoutine::Wait::EndOfFrame: return false;
        // A wait may end half a millisecond early, instead of a whole frame late.
        case RunningRoutine::Wait::Time: return clocks().Time() + 0.0005 >= routine.until;
        case RunningRoutine::Wait::RealTime: return clocks().RealTime() + 0.0005 >= routine.until;
        case RunningRoutine::Wait::Condition: break;
    }
    // A condition that throws counts as due: the routine is resumed, and the stored exception
    // comes out of its co_await, where it can be caught.
    try {
        return routine.condition();
    } catch (...) {
        routine.fault = std::current_exception();
        return true;
    }
}

void RoutineScheduler::Resume(RunningRoutine& routine) {
    routine.startFrame = clocks().FrameCount();
    routine.resuming = true;
    routine.innermost.resume();
    routine.resuming = false;
    // The outermost routine decides, because an inner one that finishes passes control back to the
    // one that awaits it within the same resume.
    if (routine.stopped || routine.outermost->handle.done()) End(routine);
}

void RoutineScheduler::End(RunningRoutine& routine) {
    routine.stopped = true;
    // The routine is taken out before it ends, because a scope guard may stop other routines or ask about this one.
    std::optional<Routine> ended = std::exchange(routine.outermost, std::nullopt);
    // The coroutine is destroyed when `ended` leaves this function, after the logging, since the
    // exception is stored in its promise. A second call finds nothing left to end.
    if (!ended || !ended->handle.promise().exception) return;
    try {
        std::rethrow_exception(ended->handle.promise().exception);
    } catch (const std::exception& exception) {
        LogError("A routine ended with an exception: {}", exception.what());
    } catch (...) {
        LogError("A routine ended with an unknown exception");
    }
}

void RoutineScheduler::StopOf(const Mortal& host) {
    // Goes by index and reads the size anew, because scope guards that run in Stop may start
    // routines and so make the vector grow.
    for (size_t i = 0; i < routines.size(); ++i) {
        if (routines[i]->host == &host) RoutineHandle(*routines[i]).Stop();
    }
}

void RoutineScheduler::StopAll() {
    for (size_t i = 0; i < routines.size(); ++i) RoutineHandle(*routines[i]).Stop();
}

void RoutineScheduler::RunFrame() {
    ++depth;
    // The count is fixed beforehand: routines that are started during the pass have already run up
    // to their first wait.
    for (size_t i = 0, count = routines.size(); i < count; ++i) {
        RunningRoutine& routine = *routines[i];
        // IsDue asks what the routine waits for, and that may stop the routine.
        if (!routine.stopped && IsDue(routine) && !routine.stopped) Resume(routine);
    }
    --depth;
    Sweep();
}

void RoutineScheduler::RunEndOfFrame() {
    ++depth;
    for (size_t i = 0, count = routines.size(); i < count; ++i) {
        // Doesn't ask for the start frame, so a routine started in this frame can go on at its
        // end. One that waits for the end again is not visited twice and has its turn in the next
        // frame.
        if (!routines[i]->stopped && routines[i]->wait == RunningRoutine::Wait::EndOfFrame) Resume(*routines[i]);
    }
    --depth;
    Sweep();
}

void RoutineScheduler::Sweep() {
    if (depth > 0) return;
    TakeOut(routines, [](const auto& routine) { return routine->stopped && !routine->resuming; });
}

}   // namespace engine
