/*
 * Plays the game through simulated controller input and checks the view, the owned items, the bank
 * and the focus that come of it. The fixture holds the shared steps: it opens the game, hands out
 * items and finds stick routes through the tree. Both the walk to an item and the check that open
 * tiles can be reached rest on one search over the graph of the current view, so the right view
 * must be showing before either is called. Game state is read from globals, and within a test the
 * later steps build on what the earlier ones bought or opened.
 */
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/PurchaseAdvice.h"
#include "input/gamepad/GamepadNavExperiment.h"
#include "input/gamepad/GamepadUIManager.h"
#include "input/gamepad/TreeNavModule.h"
#include "items/ItemInfo.h"
#include "presentation/CameraHandler.h"
#include "prestige/reboot/RecoveryShow.h"
#include "save/DeleteSave.h"
#include "save/SaveSystem.h"
#include "support/Rebooting.h"
#include "support/WithController.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/views/GameViewAscension.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;
using namespace Tarn::Quill::Gamepad;

namespace game {
namespace {

ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }
GameViewID View() { return GameController::currentViewID; }
bool Shows(GamepadWidgetId hint) { return GamepadUIManager::GetWidget(hint).Visible(); }

// An ASSERT inside a helper such as WalkTo leaves just that helper, and the calling test runs on.
// That is why tests check the outcome again after a walk.
class Gamepad : public WithController {
protected:
    void PlayInTheTree() {
        Open();
        OpenTree();
        Push(Guide);   // it means nothing, but the controller is in use
    }
    // The cutscene flag is set before the ownership, so an item already counts as shown when it
    // becomes owned.
    static void OwnTheTree() {
        for (auto& [id, item] : ItemInfo::items()) {
            if (!item->IsSoldInTree()) continue;
            item->didShowCutscene = true;
            item->SetOwned(1);
        }
        // Owned by hand because the loop takes only what is sold in the tree. The tests that open
        // the dashboard with North own this item first.
        Item("achievement_tut_dashboard_trigger").SetOwned(1);
    }

    // For each node, the one from which a stick leads to it on the way from the start; -1 where none does.
    static std::vector<int> WaysFrom(const TreeGraph& graph, int start) {
        // A breadth-first search: `reached` is both the queue and the list of nodes found, and an
        // entry of 0 or more in `before` marks a node as visited. If 0 leads to 1 and 1 to 2, the
        // result from 0 is {0, 0, 1}.
        std::vector<int> before(graph.nodes.size(), -1), reached = {start};
        before[size_t(start)] = start;
        // Goes by index because push_back may move the vector's storage while the loop runs.
        for (size_t i = 0; i < reached.size(); ++i) {
            for (int next : graph.Neighbours(reached[i])) {
                Vector2 way = graph.nodes[size_t(next)].position - graph.nodes[size_t(reached[i])].position;
                // Being neighbours is not enough. The stick is aimed straight at `next`, and the
                // link counts only if Choose picks that very node, so a link may work in one
                // direction and not in the other.
                if (before[size_t(next)] >= 0 || graph.Choose(reached[i], way) != next) continue;
                before[size_t(next)] = reached[i];
                reached.push_back(next);
            }
        }
        return before;
    }
    static ItemInfo* Selected() {
        return View() == GameViewID::ASCENSION ? GameViewAscension::CurrentInfo() : GameViewTechTree::CurrentInfo();
    }
    void WalkTo(std::string_view id) {
        auto [items, graph] = TreeNavModule::IndexOf(*GameController::CurrentView());
        // An item outside the graph gets items.size(), which is why the larger of the two numbers
        // is checked before either is used as an index.
        auto numberOf = [&](ItemInfo* item) { return size_t(std::ranges::find(items, item) - items.begin()); };
        ASSERT_LT(std::max(numberOf(Selected()), numberOf(&Item(id))), items.size()) << id;
        std::vector<int> before = WaysFrom(graph, int(numberOf(Selected())));
        std::vector<size_t> way;
        // Follows the predecessors back from the target and inserts each at the front, so the
        // steps end up in walking order. With before = {0, 0, 1}, start 0 and target 2, `way`
        // becomes {2} and then {1, 2}.
        for (size_t node = numberOf(&Item(id)); node != numberOf(Selected()); node = size_t(before[node])) {
            ASSERT_GE(before[node], 0) << "no way leads to " << id;
            way.insert(way.begin(), node);
        }
        // Each flick is aimed from what is selected at that moment, since the flick before it has
        // moved the selection.
        for (size_t node : way) Flick(graph.nodes[node].position - graph.nodes[numberOf(Selected())].position);
        ASSERT_EQ(Selected(), &Item(id));
    }
    static void ExpectAllReachable() {
        auto [items, graph] = TreeNavModule::IndexOf(*GameController::CurrentView());
        auto start = std::ranges::find(items, Selected());
        ASSERT_NE(start, items.end());
        std::vector<int> before = WaysFrom(graph, int(start - items.begin()));
        // Locked nodes are exempt. The start passes because it is entered as its own predecessor.
        for (size_t i = 0; i < items.size(); ++i)
            EXPECT_TRUE(!graph.nodes[i].isUnlocked || before[i] >= 0) << items[i]->type;
    }
    void PressOnUntil(const std::function<bool()>& isSo) {
        // The condition is tested before each press, so nothing is pressed if it already holds.
        // The limit of 80 turns a screen that never ends into a failure instead of a hang.
        for (int press = 0; press < 80 && !isSo(); ++press) Push(South, 1);
        ASSERT_TRUE(isSo());
    }
    static bool IsInTheWorld() { return Shows(GamepadWidgetId::WidgetHudButtons); }
};

TEST_F(Gamepad, PlaysFromTheIntroThroughTheFirstReboot) {
    Open();
    PressOnUntil([] { return View() == GameViewID::EARTH; });
    Pass(3);
    SetRightTrigger(true);
    Pass(3);
    SetRightTrigger(false);
    EXPECT_GT(Calculator::bank().a, 5);

    Push(RightShoulder, 2);
    ASSERT_EQ(View(), GameViewID::TREE);
    Calculator::GivePayment(Cry::MakeA(1e5));
    // Buys whatever the game suggests until the amino acid is owned. The ASSERT at the end of each
    // round stops the test when a purchase did not happen, so the loop cannot circle on one item.
    while (!Item("item_amino_acid").OwnsAnyAmountOf()) {
        ItemInfo& next = *GetSuggestedPurchase(nullptr);
        WalkTo(next.type);
        Push(South, 2);
        PressOnUntil(IsInTheWorld);
        ASSERT_TRUE(next.OwnsAnyAmountOf()) << next.type;
    }
    Push(RightShoulder, 2);
    EXPECT_EQ(View(), GameViewID::GARDEN_MICRO);
    Push(LeftShoulder, 2);
    ASSERT_EQ(View(), GameViewID::TREE);
    ASSERT_TRUE(Choose("claim life")) << "a mission";
    PressOnUntil(IsInTheWorld);

    Item("achievement_tut_dashboard_trigger").SetOwned(1);
    Pass(1);
    Push(North);
    // The tree purchase already gave one amino acid, so a count of two shows that the store sold
    // another. Each round presses South and then moves down a row, for four rounds at most.
    for (int press = 0; press < 4 && Item("item_amino_acid").owned() < 2; ++press) Push(South), Push(Down);
    EXPECT_GE(Item("item_amino_acid").owned(), 2) << "in the store";
    Push(East);
    PressOnUntil(IsInTheWorld);

    Push(Start, 1);
    ASSERT_TRUE(Choose("settings_notifications"));
    Push(Start, 1);

    ReachFirstGate(true);
    Pass(6);
    PressOnUntil(IsInTheWorld);
    ASSERT_TRUE(Choose("first_reboot_open"));
    ASSERT_TRUE(Choose("d_upgrade"));
    // The view alone is not enough to go on: the buttons must be back and the recovery over before
    // the next walk starts.
    PressOnUntil([] { return View() == GameViewID::ASCENSION && IsInTheWorld() && !Recovery::IsRecoveryRunning(); });
    for (const char* id : {"a_ascension", "a_entrobit_compiler", "a_life_tap"}) {
        WalkTo(id);
        if (!Item(id).OwnsAnyAmountOf()) Push(South, 2);
        PressOnUntil(IsInTheWorld);
        ASSERT_TRUE(Item(id).OwnsAnyAmountOf()) << id;
    }
    ASSERT_TRUE(Choose("start_universe"));
    Pass(5);
    EXPECT_EQ(View(), GameViewID::TREE);
}

TEST_F(Gamepad, ReachesEveryOpenTileOfTheRealTrees) {
    PlayInTheTree();
    EXPECT_EQ(Selected(), &Item("item_earth"));
    ExpectAllReachable();
    OwnTheTree();
    OwnTheEngine();
    // The graph is built anew in each check, so nodes unlocked by the new items are included in
    // the second one.
    Pass(1);
    ExpectAllReachable();
    GameController::LoadView(GameViewID::ASCENSION);
    Pass(1);
    ExpectAllReachable();
}

TEST_F(Gamepad, StopsTappingWhenItIsPulledOut) {
    PlayInTheTree();
    SetRightTrigger(true);
    Pass(1);
    EXPECT_TRUE(Shows(GamepadWidgetId::WidgetBackgroundTap));
    PullOut();
    Frame();
    BigNumber earned = Calculator::bank().a;
    Pass(2);
    // Without this, a bank that stayed at zero would pass the equality below though nothing was
    // ever tapped.
    EXPECT_GT(earned, 0);
    EXPECT_EQ(Calculator::bank().a, earned);
    EXPECT_FALSE(Shows(GamepadWidgetId::WidgetBackgroundTap));
    PlugIn();
    Frame();
    SetRightTrigger(true);
    EXPECT_GT(Calculator::bank().a, earned);
}

TEST_F(Gamepad, CyclesThroughOpenGardensAndTurnsThem) {
    PlayInTheTree();
    OwnTheTree();
    Item("stat_amino").SetOwned(1);
    // The garden view does not exist from the start, so the test waits for it before cycling
    // there.
    PassUntil([] { return GameController::GetView(GameViewID::GARDEN_MICRO) != nullptr; });
    Pass(1);
    Push(RightShoulder, 1);
    ASSERT_EQ(View(), GameViewID::GARDEN_MICRO);
    Push(Right);
    EXPECT_TRUE(GardenObject::HasSelected());
    Push(East);
    EXPECT_FALSE(GardenObject::HasSelected());
    // Any camera movement still under way would count as turning, hence the pause before the first
    // reading.
    Pass(2);
    Vector3 before = GameController::camHandler->GetRotation();
    SetStick({1, 0}, false);
    Pass(1);
    SetStick({0, 0}, false);
    EXPECT_GT(std::abs(GameController::camHandler->GetRotation().y - before.y), 20);

    // Right pressed while Left is held must come to a single step back, from the garden to the
    // tree.
    Set(LeftShoulder, true);
    Push(RightShoulder, 0.2);
    Set(LeftShoulder, false);
    Pass(1);
    EXPECT_EQ(View(), GameViewID::TREE);
    Push(LeftShoulder, 1);
    EXPECT_EQ(View(), GameViewID::EARTH);
}

TEST_F(Gamepad, WalksAStoreAndItsTabsUntilTheMouseMoves) {
    PlayInTheTree();
    Push(North);
    EXPECT_EQ(ui().hud->GetState(), HudState::Minimized) << "there is no side panel yet";
    OwnTheTree();
    Pass(1);
    Push(North);
    auto firstTab = *DashboardUI::lastPanelState;
    for (int step = 0; step < 25; ++step) {
        Push(Down, 0.3);
        ASSERT_TRUE(Focused());
        EXPECT_TRUE(CanBePressed(*Focused())) << "row " << step << " is out of view";
    }
    Push(Left);
    EXPECT_NE(*DashboardUI::lastPanelState, firstTab);
    Push(Down);
    Push(Right);
    Push(Down);
    EXPECT_TRUE(Focused() && Shows(GamepadWidgetId::WidgetSidebarEdge));

    // The pointer event is added when OnInput fires, so it arrives during the frame below and not
    // at once.
    ScopedConnection mouse = loop().OnInput.Connect([] { input().Add({.position = {5, 5}}); });
    Frame();
    EXPECT_FALSE(Focused() || Shows(GamepadWidgetId::WidgetSidebarEdge));
}

TEST_F(Gamepad, NeverDeletesOrQuitsByCancel) {
    PlayInTheTree();
    const char* AGREEMENTS[] = {"w_yes", "w_delete_save"};
    // `agreed` is how many confirmations are given before East cancels: none, then "w_yes", then
    // "w_yes" and "w_delete_save".
    for (int agreed = 0; agreed < 3; ++agreed) {
        DeleteSave::ShowInitialPanel();
        Pass(1);
        for (const char* yes : std::span(AGREEMENTS).first(size_t(agreed))) {
            ASSERT_TRUE(Choose(yes));
            Pass(2);
        }
        Push(East, 2);
        EXPECT_FALSE(SaveSystem::IsDeletingSave() || UIBasePanel::HasActivePanels());
    }
    GameController::ShowExitGame();
    Pass(1);
    Push(East);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
}

TEST_F(Gamepad, GivesAPressToOneTakerOnly) {
    PlayInTheTree();
    Calculator::GivePayment(Cry::MakeA(1e5));
    std::string answer;
    auto ask = [&] {
        UIDecisionPanelParams question{.OKOptionIndex = -1};
        // `name` is captured by copy because it changes with each round, while `answer` is shared
        // by reference.
        for (const char* name : {"one", "two", "three"}) {
            question.buttonParams.push_back({.color = Look::MAIN,
                                             .text = name,
                                             .onButtonDown = [&, name] { answer = name; },
                                             .closePanelOnButtonDown = true});
        }
        ui().ShowDecisionPanel(question);
        Pass(1);
    };
    // South goes down before the panel opens and comes up after it, so this press must neither
    // focus nor choose a button.
    Set(South, true);
    ask();
    Set(South, false);
    EXPECT_FALSE(Focused()) << "that press began on the tree";
    // The first press on the panel only brings the focus; no answer is given yet.
    Push(South);
    EXPECT_TRUE(Focused() && answer.empty());
    EXPECT_TRUE(Choose("three"));
    EXPECT_EQ(answer, "three");

    // While the lock is held, South must not buy in the tree, yet the panel still takes its
    // presses. The payment above keeps lack of money from being the reason.
    Promise lock = GamepadNavExperiment::CreateModalLock();
    Push(South);
    ask();
    EXPECT_TRUE(Choose("two"));
    EXPECT_EQ(answer, "two");
    EXPECT_FALSE(Item("item_earth").OwnsAnyAmountOf());
    // Dropping the promise ends the lock, and the same press now buys the item.
    lock = nullptr;
    Push(South);
    EXPECT_TRUE(Item("item_earth").OwnsAnyAmountOf());
}

}   // namespace
}   // namespace game
