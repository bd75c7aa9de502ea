#pragma once

#include "economy/EconomyLoop.h"
#include "engine/scene/Scene.h"

namespace game {

// While one of these lives, the economy stands still: for a cutscene that takes the whole screen. When it ends, the
// economy catches up on the missed time. A second one inside of it changes nothing.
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
