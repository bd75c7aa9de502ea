#pragma once

#include "achievements/rules/AchievementSystem.h"
#include "items/Achievement.h"
#include "items/ItemRegistration.h"
#include "support/FreshItems.h"

namespace game {

// The items and achievements of a simulation, without its save and its screen, as a second base of a fixture.
class Achieving {
protected:
    Achieving() {
        Enter(SimulationOrigin::MainSimulation);
        listening = Achievement::OnEarned.Connect([this](Achievement& one) { earned.push_back(one.Key()); });
    }

    static void Enter(SimulationOrigin simulation) {
        GameScene::SetSimulation(simulation);
        RegisterItems(simulation);
        AchievementSystem::setup();
    }
    static void Own(std::string_view id, double amount = 1) { ItemInfo::FindItem(id).SetOwned(amount); }
    static double Owned(std::string_view id) { return ItemInfo::FindItem(id).owned(); }
    // The achievements that one poll earns, in order.
    std::vector<std::string> Poll() {
        earned.clear();
        AchievementSystem::Status();
        return earned;
    }

    FreshItems items;
    std::vector<std::string> earned;
    engine::ScopedConnection listening;
};

}   // namespace game
