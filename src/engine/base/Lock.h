#pragma once

#include "engine/base/Lasting.h"

namespace engine {

// Locked for as long as anybody holds it, whoever lets go first. Nobody sets it, so no sequence can open what another
// still needs:
//
//     inline static Lock disableCamMovement;
//     Lock::Hold camera = GameView::disableCamMovement.Take();
class Lock final : public LastingBase {
public:
    // Is given back at its end, or by `reset`.
    using Hold = std::shared_ptr<const void>;

    [[nodiscard]] Hold Take() {
        Hold hold = holders.lock();
        if (!hold) holders = hold = std::make_shared<char>();
        return hold;
    }
    operator bool() const { return !holders.expired(); }
    void Reset() override { holders.reset(); }   // who holds it now holds nothing any more

private:
    std::weak_ptr<const void> holders;
};

// The other way round: allowed for as long as nobody forbids it.
class Permission {
public:
    [[nodiscard]] Lock::Hold Forbid() { return forbidden.Take(); }
    operator bool() const { return !forbidden; }

private:
    Lock forbidden;
};

}   // namespace engine
