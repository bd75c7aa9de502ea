#include "../support/FullEvent.h"
#include "engine/physics/RigidBody.h"
#include "events/money/FallingMoney.h"
#include "events/money/MoneyHall.h"
#include "events/money/MoneyMachine.h"
#include "events/rock/Geode.h"
#include "events/rock/GeodeSpawner.h"

namespace game {

namespace {

using namespace engine;

// All four machines are full, and their coins have come to rest.
struct FullMoneyRoom : FullEvent {
    FullMoneyRoom() : FullEvent("money") {
        for (size_t machine = 0; machine < MoneyRoom::MACHINES; ++machine)
            while (MoneyRoom::StoreClick(machine)) {
            }
        SaveSystem::SaveGameAndWait();
        Load();
        GameController::LoadView(GameViewID::GARDEN_DINOS);
        RunFrames(600);
    }

    static void Step(benchmark::State& state, std::span<RigidBody* const> keptAwake) {
        for (auto _ : state) {
            for (RigidBody* body : keptAwake) body->WakeUp();
            Physics::Step(0.02f);
        }
        std::vector<RigidBody*> all = MoneyGardenCustom::instance->object().GetAllInChildren<RigidBody>();
        state.counters["asleep"] = double(std::ranges::count_if(all, &RigidBody::IsSleeping));
    }
};

// A frame with the coins of one machine awake. The limit is 4 ms.
void AwakeCoins(benchmark::State& state) {
    FullMoneyRoom room;
    room.Step(state, MoneyGardenCustom::instance->tappers[1]->object().GetAllInChildren<RigidBody>());
}

// The limit is 0.3 ms.
void SleepingCoins(benchmark::State& state) { FullMoneyRoom().Step(state, {}); }

// A new geode is carved in the frame in which the last one bursts.
void NewGeode(benchmark::State& state) {
    FullEvent game("rock");
    GameController::LoadView(GameViewID::GARDEN_DINOS);
    auto& spawner = *GameController::CurrentView()->object().GetInChildren<LteSpawnController_Rock>();
    for (auto _ : state) {
        spawner.activeRock->object().Destroy();
        spawner.SpawnRandom(0);
        game.RunFrames(2);
    }
}

BENCHMARK(AwakeCoins)->Name("all-events/200 coins awake, a step")->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK(SleepingCoins)->Name("all-events/800 coins asleep, a step")->Iterations(500)->Unit(benchmark::kMillisecond);
BENCHMARK(NewGeode)->Name("all-events/a new geode")->Iterations(20)->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game
