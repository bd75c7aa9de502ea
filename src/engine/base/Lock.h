#pragma once

#include "engine/base/Lasting.h"

namespace engine {

// Something is locked for as long as anybody holds its lock. Nobody can simply open a lock, so no sequence ends what
// another still needs:
//
//     inline static Lock disableCamMovement;
//     Lock::Hold camera = GameView::disableCamMovement.Take();
class Lock final : public LastingBase {
public:
    // A hold ends with its last copy, or by `reset`.
    using Hold = std::shared_ptr<const void>;

    [[nodiscard]] Hold Take() {
        Hold hold = holders.lock();
        if (!hold) holders = hold = std::make_shared<char>();
        return hold;
    }
    operator bool() const { return !holders.expired(); }
    // Those who hold the lock now. It expires when all of them have let go, also if others take the lock at once.
    std::weak_ptr<const void> Holders() const { return holders; }
    void Reset() override { holders.reset(); }   // holds that somebody still keeps have no effect any more

private:
    std::weak_ptr<const void> holders;
};

// The opposite of a lock: something is allowed for as long as nobody forbids it.
class Permission {
public:
    [[nodiscard]] Lock::Hold Forbid() { return forbidden.Take(); }
    operator bool() const { return !forbidden; }

private:
    Lock forbidden;
};

}   // namespace engine
