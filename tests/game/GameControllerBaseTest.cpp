#include "game/GameControllerBase.h"

#include "core/GameScene.h"
#include "items/ItemInfo.h"
#include "support/Stage.h"
#include "tree/nodes/ConnectionUpdates.h"

using namespace engine;
using namespace game;

namespace {

template <SimulationOrigin ORIGIN>
class Controller final : public GameControllerBase {
public:
    Controller() : GameControllerBase(ORIGIN) {}
    using GameControllerBase::StartBase;
};
using Beyond = Controller<SimulationOrigin::Beyond>;
using Dinosaurs = Controller<SimulationOrigin::Dinosaurs>;

using Controllers = Stage;

}   // namespace

TEST_F(Controllers, HoldSavesBackUntilTheirSceneStands) {
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    auto& controller = scene.Add("controller").Add<Beyond>();
    EXPECT_TRUE(GameScene::IsBeyond());
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive());
    controller.StartBase();
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    AutoSavePause pause = SaveSystem::PauseAutoSave();
    controller.StartBase();
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive()) << "only the first start counts";
}

TEST_F(Controllers, LeaveNothingBehindButWhatTheNextOneHasMade) {
    SceneObject& first = scene.Add("first");
    first.Add<Beyond>();
    ItemInfo::RegisterMe({.type = "item_fish"});
    first.Destroy();
    Frame();
    EXPECT_EQ(GameScene::Simulation(), SimulationOrigin::Invalid);
    EXPECT_EQ(GameScene::LastSimulation(), SimulationOrigin::Beyond);
    EXPECT_EQ(ItemInfo::FindItemOrNull("item_fish"), nullptr);

    SceneObject& older = scene.Add("older");
    older.Add<Beyond>();
    scene.Add("newer").Add<Dinosaurs>();
    ItemInfo::RegisterMe({.type = "item_fish"});
    older.Destroy();
    Frame();
    EXPECT_TRUE(GameScene::IsDinosaurSim());
    EXPECT_NE(ItemInfo::FindItemOrNull("item_fish"), nullptr);
}

TEST_F(Controllers, LinesOfTheTreeLookAgainOnceAFrame) {
    ItemInfo& fish = ItemInfo::RegisterMe({.type = "item_fish"});
    ItemInfo::RegisterMe({.type = "item_frog", .required = {{.id = "item_fish"}}});
    ItemInfo::RegisterMe({.type = "item_stone"});
    std::vector<std::string> updated;
    int all = 0;
    auto handle = [&] {
        ConnectionUpdates::Handle([&](ItemInfo& item) { updated.push_back(item.GetId()); }, [&] { ++all; });
    };

    for (int i = 0; i < 3; ++i) ConnectionUpdates::TriggerUpdateConnections(fish);
    handle();
    EXPECT_EQ(updated, std::vector<std::string>({"item_fish", "item_frog"}));
    handle();
    EXPECT_EQ(updated.size(), 2) << "it is done";

    ConnectionUpdates::TriggerUpdateConnections(fish);
    ConnectionUpdates::TriggerUpdateAll();
    handle();
    EXPECT_EQ(updated.size(), 2);
    EXPECT_EQ(all, 1);
}
