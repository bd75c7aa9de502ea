#include "core/Settings.h"
#include "engine/render/Png.h"
#include "engine/render/Renderer.h"
#include "online/guests/Portal.h"
#include "support/services/LoopbackService.h"
#include "support/services/Outside.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

using Guests = Outside;

TEST_F(Guests, ThereIsOneTrophyAndItLeadsToTheContest) {
    Arrive();
    SetVariables(
        {{"contest_active", "True"}, {"contest_item", "item_amino_acid"}, {"contest_url", "https://example.org/c"}});
    EXPECT_EQ(CountNamed("Contest trophy"), 0);
    for (int arrival = 0; arrival < 2; ++arrival) SetVariables({{"contest_active", "true"}});
    ASSERT_EQ(CountNamed("Contest trophy"), 1);
    LookAt({3.5f, 2});
    ASSERT_TRUE(Tap("Contest trophy") && Tap("w_learn_more"));
    EXPECT_THAT(opened, ElementsAre("https://example.org/c"));
}

TEST_F(Guests, TheStandNeedsBothContestantsAndTakesOnlyARealBoard) {
    LoopbackService site;
    std::atomic<bool> hasPicture = false;
    ASSERT_TRUE(SavePng(folder / "board.png", 1, 1, std::array<uint8_t, 4>{255, 0, 0, 255}));
    site.On("GET", "/live/mania/maniaboard.png",
            [&, png = *ReadFile(folder / "board.png")](const LoopbackService::Request&) {
                return LoopbackService::Reply{.body = hasPicture ? png : "<html>"};
            });
    OverrideSetting("web_site", site.Url());
    ExpectError("can't be read");
    Arrive();
    SetVariables({{"mania_state", "contest"}, {"mania_cont1", "item_fish"}, {"mania_champ", "item_fish"}});
    EXPECT_EQ(CountNamed("Contest"), 0);

    for (bool isPicture : {false, true}) {
        hasPicture = isPicture;
        SetVariables({{"mania_state", "winner"}, {"mania_cont2", "item_lizard"}, {"mania_winner", "item_lizard"}});
        Pass(1.1, 0.1);
        WaitForNetwork();
        EXPECT_EQ(CountNamed("Contest"), 1);
        EXPECT_EQ(std::ranges::count_if(Renderer::All(), [](Renderer* look) { return look->object().name == "board"; }),
                  isPicture);
    }
    EXPECT_THAT(Words(), HasSubstr("Winner"));
}

TEST_F(Guests, WithoutHostsNothingConnectsAndTheVoteSaysSo) {
    Arrive();
    ReachDryLand();
    Close();
    Arrive();
    SetVariables({{"play_vote", "true"}, {"click_event", "true"}});
    Pass(0.5, 0.1);
    EXPECT_THAT(Words(), HasSubstr("No service is set up"));
    EXPECT_EQ(CountNamed("Rock"), 0);
}

TEST_F(Guests, ThePortalOpensWithItsVariableAndAnAddress) {
    Arrive();
    LookAt(PORTAL_PLACE);
    SetVariables({{"portal", "true"}});
    ASSERT_TRUE(Tap("Portal gate") && Tap("w_ok"));
    OverrideSetting("portal_page", "https://example.org/p");
    ASSERT_TRUE(Tap("Portal gate") && Tap("w_join_btn"));
    EXPECT_THAT(opened, ElementsAre("https://example.org/p"));
}

}   // namespace
