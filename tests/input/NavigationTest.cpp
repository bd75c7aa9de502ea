#include "gallery/widgets/NavigationHelpers.h"
#include "support/Stage.h"
#include "ui/navigation/NavigableContainer.h"

using namespace engine;
using namespace Tarn::Quill;

namespace {

struct Node final : Component, IUINode {
    int number = 0;
    bool TryTriggerItem(int, bool) override { return true; }
    int GetTriggerMask() const override { return 0; }
};

class Navigation : public Stage {
protected:
    NavNodes Nodes(int first, int count) {
        NavNodes made;
        for (int i = 0; i < count; ++i)
            made.push_back(parent.AddChild("node").Add<Node>([&](Node& node) { node.number = first + i; }));
        return made;
    }
    static int NumberOf(IUINode* node) { return node ? static_cast<Node*>(node)->number : -1; }
    // Where a step leads; -1 if it fails.
    int Step(int dx, int dy, bool wraps = false) {
        bool moved = dx != 0 ? model.TryNavX(caret, dx, wraps, false) : model.TryNavY(caret, dy, wraps, false);
        return moved ? NumberOf(model.Selection()) : -1;
    }

    SceneObject& parent = scene.Add("nodes");
    CustomNavModel model{CustomNavModel::USE_Y_AXIS};
    NavCaret caret;
};

struct Menu final : CustomNavigableContainer {
    NavNodes nodes;
    std::shared_ptr<INavGroup> group;
    int steps = 0;

    using CustomNavigableContainer::RaiseDataDesyncFlag;
    void SyncData() override {
        if (group) return ReplaceKeepingSelection(*group, nodes);
        model = std::make_unique<CustomNavModel>(CustomNavModel::USE_Y_AXIS);
        group = model->AddLinearGroup(CustomNavModel::USE_Y_AXIS, nodes);
    }
    void OnSelectionChanged() override { ++steps; }
};

struct FlatGrid final : AdvancedNavigationHelperMixin<Node> {
    SceneObject* parent = nullptr;
    Node* selected = nullptr;

    std::vector<Node*> NavItemList() const override { return parent->GetAllInChildren<Node>(); }
    Node* NavSelectedItem() const override { return selected; }
    void SetNavSelectedItem(Node* node) override { selected = node; }
    int GetCellsPerRow() const override { return 3; }
};

}   // namespace

TEST_F(Navigation, StepsThroughAGridWithAShortLastRow) {
    NavNodes nodes = Nodes(0, 7);
    model.AddGridGroup(3, nodes);
    model.TrySelect(nodes[3].Get());
    EXPECT_EQ(Step(1, 0), 4);
    EXPECT_EQ(Step(0, 1), -1);
    EXPECT_EQ(NumberOf(model.Selection()), 4);
    EXPECT_EQ(Step(0, 1, true), 1);
    EXPECT_EQ(Step(1, 0), 2);
    EXPECT_EQ(Step(1, 0, true), -1) << "only the list of groups wraps";
    EXPECT_EQ(Step(0, -1, true), 6) << "the last row has no third column";
}

TEST_F(Navigation, PassesOverGroupsThatAStepCannotEnterAndKeepsTheColumn) {
    model.AddGridGroup(3, Nodes(0, 3));
    model.AddLinearGroup(CustomNavModel::USE_Y_AXIS, {});
    model.AddLinearGroup(CustomNavModel::USE_Y_AXIS, Nodes(10, 1));
    model.AddGridGroup(3, Nodes(20, 3));
    model.AddLinearGroup(CustomNavModel::USE_X_AXIS, Nodes(30, 2));
    Step(1, 0);
    Step(1, 0);
    EXPECT_EQ(Step(0, 1), 10);
    EXPECT_EQ(Step(0, 1), 22);
    EXPECT_EQ(Step(0, 1), -1);
    EXPECT_EQ(NumberOf(model.Selection()), 22) << "a step that fails leaves the selection";
    EXPECT_EQ(Step(0, 1, true), 2);
}

TEST_F(Navigation, AContainerAnswersFromItsNewestNodes) {
    Menu& menu = scene.Add("menu").Add<Menu>();
    menu.nodes = Nodes(0, 3);
    EXPECT_EQ(NumberOf(menu.Selection()), 0);
    EXPECT_TRUE(menu.TryNavigateY(1, false));
    menu.nodes.erase(menu.nodes.begin());
    menu.RaiseDataDesyncFlag();
    EXPECT_EQ(NumberOf(menu.Selection()), 1) << "it stays on its node";
    EXPECT_FALSE(menu.TryNavigateY(-1, false));
    EXPECT_EQ(menu.steps, 1);
}

TEST_F(Navigation, AFlatListCountsOnlyItsWholeRows) {
    NavNodes nodes = Nodes(0, 7);
    FlatGrid& grid = scene.Add("grid").Add<FlatGrid>();
    grid.parent = &parent;
    grid.SetSelection(nodes[4].Get());
    EXPECT_FALSE(grid.TryNavigateY(1, false));
    EXPECT_TRUE(grid.TryNavigateY(1, true));
    EXPECT_EQ(NumberOf(grid.Selection()), 1);
}
