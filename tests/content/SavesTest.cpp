#include "core/GameScene.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "save/SaveSystem.h"
#include "support/Stage.h"
#include "support/files/SaveFolder.h"

using namespace game;
using enum SimulationOrigin;

namespace {

// Every item that the game has, saved and loaded as a player does it who goes from one simulation to the next.
class Saves : public Stage, protected SaveFolder {
protected:
    ~Saves() override {
        GameScene::InvalidateSimulation();
        ItemInfo::Clean();
    }

    void Enter(SimulationOrigin simulation) {
        GameScene::SetSimulation(simulation);
        ItemInfo::Clean();
        RegisterItems(simulation);
        ASSERT_TRUE(SaveSystem::InitSave());
    }
};

}   // namespace

TEST_F(Saves, HoldAllThatIsOwnedInEachSimulation) {
    for (SimulationOrigin simulation : {MainSimulation, SimulationOrigin::Dinosaurs, Beyond}) {
        Enter(simulation);
        std::map<std::string, double> owned;
        for (auto& [id, item] : ItemInfo::items()) {
            bool isOnlyShownHere = item->origin != simulation && !ItemDefs::IsMetaVar(*item);
            if (item->IsErrorItem() || isOnlyShownHere) continue;
            int most = item->MaxCanEverOwn();
            item->SetOwned(1 + double(owned.size() % size_t(most > 0 ? most : 15)));
            owned[id] = item->owned();
        }
        EXPECT_GT(owned.size(), 500u);
        owned.erase("store_map_mode");   // the game takes it back and refunds it
        ASSERT_TRUE(SaveSystem::SaveGameAndWait());

        Enter(simulation == MainSimulation ? Beyond : MainSimulation);
        ASSERT_TRUE(SaveSystem::SaveGameAndWait());
        Enter(simulation);
        for (const auto& [id, amount] : owned) EXPECT_GE(ItemInfo::FindItem(id).owned(), amount) << id;
    }
}
