#include <gmock/gmock.h>

#include "beyond/rules/Constellations.h"
#include "boosts/rules/SpecialOfferManager.h"
#include "core/Constants.h"
#include "core/DebugAnswer.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "debug/rules/BeyondDebugController.h"
#include "debug/rules/Cheats.h"
#include "debug/rules/CurrencyMenus.h"
#include "economy/Calculator.h"
#include "engine/render/Screen.h"
#include "events/rules/EventRun.h"
#include "items/EventData.h"
#include "online/rules/live/RemoteConfigManager.h"
#include "online/rules/web/ServerEndpoint.h"
#include "rewards/rules/Grants.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Bars.h"
#include "social/rules/boards/SegmentedLeaderboardPrizeCheck.h"
#include "support/worlds/Debugging.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {
namespace {

class EachSimulation : public Debugging, public testing::WithParamInterface<SimulationOrigin> {
protected:
    static std::vector<std::string> ButtonsOn(DebugPage page) {
        std::vector<std::string> labels;
        for (const DebugGroup* group : DebugGroup::On(page)) {
            for (const DebugRow& row : group->PresentRows()) {
                if (row.kind == DebugRow::Kind::Button) labels.push_back(row.label);
            }
        }
        return labels;
    }
};

INSTANTIATE_TEST_SUITE_P(, EachSimulation, testing::ValuesIn(SIMULATIONS),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

TEST_P(EachSimulation, AsShippedHasNoWidgetAndNoKeyOfTheTools) {
    OverrideSetting("mode", "PRODUCTION");
    Open(GetParam());
    Hit(Key::Digit8);
    Hit(Key::F6);
    DebugMenu::instance->ShowHideView();
    ui().ShowCredits();
    Pass(0.5);
    for (const char* name : {"debug", "debug view", "frame counters", "store debug", "credits sign", "event tile"})
        EXPECT_FALSE(FindLoadedObject(name)) << name;
    EXPECT_FALSE(*Constants::ZUR_DEBUG_OVERRIDE);
}

// Presses every button. The game begins anew for each page, and after a button that leads away from the menu.
TEST_P(EachSimulation, SurvivesEveryButtonOfTheMenu) {
    Open(GetParam());
    SimulationOrigin simulation = GameScene::Simulation();
    LocalSaveLoader::SaveTo("custom-save-4");
    SaveSystem::SaveDeepBackup();
    SaveFile start = SaveSystem::save();
    for (int page = 0; page < int(DebugPage::COUNT); ++page) {
        std::vector<std::string> labels = ButtonsOn(DebugPage(page));
        EXPECT_EQ(std::set(labels.begin(), labels.end()).size(), labels.size()) << "Two rows have one label";
        for (const std::string& label : labels) {
            SCOPED_TRACE(label);
            ASSERT_EQ(GameScene::Simulation(), simulation);
            const bool printsAsError = label == "Log values";
            if (printsAsError) ExpectError("SAVEDEBUG");
            int errors = gameLog.Errors() + printsAsError;
            int64_t starts = GameScene::StartCount();
            if (!DebugMenu::instance->IsOpen()) ASSERT_TRUE(Press("debug"));
            DebugMenu::instance->ShowPage(DebugPage(page));
            Pass(0.05);
            ASSERT_TRUE(Press(label));
            Pass(1, 0.1);
            if (SaveSystem::HasGame()) SaveSystem::SaveGameAndWait();
            EXPECT_EQ(SaveFileIO::ReadSaveSlotFromFile(SaveFileIO::GetCurrentSaveSlotIndex()).result,
                      SaveFileIO::LoadResult::Success);
            EXPECT_EQ(gameLog.Errors(), errors);

            bool isStillThere =
                GameScene::StartCount() == starts && DebugMenu::instance && DebugMenu::instance->IsOpen();
            if (isStillThere && label != labels.back()) continue;
            Kill();
            Configure();
            for (int slot : {SaveFileIO::SaveSlot1, SaveFileIO::SaveSlot2})
                SaveFileIO::WriteSaveSlotToFile(slot, start);
            Open(GetParam());
        }
    }
}

TEST_P(EachSimulation, KeepsUpWithTheHighestSpeed) {
    Open(GetParam());
    OpenPage(DebugPage::Progress);
    ASSERT_TRUE(Tap(GameScene::IsMainSim() ? "Up to culture" : "One of what is missing"));
    OpenPage(DebugPage::Money);
    ASSERT_TRUE(Tap("x6e10"));
    Pass(3);
    EXPECT_TRUE(Calculator::bank().a.IsFinite());
    EXPECT_TRUE(SaveSystem::SaveGameAndWait());
}

TEST_F(Debugging, DarkMatterWaitsForTheBeyond) {
    OpenWithoutScene();
    Grants::GiveDarkmatter(1000);
    EXPECT_EQ(Item("stat_stored_dark").owned(), 1000);
    EXPECT_EQ(Calculator::bank().e, 0);
    Kill();

    OpenWithoutScene(SimulationOrigin::Beyond);
    double before = Calculator::bank().e;
    Grants::GiveDarkmatter(1000);
    EXPECT_EQ(Calculator::bank().e, before + 1000);
    EXPECT_EQ(Item("stat_stored_dark").owned(), 0);
}

TEST_F(Debugging, APrizeIsOwedOnlyForAPlaceOfTheBoard) {
    ExpectError("out of rage");
    ExpectError("Bad string");
    Open();
    for (const char* place : {"0", "1000", "abc"}) EXPECT_FALSE(Cheats::ForceClaimEventPrize(place)) << place;
    EXPECT_FALSE(SegmentedLeaderboardPrizeCheck::instance()->debugForcePrize);

    OpenPage(DebugPage::Events);
    Type("Place", "3");
    ASSERT_TRUE(Tap("Owe its prize"));
    Pass(2);
    auto claimed = SegmentedLeaderboardPrizeCheck::instance()->GivePrize();
    EXPECT_EQ(claimed ? claimed->rank : 0, 3);
}

TEST_F(Debugging, TypedAmountsAreWholeVaradodizAndAlwaysFinite) {
    ExpectError("not an double");
    OpenWithoutScene();
    struct Case {
        const char* typed;
        bool sets;
        double varadodiz, logits;
    };
    for (auto [typed, sets, varadodiz, logits] : {Case{"0.5", true, 1, 0.5},
                                                  {"10", false, 11, 10.5},
                                                  {"", false, 11, 10.5},
                                                  {" ", true, 11, 10.5},
                                                  {"abc", true, 11, 10.5},
                                                  {"Infinity", true, 11, 10.5},
                                                  {"NaN", false, 11, 10.5},
                                                  {"1e400", true, 11, 10.5},
                                                  {" -3.7 ", true, -3, -3.7},
                                                  {"", true, 0, 0}}) {
        SCOPED_TRACE(typed);
        VaradodizDebugMenuController::ModifyVaradodizHelper(typed, sets);
        DurireAndLogitsDebugMenuController::ModifyLogitsHelper(typed, sets);
        EXPECT_EQ(Calculator::bank().c, varadodiz);
        EXPECT_DOUBLE_EQ(Item("stat_durire").owned(), logits);
    }
}

TEST_F(Debugging, TheBeyondsRankBringsAndTakesItsBodies) {
    ExpectError("invalid int in input field: 'ten'");
    ExpectError("invalid input rank!");
    OpenWithoutScene(SimulationOrigin::Beyond);
    auto owned = [] {
        std::set<std::string> ids;
        for (const ItemInfo* body : Bars::All()) {
            EXPECT_EQ(body->OwnsAnyAmountOf(), body->HasRequiredRank() && !body->locked()) << body->type;
            if (body->OwnsAnyAmountOf()) ids.insert(body->type);
        }
        return ids;
    };
    ASSERT_TRUE(BeyondDebugController::SetRank("3"));
    std::set<std::string> ofRank3 = owned();
    ASSERT_TRUE(BeyondDebugController::SetRank(" 10 "));
    EXPECT_GT(owned().size(), ofRank3.size() + 5);
    Item("s_saturn").maxLevelReached = 2;

    EXPECT_FALSE(BeyondDebugController::SetRank("ten"));
    ASSERT_TRUE(BeyondDebugController::SetRank("3"));
    EXPECT_EQ(ItemInfo::GetCurrentRank(), 3);
    EXPECT_EQ(owned(), ofRank3);
    EXPECT_EQ(Item("s_saturn").maxLevelReached, 0);
}

TEST_F(Debugging, AChosenConstellationIsFinished) {
    Open("lte_beyond");
    OpenPage(DebugPage::Beyond);
    const ItemInfo& second = *Constellations::All()[1];
    Choose("Constellation", ConstellationFigure::Of(second).key);
    ASSERT_TRUE(Tap("Finish it"));
    EXPECT_TRUE(second.IsFinishedConstellation());
    EXPECT_EQ(Item("stat_finished_constellation").owned(), 1);
}

TEST_F(Debugging, AnyEventStartsWhateverTheScheduleSays) {
    Open();
    OpenPage(DebugPage::Events);
    Choose("Event", "cheese /* cheese2147483615 */");
    ASSERT_TRUE(Tap("Start the event"));
    Settle();
    ASSERT_TRUE(EventRun::Playing());
    EXPECT_EQ(EventRun::Playing()->LTE_Name, "cheese");
}

TEST_F(Debugging, OverridesOfTheServicesHoldAndTheStageIsRemembered) {
    Open();
    OpenPage(DebugPage::Shop);
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(Tap("Starter offer"));
    EXPECT_EQ(RemoteConfigManager::GetValue("starter_bundle_mode"), "B");

    OpenPage(DebugPage::Services);
    ASSERT_TRUE(Tap("Group B") && Tap("Development stage"));
    EXPECT_EQ(RemoteConfigManager::GetValue("tutorial_group"), "B");
    EXPECT_EQ(PlayerPrefsUtil::GetString("debug-menu_server-settings"), R"({"endpointMode":1})");
    Pass(5);
    Restart();
    EXPECT_EQ(Server::Endpoint::CurrentMode(), Server::Endpoint::Mode::Dev);
}

TEST_F(Debugging, TheEventTileIsAmongTheDebugObjects) {
    Open();
    OpenTree();
    EXPECT_FALSE(FindLoadedObject("event tile")->IsActive());
    OpenPage(DebugPage::Tools);
    ASSERT_TRUE(Tap("Debug objects"));
    EXPECT_TRUE(FindLoadedObject("event tile")->IsActiveInScene());
}

TEST_F(Debugging, TheDumpOfTutorialsNamesTheirFlags) {
    followsTutorials = true;
    Open();
    OpenPage(DebugPage::Story);
    ASSERT_TRUE(Tap("Log tutorials"));
    EXPECT_EQ(gameLog.Count("[TutorialState] First_Nanobot_Tutorial (nanobot)"), 1);
    EXPECT_EQ(gameLog.Count("'-' stat_show_nanobot_tutorial=0 stat_nanobot_tutorial_ready=0"), 1);
    EXPECT_EQ(gameLog.Count("preferences ValueTut=unset"), 1);
}

}   // namespace
}   // namespace game
