/*
 * Starts and ends the one running simulation and moves it on. Start builds up the origin, items,
 * save and economy before the rooms hear of it, and End takes them down in reverse spirit: rooms
 * first, origin last. Between the two, each step of the economy reaches the rooms through Step.
 */
#include "core/Simulation.h"

#include "core/GameScene.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/TimeManager.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "save/AutoSaver.h"
#include "save/SaveSystem.h"
#include "save/TimerManager.h"
#include "save/migration/SaveRepairs.h"

namespace game {

static std::unique_ptr<Simulation> running;

// The order matters: later steps use the results of earlier ones.
Simulation& Simulation::Start(SimulationOrigin origin, const std::string& event) {
    End();
    running.reset(new Simulation);
    Simulation& simulation = *running;
    // Must precede the calls to rooms, since Rooms::Call picks them by the current origin.
    GameScene::SetSimulation(origin);
    TimeManager::instance();
    ItemInfo::Clean();
    RegisterItems(origin, event);
    SaveSystem::InitSave();
    TimerManager::FollowClock();
    simulation.autoSaver = engine::world().Active().Add("| AutoSaver |").Add<AutoSaver>().object();
    EconomyLoop::instance().OnStep.Connect(&simulation, [&simulation](double seconds) { simulation.Step(seconds); });
    if (origin == SimulationOrigin::MainSimulation && !Calculator::isAscending) PatchGlitches();
    Rooms::Call(&Room::start, simulation);
    return simulation;
}

void Simulation::End() {
    if (!running) return;
    // The rooms go first, while Running, the items and the origin still answer.
    Rooms::Call(&Room::end);
    if (running->autoSaver) {
        running->autoSaver->SetActive(false);
        running->autoSaver->Destroy();
    }
    running.reset();
    ItemInfo::Clean();
    GameScene::InvalidateSimulation();
}

Simulation* Simulation::Running() { return running.get(); }

void Simulation::Step(double seconds) {
    Rooms::Call(&Room::step, seconds);
    partOfSecond += seconds;
    // By rounding, fifty steps of 0.02 are a little less than a second.
    if (partOfSecond < 1 - 1e-9) return;
    // The rest is dropped, not carried over: a single step of 5 seconds calls everySecond once,
    // and the count starts again from 0.
    partOfSecond = 0;
    TimerManager::FollowClock();
    Rooms::Call(&Room::everySecond);
}

}   // namespace game
