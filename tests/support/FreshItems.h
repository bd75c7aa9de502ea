#pragma once

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "economy/UpgradeStatsManager.h"
#include "items/ItemInfo.h"

namespace game {

// An empty registry, an empty bank, no upgrades and one simulation, for as long as it lives.
class FreshItems {
public:
    explicit FreshItems(SimulationOrigin simulation = SimulationOrigin::MainSimulation) {
        Reset();
        GameScene::SetSimulation(simulation);
    }
    ~FreshItems() { Reset(); }
    FreshItems(const FreshItems&) = delete;

private:
    static void Reset() {
        ItemInfo::Clean();
        Calculator::SetBank({});
        upgradeStats() = {};
        GameScene::InvalidateSimulation();
    }
};

}   // namespace game
