#pragma once

#include "core/GameScene.h"

namespace game {

// One value for each simulation. `*value` is that of the running one; between two simulations, it is that of the main
// one.
//
//     constexpr BySimulation<const char*> FLYING{.main = "charge", .dinosaurs = "dinosaur", .beyond = "asteroid"};
//     Template::Find(*FLYING);
//
// What a table leaves out is as in the main simulation: in an event, a charge flies here.
// Such a table is for what a single file asks. What several ask is a field of SimulationTraits.
template <class T>
struct BySimulation {
    T main{}, dinosaurs = main, beyond = main, event = main;

    constexpr const T& Of(SimulationOrigin simulation) const {
        switch (simulation) {
            case SimulationOrigin::Dinosaurs: return dinosaurs;
            case SimulationOrigin::Beyond: return beyond;
            case SimulationOrigin::Event: return event;
            default: return main;
        }
    }
    const T& operator*() const { return Of(GameScene::Simulation()); }
    const T* operator->() const { return &**this; }
};

}   // namespace game
