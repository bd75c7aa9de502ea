#pragma once

#include "engine/base/Lock.h"
#include "engine/base/Log.h"

// Locks on the player's input, which several sequences may hold at a time. They are not safe for threads.
namespace Tarn::Quill::Gamepad {

// Something that has to be done once. A promise that is dropped completes itself.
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

// A Lock that is held by promises. Promises from before a reset don't count, and release nothing.
class RefCountedLock {
public:
    bool IsLocked() const { return lock; }
    [[nodiscard]] Promise AddLock() {
        return std::make_unique<LockPromise>([hold = lock.Take()]() mutable { hold.reset(); });
    }
    void Reset() { lock.Reset(); }

private:
    engine::Lock lock;
};

}   // namespace Tarn::Quill::Gamepad
