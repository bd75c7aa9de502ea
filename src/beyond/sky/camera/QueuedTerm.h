#pragma once

#include "engine/base/Ref.h"

namespace game {

class CancelQueuedTerm;

// A timed move of the solar camera: a turn, a pan or a zoom. LastFractionSlice tells which part of the move the present
// frame covers: none in the last frame, which is a partial one.
class BaseQueuedTerm : public engine::Mortal {
public:
    void AdvanceTimer(float dt);
    void Cancel();
    bool IsComplete() const { return bJustCompleted || (!bInfinite && timer >= duration); }
    bool IsJustComplete() const { return bJustCompleted; }   // the move's time ran out in this frame
    float LastFractionSlice() const { return duration <= 0 ? 0 : std::clamp(lastSlice / duration, 0.f, 1.f); }

protected:
    void Clear();
    CancelQueuedTerm Restart(float setDuration, bool bSetInfinite);

private:
    friend class CancelQueuedTerm;
    int64_t cancelId = 0;
    bool bInfinite = false, bJustCompleted = false;
    float timer = 1, duration = 1, lastSlice = 0;
};

// Stops one move. Does nothing once the term is used for another move.
class CancelQueuedTerm {
public:
    CancelQueuedTerm() = default;
    void Cancel();

private:
    friend class BaseQueuedTerm;
    explicit CancelQueuedTerm(BaseQueuedTerm& term) : cancelId(term.cancelId), bqt(term) {}

    int64_t cancelId = -1;
    engine::Ref<BaseQueuedTerm> bqt;
};

// An infinite move goes on for ever, by one `delta` in each duration.
template <class T>
class QueuedTerm final : public BaseQueuedTerm {
public:
    T targetValue{}, sourceValue{}, delta{};

    CancelQueuedTerm Reconfigure(T setTarget, T setSource, T setDelta, float setDuration, bool bSetInfinite) {
        targetValue = setTarget;
        sourceValue = setSource;
        delta = setDelta;
        return Restart(setDuration, bSetInfinite);
    }
    // Ends the move. Older handles no longer work.
    void Clear() {
        BaseQueuedTerm::Clear();
        targetValue = sourceValue = delta = T{};
    }
};

}   // namespace game
