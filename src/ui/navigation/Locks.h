#pragma once

#include "engine/base/Log.h"
#include "engine/base/Ref.h"

// Locks on the player's input, which several sequences may hold at a time. None of them is for threads.
namespace Tarn::Quill::Gamepad {

// Something that is to be done once. A promise that is dropped completes itself.
class LockPromise {
public:
    explicit LockPromise(std::function<void()> onComplete) : onComplete(std::move(onComplete)) {}
    LockPromise(const LockPromise&) = delete;
    ~LockPromise() {
        if (!bCompleted) Complete();
    }

    bool IsComplete() const { return bCompleted; }
    void Complete() {
        if (std::exchange(bCompleted, true)) return engine::LogInfo("WARN: promise already completed!");
        if (onComplete) onComplete();
    }

private:
    std::function<void()> onComplete;
    bool bCompleted = false;
};
using Promise = std::unique_ptr<LockPromise>;

namespace PromiseUtil {
inline void SafeCompletePromise(Promise& promise) { promise.reset(); }
}   // namespace PromiseUtil

// Locked while any of its promises is open. Those from before a reset don't count, and release nothing.
class RefCountedLock : public engine::Mortal {
public:
    bool IsLocked() const { return counter > 0; }

    [[nodiscard]] Promise AddLock() {
        ++counter;
        return std::make_unique<LockPromise>([lock = engine::Ref(*this), generation = resetCounter] {
            if (lock && lock->resetCounter == generation) --lock->counter;
        });
    }

    void Reset() {
        counter = 0;
        ++resetCounter;
    }

private:
    int counter = 0, resetCounter = 0;
};

}   // namespace Tarn::Quill::Gamepad
