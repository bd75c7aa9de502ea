#include "gallery/garden/ViewSwitches.h"
#include "tree/views/ActiveInHierarchyManager.h"

#include "economy/Calculator.h"
#include "support/FreshItems.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

namespace {

class TreeToggles : public Stage {
protected:
    FreshItems items;
    ItemInfo& cell = ItemInfo::RegisterMe({.type = "item_cell", .category = CategoryType::UPGRADE});
    SceneObject& thing = scene.Add("thing");
};

}   // namespace

TEST_F(TreeToggles, ShowThingsOnceTheirItemsAreOwned) {
    auto& manager = scene.Add("manager").Add<ActiveInHierarchyManager>([&](ActiveInHierarchyManager& made) {
        made.instructions = {{.gameObject = thing, .required = {{"item_cell", 1}}}};
    });
    EXPECT_FALSE(thing.IsActive());
    EXPECT_TRUE(Calculator::BuyItem(cell));
    EXPECT_TRUE(thing.IsActive());
    cell.SetOwned(0);
    manager.UpdateUnlockedItems();
    EXPECT_TRUE(thing.IsActive()) << "what has appeared stays";

    manager.ResetObjects();
    EXPECT_FALSE(thing.IsActive());
    cell.SetOwned(1);
    thing.SetScale(2);
    manager.UpdateUnlockedItems(true);
    Frame();
    EXPECT_LT(thing.Scale().x, 1) << "it grows out of nothing";
    Pass(2);
    EXPECT_FLOAT_EQ(thing.Scale().x, 2);
}

TEST_F(TreeToggles, FollowARequirementToAndFro) {
    using enum ObserverOfTreeState::Instructions::Intent;
    SceneObject& other = scene.Add("other");
    scene.Add("observer").Add<ObserverOfTreeState>([&](ObserverOfTreeState& observer) {
        observer.instructions = {{thing, {{"item_cell", 0}, {"item_cell", 3}}}, {other, {{"item_cell", 3}}, DISABLE}};
    });
    for (double owned : {2.9, 3.0, 1.0}) {
        SCOPED_TRACE(owned);
        cell.SetOwned(owned);
        Pass(0.1);
        EXPECT_EQ(thing.IsActive(), owned >= 3);
        EXPECT_EQ(other.IsActive(), owned < 3);
    }
}
