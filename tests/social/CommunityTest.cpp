#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/canvas/TextField.h"
#include "online/rules/backend/BackendLogin.h"
#include "social/community/FeedbackManager.h"
#include "social/community/UIShowFeedbackForm.h"
#include "social/rules/CommunityLinks.h"
#include "social/rules/Feedback.h"
#include "support/services/Outside.h"
#include "text/Localization.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

using Community = Outside;

TEST_F(Community, EveryLinkHasItsWordsAndPicture) {
    for (const CommunityLink& link : CommunityLink::All()) {
        EXPECT_TRUE(localization().Find(link.Term("title")) && FindSprite(link.icon)) << link.name;
        EXPECT_TRUE(link.kind == CommunityLink::Kind::Direct || localization().Find(link.Term("text"))) << link.name;
    }
}

TEST_F(Community, ALinkPaysOnceAndAnOldFlagCountsAsPaid) {
    for (const char* setting : {"community_forum", "community_pictures", "community_group"})
        OverrideSetting(setting, "https://example.org/");
    Arrive();
    PlayerPrefsUtil::SetInt("Visitpictures", 1);
    EXPECT_EQ(CommunityLink::UnclaimedRewards(), 10);
    double before = Varadodiz();
    OpenTab("Community");
    ASSERT_TRUE(Tap("link_group_title") && Tap("w_later"));
    for (const char* link : {"link_forum_title", "link_forum_title", "link_pictures_title"})
        ASSERT_TRUE(Tap(link) && Tap("w_visit"));
    EXPECT_THAT(opened, SizeIs(3));
    Kill();
    Arrive();
    EXPECT_EQ(Varadodiz(), before + 5);
}

TEST_F(Community, WhoeverWritesToUsCanCopyTheirId) {
    Arrive();
    OpenTab("Help");
    SetClipboardText("");
    ASSERT_TRUE(Tap("menu_player_id"));
    EXPECT_FALSE(ClipboardText().empty());
    EXPECT_EQ(ClipboardText(), BackendLogin::playerId());
}

TEST_F(Community, OnlyPagesAndMailboxesAreOpened) {
    Arrive();
    SetVariables({{"vellomar", "file:///etc/passwd"}});
    OpenTab("Community");
    ASSERT_TRUE(Tap("link_video_title") && Tap("w_join_btn"));
    EXPECT_THAT(opened, IsEmpty());
    EXPECT_THAT(Words(), HasSubstr("Nothing opened"));
}

TEST_F(Community, ALinkThatIsToComeIsOnlyAnnounced) {
    Arrive();
    SetVariables({{"url_reboot", ""}});
    OpenTab("Community");
    EXPECT_FALSE(Tap("link_video_title"));
    ASSERT_TRUE(Tap("link_promotion_title"));
    EXPECT_FALSE(Tap("w_learn_more"));
    EXPECT_TRUE(Tap("close"));
}

TEST_F(Community, AReviewIsAskedForThreeTimesAndOnlyWithAPage) {
    Arrive();
    UIShowFeedbackForm::AskForReview();
    OverrideSetting("store_page", "https://example.org/s");
    for (int request = 1; request <= 4; ++request) {
        UIShowFeedbackForm::AskForReview();
        Pass(0.6, 0.1);
        EXPECT_EQ(Tap("w_later"), request <= 3);
        EXPECT_EQ(PlayerPrefsUtil::GetInt(Feedback::PrefKey_TimesAsked), request);
    }
}

TEST_F(Community, WhoeverGivesAReviewIsNotAskedAgain) {
    OverrideSetting("store_page", "https://example.org/s");
    Arrive();
    for (bool isNew : {true, false}) {
        UIShowFeedbackForm::AskForReview();
        Pass(0.6, 0.1);
        EXPECT_EQ(Tap("w_review"), isNew);
        EXPECT_THAT(opened, ElementsAre("https://example.org/s"));
    }
}

TEST_F(Community, FeedbackGoesToTheStoreOrByMail) {
    OverrideSetting("store_page", "https://example.org/s");
    OverrideSetting("support_email", "help@example.org");
    Arrive();
    for (auto [way, address] : {std::pair("w_review", "https://example.org/s"), {"w_send_mail", "mailto:help@"}}) {
        OpenTab("Help");
        ASSERT_TRUE(Tap("w_feedback") && Tap(way));
        EXPECT_THAT(opened, Contains(StartsWith(address)));
        UIBasePanel::CloseAllPanels();
        Pass(1, 0.1);
    }
}

TEST_F(Community, TheFormThanksOnlyIfTheMailProgramOpened) {
    OverrideSetting("support_email", "help@example.org");
    Arrive();
    PlayerPrefsUtil::SetString("user_account_email", "tried@example.org");   // of a sign-in that failed
    OpenTab("Help");
    ASSERT_TRUE(Tap("w_write_to_us"));
    Every<TextField>().at(0)->SetText("a+b &cc=x\né");
    for (bool works : {false, true}) {
        browserWorks = works;
        ASSERT_TRUE(Tap("w_send_mail"));
        EXPECT_EQ(Words().find("Thanks for the feedback") != std::string::npos, works);
    }
    EXPECT_THAT(opened.at(1), AllOf(StartsWith("mailto:help@example.org?subject=Feedback-"),
                                    HasSubstr("-linux%20%7C%20"), EndsWith("&body=a%2Bb%20%26cc%3Dx%0A%C3%A9")));
    EXPECT_THAT(Feedback::TesterMailUrl(), EndsWith("+%7C+no+email"));
}

TEST_F(Community, TestersAreAskedOnceAfterTheirFirstMammal) {
    OverrideSetting("survey", "https://example.org/q");
    Arrive();
    EXPECT_EQ(FindLoaded<FeedbackManager>(), nullptr) << "in production";
    FeedbackManager::AddTo(*ui().Find<Hud>()->views);
    Pass(1, 0.1);
    EXPECT_FALSE(Tap("Feedback"));
    ItemInfo::FindItem("item_mammal").SetOwned(1);
    Pass(13, 0.1);
    EXPECT_THAT(Words(), HasSubstr("Thank you for testing"));
    EXPECT_FALSE(Tap("w_email"));
    ASSERT_TRUE(Tap("w_share_feedback") && Tap("close"));
    EXPECT_THAT(opened, ElementsAre(AllOf(StartsWith("https://example.org/q?usp=pp_url&entry.1683917378="),
                                          HasSubstr("&entry.835938797=0&entry.162400487="))));
    EXPECT_TRUE(Tap("Feedback"));
}

}   // namespace
