#pragma once

#include "economy/EconomyLoop.h"
#include "engine/scene/Scene.h"

namespace game {

// The economy rests while it lives: for a cutscene that takes the whole screen. What it has missed comes at the end,
// since the player may have left in the middle. One within another changes nothing.
class IncomeRest {
public:
    IncomeRest() {
        if (loop && !loop->IsEnabled()) loop = nullptr;
        if (loop) loop->SetEnabled(false);
    }
    ~IncomeRest() {
        if (!loop || engine::world().IsTearingDown()) return;
        loop->SetEnabled(true);
        loop->CatchUp(engine::clocks().RealTime() - since);
    }
    IncomeRest(const IncomeRest&) = delete;

private:
    engine::Ref<EconomyLoop> loop = EconomyLoop::instance();
    double since = engine::clocks().RealTime();
};

}   // namespace game
