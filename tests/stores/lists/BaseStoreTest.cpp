#include "economy/Calculator.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/Reach.h"
#include "simulations/rows/SideStore.h"
#include "stores/boosts/RowTimeWarpBoost.h"
#include "stores/rules/StoreList.h"
#include "support/Stage.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace game;

namespace {

double spentMS = 0;
std::string refreshed;

struct Row final : UIItem {
    void UpdateCanAfford() override {
        spentMS += 0.2;
        refreshed += itemInfo->type;
    }
    bool TryTriggerItem(int, bool) override { return true; }
};
SceneObject& MakeRow(SceneObject& parent) { return AddRect(parent, "row").object().Add<Row>().object(); }
const Template ROW("row", MakeRow);

struct Everything final : StoreList {
    bool Sells(const ItemInfo& item) const override { return !item.IsErrorItem(); }
    bool HidesOwned() const override { return true; }
};

class Stores : public Stage {
protected:
    Stores() { ItemInfo::Clean(); }
    ~Stores() override { ItemInfo::Clean(); }

    static ItemInfo& Item(int number) { return ItemInfo::RegisterMe({.type = std::to_string(number)}); }
    BaseStore& TenRows() {
        BaseStore& store = frame.Add<BaseStore>();
        store.upgradeContainer = frame;
        store.upgradeTemplate = ROW;
        store.updateCanAffordLoop.nowMS = [] { return spentMS; };
        for (int i = 0; i < 10; ++i) store.AddRow(Item(i));
        refreshed.clear();
        return store;
    }

    SceneObject& frame = AddRect(AddCanvas(scene, "canvas"), "frame").PlaceAt(CENTER, {0, 0}, {300, 400}).object();
};

}   // namespace

TEST_F(Stores, RefreshAsManyRowsAsTheirBudgetAllowsAndGoOnFromThere) {
    BaseStore& store = TenRows();
    for (const char* expected : {"012", "345", "678", "901"}) {
        store.UpdateCanAfford();
        store.TryUpdateCanAfford_FromUpdate();
        EXPECT_EQ(std::exchange(refreshed, ""), expected);
    }
}

TEST_F(Stores, MayLetFramesFinishAPass) {
    BaseStore& store = TenRows();
    store.SetAllowFixedUpdateTimeslicesOnUpdate(true);
    store.GetItem("4")->object().SetActive(false);
    store.UpdateCanAfford();
    for (int frames = 0; frames < 9; ++frames) store.TryUpdateCanAfford_FromUpdate();
    EXPECT_EQ(refreshed, "012356789");
}

TEST_F(Stores, ALongListHasRowsOnlyForWhatIsInView) {
    for (int i = 0; i < 300; ++i) Item(i);
    Everything list;
    SceneObject& column = Look::AddList(frame, "list");
    ListStore& store = column.Add<ListStore>([&](ListStore& made) { BuildListStore(made, list, ROW, 72); });
    Frame();
    ItemInfo &first = ItemInfo::FindItem("0"), &far = ItemInfo::FindItem("200");
    EXPECT_TRUE(first.uiView);
    EXPECT_FALSE(far.uiView);

    UIItem* row = store.ScrollTo(far);
    ASSERT_TRUE(row);
    EXPECT_EQ(far.uiView, row);
    EXPECT_FALSE(first.uiView);
    float clearEnd = RectOf(frame).AreaOnCanvas().max.y - column.Parent()->Get<Clip>()->Fade();
    EXPECT_NEAR(RectOf(row->object()).AreaOnCanvas().max.y, clearEnd, 0.01);
    EXPECT_LE(store.upgradeContainer->Children().size(), 7u);

    EXPECT_TRUE(store.TryNavigateY(-1, true)) << "a controller steps to entries without a row";
    EXPECT_EQ(store.focusItem->itemInfo->type, "299");

    ItemInfo::FindItem("299").SetOwned(1);
    Pass(1.1);
    EXPECT_FALSE(store.GetItem("299"));
}

TEST_F(Stores, ANewEntryMovesNoRowUnderTheMouse) {
    for (int i = 0; i < 4; ++i) Item(i);
    ItemInfo &late = ItemInfo::FindItem("0"), &sold = ItemInfo::FindItem("2");
    late.SetOwned(1);
    Everything list;
    SceneObject& column = Look::AddList(frame, "list");
    ListStore& store = column.Add<ListStore>([&](ListStore& made) { BuildListStore(made, list, ROW, 72); });
    Frame();
    auto rows = [&] {
        std::map<float, std::string, std::greater<>> byHeight;
        for (const auto& item : list.Entries()) {
            if (UIItem* row = store.GetItem(item->type))
                byHeight[RectOf(row->object()).AreaOnCanvas().max.y] = item->type;
        }
        std::string ids;
        for (const auto& [y, id] : byHeight) ids += id;
        return ids;
    };
    ASSERT_EQ(rows(), "123");

    pointers().Move(LEFT_BUTTON, *MiddleOf(store.GetItem("1")->object()));
    late.SetOwned(0);
    Pass(1.1);
    EXPECT_EQ(rows(), "1230");
    sold.SetOwned(1);
    Pass(1.1);
    EXPECT_EQ(rows(), "130");
    pointers().Move(LEFT_BUTTON, {2, 2});
    Pass(0.1);
    EXPECT_EQ(rows(), "013");

    pointers().Move(LEFT_BUTTON, *MiddleOf(store.GetItem("1")->object()));
    sold.SetOwned(0);
    Pass(1.1);
    EXPECT_EQ(rows(), "0132");
    ItemInfo::FindItem("1").baseCost = Cry::MakeA(1);
    late.SetOwned(1);
    Pass(1.1);
    EXPECT_EQ(rows(), "312") << "what can be paid takes the place of what was bought";
    late.SetOwned(0);
    Pass(1.1);
    EXPECT_EQ(rows(), "3120");
    for (const auto& item : list.Entries()) {
        item->category = CategoryType::UPGRADE;
        item->baseCost = Cry::MakeA(1);
    }
    Calculator::GivePayment(Cry::MakeA(5));
    Calculator::SetPurchaseOrder(PurchaseOrder::Ten);
    Pass(1);
    EXPECT_EQ(rows(), "0123") << "the bank doesn't pay for ten of anything here, and the hand rests";
}

TEST_F(Stores, AControllerFollowsTheRowsWhenTheMouseLetsThemSort) {
    TemplateStandIn row("ui/store/Row", MakeRow);
    for (int i = 0; i < 3; ++i) Item(i);
    ItemInfo& late = ItemInfo::FindItem("0");
    late.SetOwned(1);
    Everything list;
    SceneObject& column = Look::AddList(frame, "list");
    SideStore& store =
        column.Add<SideStore>([&](SideStore& made) { made.AddList(column, {list, "ui/store/Row", 72}); });
    Frame();
    pointers().Move(LEFT_BUTTON, *MiddleOf(store.GetItem("1")->object()));
    late.SetOwned(0);
    Pass(1.1);
    store.UpdateCanAfford();
    EXPECT_FALSE(store.TryNavigateY(-1, false)) << "the new row stands below the others";

    pointers().Move(LEFT_BUTTON, {2, 2});
    Pass(0.1);
    store.UpdateCanAfford();
    ASSERT_TRUE(store.TryNavigateY(-1, false));
    EXPECT_EQ(store.focusItem->itemInfo->type, "0");
}

TEST_F(Stores, TheLightsOfATimeWarpRunFasterWhileItWorks) {
    FluxCapacitorLine& line = FluxCapacitorLine::Add(frame, 0);
    const CanvasRect& light = RectOf(*line.object().FindChild("glow"));
    auto runs = [&] {   // in 10 s
        int count = 0;
        for (int i = 0; i < 600; ++i) {
            float before = light.AnchorMax().x + light.AnchorMin().x;
            Frame();
            count += light.AnchorMax().x + light.AnchorMin().x < before;
        }
        return count;
    };
    int atRest = runs();
    line.StartFlux();
    EXPECT_GT(runs(), 2 * atRest);
    line.StopFlux();
    Pass(2);
    EXPECT_NEAR(runs(), atRest, 1);
}
