/*
 * Checks that a feature can join the game through a single RegisterRoom, whose hooks run at set
 * moments such as opening, loading, storing, rebooting and closing. The tests on the WholeGame
 * fixture register their room first and open the game afterwards, then look at saved values, at
 * the scene or at the list of events told. The last test registers names that clash and expects
 * the start to be refused with an account of them.
 */
#include "core/Room.h"

#include "core/Simulation.h"
#include "economy/Calculator.h"
#include "engine/base/Registrations.h"
#include "engine/system/Application.h"
#include "items/ItemLiterals.h"
#include "prestige/rules/RealityReboot.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"
#include "support/Stage.h"
#include "support/WholeGame.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using ARoom = WholeGame;

std::vector<std::string> told;
// Hands over the events and empties the list, so each check sees only what came since the one
// before.
std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

}   // namespace

TEST_F(ARoom, BringsItsRuleItsValueItsTabAndItsButton) {
    // Static, so the lambdas below can use it without capturing it.
    static SavedValue<int> shells("test shells");
    // Stands in for the template that the tab names, so its path must match the "test/Shells"
    // given to AddTab.
    TemplateStandIn panel("test/Shells", [](SceneObject& parent) -> SceneObject& {
        SceneObject& list = Look::AddColumn(parent, "shells");
        Look::AddButton(list, "throw away", Look::BAD, [] { shells = 0; });
        return list.Add<DashboardPanel>().object();
    });
    auto addToHud = [](Hud& hud) {
        hud.panelGate = [] { return true; };
        hud.AddTab({AbstractDashboard::PanelState::UNUSED00, "Shells", "ui/icons/life", "test/Shells"});
        Look::AddButton(*hud.left, "dive", Look::MAIN, [] { shells = shells + 1000; });
    };
    RegisterRoom beach({.everySecond = [] { shells = shells + 1; }, .addToHud = addToHud});

    Open();
    OpenTree();
    // Seconds may already have passed during opening, so growth is measured from here instead of
    // from zero.
    int before = shells;
    Pass(10);
    EXPECT_EQ(shells - before, 10);
    EXPECT_TRUE(Tap("dive"));
    Close();
    EXPECT_EQ(*shells, 0) << "nothing stays in memory";

    Open();
    // Memory was back at 0, so this amount can only come from the save: ten seconds and one dive
    // make 1010, and the seconds around them add a few more.
    EXPECT_GT(*shells, 1010);
    OpenTree();
    EXPECT_TRUE(Tap("Shells"));
    EXPECT_TRUE(Tap("throw away"));
    // One more second may tick after the tap, so 1 is accepted as well as 0.
    EXPECT_LE(*shells, 1);
}

TEST_F(ARoom, IsToldWhatHappensInItsSimulationsOnly) {
    auto start = [](Simulation& simulation) {
        told.push_back("start");
        // The event is shared between simulations. Connecting on behalf of this one keeps
        // purchases made in another out of the list.
        Calculator::OnItemBought.Connect(&simulation, [](ItemInfo&) { told.push_back("bought"); });
    };
    RegisterRoom witness({.simulations = {SimulationOrigin::MainSimulation},
                          .open = [](const Mortal&) { told.push_back("open"); },
                          .close = [] { told.push_back("close"); },
                          .load = [](SaveFile&) { told.push_back("load"); },
                          .store = [](SaveFile&) { told.push_back("store"); },
                          .start = start,
                          .beforeReboot = [] { told.push_back(fmt::format("before, {}", "item_earth"_item->owned())); },
                          .afterReboot = [] { told.push_back(fmt::format("after, {}", "item_earth"_item->owned())); },
                          .end = [] { told.push_back("end"); },
                          .addToScene = [](SceneObject&) { told.push_back("scene"); }});
    // The list is global, so whatever was told before this point is thrown away.
    TakeTold();
    OpenWithoutScene();
    // "scene" is absent because the game is opened without one.
    EXPECT_THAT(TakeTold(), ElementsAre("open", "load", "store", "start"));
    "item_earth"_item->SetOwned(1);
    AssendReset::BigResetWithoutTransition();
    // beforeReboot still sees the item owned and afterReboot sees it gone. Storing comes last, so
    // the save holds the state after the reboot.
    EXPECT_THAT(TakeTold(), ElementsAre("before, 1", "after, 0", "store"));

    OpenWithoutScene(SimulationOrigin::Beyond);
    Calculator::OnItemBought.Raise(*"stat_beyond_rank"_item);
    Close();
    // Neither a second "start" nor "bought" appears, since the room lists only MainSimulation.
    EXPECT_THAT(TakeTold(), ElementsAre("end", "close"));
}

TEST_F(ARoom, AddsToTheSettings) {
    auto addToSettings = [](SceneObject& list) { Look::AddToggle(list, "tides"); };
    RegisterRoom beach({.addToSettings = addToSettings});
    Open();
    // No frame passes between this call and the search, so the hook must have added its toggle by
    // the time it returns.
    ui().ShowOptions();
    EXPECT_NE(FindLoadedObject("tides"), nullptr);
}

TEST(Registrations, ThatClashStopTheStartAndAreNamed) {
    // The message below is compared as a whole, so a fault already present would spoil it.
    ASSERT_THAT(RegistrationFaults(), IsEmpty()) << "in the game itself";
    RegisterScene scene("MAIN", [](Scene&) {});
    RegisterTemplate settings("ui/canvaspause", [](SceneObject& parent) -> SceneObject& { return parent; });
    SavedValue<bool> value("isAscending");
    RegisterRoom twice("level", {}), unlisted("attic", {});
    EXPECT_EQ(application().Start(),
              "the scene \"MAIN\" is registered twice; the template \"ui/canvaspause\" is registered twice; "
              "the save key \"isAscending\" is registered twice; the room \"level\" is registered twice; "
              "the room \"attic\" is not in the list of rooms");
    // The list outlives the registrations of this test, and its entries would otherwise still be
    // there for later tests.
    RegistrationFaults().clear();
}
