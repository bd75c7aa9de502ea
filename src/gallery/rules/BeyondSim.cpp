/*
 * Collects the items whose origin is Beyond into a list, once, at the start.
 */
#include "gallery/rules/BeyondSim.h"

#include "core/Simulation.h"
#include "items/ItemInfo.h"

namespace game {

void BeyondSim::OnStart() {
    for (const auto& [id, item] : ItemInfo::items())
        if (item->origin == SimulationOrigin::Beyond) beyondItems.emplace_back(item);
}

}   // namespace game
