#pragma once

#include "economy/EconomyLoop.h"
#include "engine/scene/Scene.h"

namespace game {

// Nothing is earned while it lives: for a cutscene that takes the whole screen. One within another changes nothing.
class IncomeRest {
public:
    IncomeRest() {
        if (loop && !loop->IsEnabled()) loop = nullptr;
        if (loop) loop->SetEnabled(false);
    }
    ~IncomeRest() {
        if (loop && !engine::world().IsTearingDown()) loop->SetEnabled(true);
    }
    IncomeRest(const IncomeRest&) = delete;

private:
    engine::Ref<EconomyLoop> loop = EconomyLoop::instance();
};

}   // namespace game
