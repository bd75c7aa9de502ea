#include "tutorial/guides/BeyondTutorials.h"

#include <gmock/gmock.h>

#include "beyond/rules/DispatchManager.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "economy/TapIncome.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Screen.h"
#include "nanobots/rules/UIHideNano.h"
#include "support/players/FollowingHints.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/reveal/Reveal.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"

using namespace engine;
using testing::IsEmpty;

namespace game {
namespace {

using LocalizedUiText::Get;
using enum Beyond_Dispatch_Tutorial::TutorialState;

class BeyondTutorials : public FollowingHints {
protected:
    static Beyond_Dispatch_Tutorial& Dispatch() { return *Beyond_Dispatch_Tutorial::instance; }

    // The Moon's reveal has just ended.
    void RevealTheMoon() {
        OpenWithoutScene(SimulationOrigin::Beyond);
        Item("stat_beyond_rank").SetOwned(2);
        for (const char* body : {"s_sol", "s_mercury", "s_venus", "s_earth"}) Item(body).SetOwned(1);
        SaveAndRestart("lte_beyond");
        Pass(2);
        ASSERT_EQ(Dispatch().currentState, Ready);
        Item("s_luna").SetOwned(1);
        Item("s_luna").didShowCutscene = true;
        OnRevealEnded.Raise(Item("s_luna"));
        Pass(1);
        EXPECT_EQ(PanelText(), Get("s_dispatch_tut_2"));
        Tap("w_ok");
    }
};

TEST_F(BeyondTutorials, LeadFromTheFirstStardustToTheFirstCard) {
    readsUnaskedPanels = true;
    Restart("lte_beyond");
    EXPECT_TRUE(UIHideNano::IsHeldBackByTutorial());
    auto& tutorial = dynamic_cast<Beyond_Start_Tutorial&>(*Manager().tutorialList.at(0));
    auto answerShows = [&] {
        constexpr std::array WAYS_ON = {"accept", "dialogue", "prize", "d_collect"};
        if (!IsPlayerFree() && PanelText().empty() && std::ranges::none_of(WAYS_ON, Press)) Hit(Key::Enter);
        return PanelText() == Get("s_tut_cards_body");
    };
    FollowUntil([&] { return answerShows() || tutorial.thisTutorialActive; }, 30);
    Pass(1);
    EXPECT_FALSE(Tap("Boost") || Tap("Boosts") || Tap("Cards")) << "they come later";
    FollowUntil(answerShows, 400, [&] { Hit(Key::K); });
    EXPECT_FALSE(Manager().inTutorial() || UIHideNano::IsHeldBackByTutorial());

    SaveAndRestart("lte_beyond");
    EXPECT_EQ(Item("stat_starter_tutorial").owned(), 1);
    EXPECT_EQ(Item("stat_times_charged").owned(), 1);
    EXPECT_TRUE(Tap("Cards"));
}

TEST_F(BeyondTutorials, LeadOnWhereThePlayerClosedTheGame) {
    Restart("lte_beyond");
    for (const char* reached : {"stat_stardust_tap", "s_sol", "stat_times_charged", "s_mercury"}) {
        FollowUntil([&] { return Item(reached).OwnsAnyAmountOf(); }, 60, [&] { Hit(Key::K); });
        SaveAndRestart("lte_beyond");
    }
    FollowUntil([] { return Item("s_sol").maxLevelReached > 0; }, 120, [&] { Hit(Key::K); });
}

TEST_F(BeyondTutorials, SendTheFirstMissionAndGiveTheHudBack) {
    RevealTheMoon();
    EXPECT_FALSE(Tap("Boost")) << "the world is covered";
    Dispatch().StartTutorial();
    EXPECT_EQ(PanelText(), "") << "a second start does nothing";

    ASSERT_TRUE(Tap("Bodies"));
    EXPECT_EQ(Dispatch().currentState, TabWaiting);
    int taps = TapIncome::TapCount;
    Hit(Key::K);
    EXPECT_EQ(TapIncome::TapCount, taps) << "keys tap no world that the mouse can't reach";
    ASSERT_TRUE(Tap("Dispatch"));
    EXPECT_EQ(Dispatch().currentState, MissionSlotWaiting);
    EXPECT_FALSE(Tap("Bodies"));
    Hit(Key::Tab);
    EXPECT_EQ(Dispatch().currentState, MissionSlotWaiting) << "the panel stays open";
    Hit(Key::Escape);
    EXPECT_EQ(Dispatch().currentState, SidePanelWaiting);
    EXPECT_TRUE(Tap("Bodies") && Tap("Dispatch") && Tap("panel handle"));
    EXPECT_EQ(Dispatch().currentState, SidePanelWaiting) << "the panel's edge closes it, too";

    screen().Resize(450, 900);
    Pass(1);
    FollowUntil([] { return SeenHints() == std::vector<std::string>{"s_tut_dispatch_phobos"}; }, 10);
    Pass(0.5);
    EXPECT_TRUE(Tap(TutorialHint::AllSeen().at(0)->Target()->name));
    EXPECT_EQ(Dispatch().currentState, MissionStarted);
    EXPECT_EQ(PlayerPrefsUtil::GetInt("Beyond_Dispatch_Tutorial"), 4);
    screen().Resize(1280, 720);
    Pass(1);
    EXPECT_TRUE(Tap("Bodies") && Tap("panel handle"));
    EXPECT_EQ(ui().hud->GetState(), HudState::Minimized);
    EXPECT_THAT(SeenHints(), IsEmpty());
    Hit(Key::K);
    EXPECT_GT(TapIncome::TapCount, taps);

    DispatchManager::SkipAheadNodes(120);
    Pass(2);
    EXPECT_EQ(PanelText(), Get("s_dispatch_tut_4"));
    EXPECT_FALSE(Dispatch().inTutorial);
    ExpectFreeHands();
}

TEST_F(BeyondTutorials, EndWithWhicheverMissionIsSentFirst) {
    RevealTheMoon();
    for (const char* step : {"Dispatch", "slot 0", "send beyond_dispatch_luna"}) ASSERT_TRUE(Tap(step)) << step;
    EXPECT_EQ(Dispatch().currentState, MissionStarted);
    DispatchManager::SkipAheadNodes(300);
    Pass(2);
    EXPECT_EQ(PanelText(), Get("s_dispatch_tut_4"));
    EXPECT_FALSE(Dispatch().inTutorial);
}

TEST_F(BeyondTutorials, NoStepLeavesThePlayerLocked) {
    Restart("lte_beyond");
    ExpectNoStepToLock("lte_beyond");
}

TEST_F(BeyondTutorials, AreOverInAVisitAfterTheMoon) {
    RevealTheMoon();
    SaveAndRestart("lte_beyond");
    EXPECT_EQ(Dispatch().currentState, Finished);
    EXPECT_EQ(PlayerPrefsUtil::GetInt("Beyond_Dispatch_Tutorial"), 6);
    EXPECT_FALSE(Manager().inTutorial());
    EXPECT_TRUE(Tap("Boost"));
}

}   // namespace
}   // namespace game
