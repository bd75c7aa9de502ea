/*
 * Keeps the clock of a timed move: Restart begins it and hands out a handle, AdvanceTimer measures
 * each frame's slice, and a raised cancelId makes older handles stale.
 */
#include "beyond/sky/camera/QueuedTerm.h"

#include "engine/base/Log.h"

namespace game {

void BaseQueuedTerm::AdvanceTimer(float dt) {
    bJustCompleted = false;
    bool wasComplete = IsComplete();
    timer += dt;
    // With a duration of 1 and frames of 0.4, the slices are 0.4, 0.4 and 0; an infinite term
    // keeps dt.
    lastSlice = timer > duration && !bInfinite ? 0 : dt;
    timer = std::min(timer, duration);
    bJustCompleted = !wasComplete && IsComplete();
}

void BaseQueuedTerm::Cancel() {
    timer = duration;
    lastSlice = 0;
    bInfinite = bJustCompleted = false;
}

void BaseQueuedTerm::Clear() {
    timer = duration = 1;
    bInfinite = bJustCompleted = false;
    ++cancelId;
}

CancelQueuedTerm BaseQueuedTerm::Restart(float setDuration, bool bSetInfinite) {
    ++cancelId;
    timer = 0;
    duration = setDuration;
    bInfinite = bSetInfinite;
    bJustCompleted = false;
    return CancelQueuedTerm(*this);
}

void CancelQueuedTerm::Cancel() {
    if (!bqt) return;
    if (bqt->cancelId != cancelId) return engine::LogError("STALE CANCEL: {}", cancelId);
    std::exchange(bqt, nullptr)->Cancel();
}

}   // namespace game
