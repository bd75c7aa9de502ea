#pragma once

#include "boosts/rules/ChargeSchedule.h"
#include "core/GameViewID.h"
#include "engine/scene/SceneObject.h"

namespace game {

// Now and then puts a quantum charge into one of the gardens that are loaded and open. The charge waits there until it
// is tapped, and meanwhile no other comes.
class MutationSpawner final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> mutation;   // the newest charge

    void SpawnMutationInWorld();

    void OnFixedStep() override;
    void OnFrame() override;

    // --- For tests and tools

    void FillGarden(GameViewID garden);   // puts a charge on each place of this garden

    // --- Called by nobody today

    void TestLandSpawners() { FillGarden(GameViewID::GARDEN_LAND); }
    void TestCivSpawners() { FillGarden(GameViewID::GARDEN_MAN); }
    void TestAtomSpawners() { FillGarden(GameViewID::GARDEN_ATOMIC); }
    void TestMoonSpawners() { FillGarden(GameViewID::GARDEN_MOON); }
    void TestMarsSpawners() { FillGarden(GameViewID::GARDEN_MARS); }

private:
    void Spawn(engine::SceneObject& place, float scale);

    ChargeSchedule schedule;
};

}   // namespace game
