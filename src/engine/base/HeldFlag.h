#pragma once

#include "engine/base/Lasting.h"

namespace engine {

// A share in a HeldFlag. It is given back at its end, or by `reset`.
using FlagHold = std::shared_ptr<const void>;

// It is set for as long as anybody holds it, whoever lets go first:
//
//     inline static HeldFlag cutsceneInProgress;
//     FlagHold cutscene = cutsceneInProgress.Take();
class HeldFlag final : public LastingBase {
public:
    [[nodiscard]] FlagHold Take() {
        FlagHold hold = holders.lock();
        if (!hold) holders = hold = std::make_shared<char>();
        return hold;
    }
    operator bool() const { return !holders.expired(); }

private:
    void Reset() override { holders.reset(); }

    std::weak_ptr<const void> holders;
};

}   // namespace engine
