/*
 * Plays through the news list, its gifts and the patch notes by tapping in the running game, then
 * compares the screen and the balance with what the news manager holds. Checks for news run in the
 * background, so the helpers let game time pass until they end. Tests that close or kill the game
 * and arrive again look at what survives a run. A few call the readers of stories and patch notes
 * directly.
 */
#include "core/PlayerPrefsUtil.h"
#include "engine/canvas/Pointers.h"
#include "engine/canvas/TextField.h"
#include "engine/net/Http.h"
#include "online/guests/Portal.h"
#include "online/rules/news/GameNewsManager.h"
#include "online/rules/news/PatchNotesController.h"
#include "support/looks/Speaking.h"
#include "support/services/Outside.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

class News : public Outside {
protected:
    // Stories are listed from their day on, so the date is fixed before a program starts; the
    // story dated 2026-12-27 then lies one day ahead.
    News() { clock.StartAt(TimePoint::Date(2026, 12, 26)); }

    static GameNewsManager& Manager() { return *GameNewsManager::instance(); }
    // Asks for a check, waits until the manager has finished it and returns the ids in the
    // manager's order. Without the wait the list could still be the one from before the check.
    std::vector<std::string> Listed() {
        Manager().CheckNews();
        PassUntil([] { return !Manager().IsChecking(); });
        std::vector<std::string> ids;
        for (const NewsItemData& story : Manager().NewsItems()) ids.push_back(story.NewsId);
        return ids;
    }
    void OpenStory(const char* id) {
        OpenTab("Help");
        ASSERT_TRUE(Tap("w_news"));
        ASSERT_TRUE(Tap(id));
    }
};

TEST_F(News, APlayerClaimsReadsAndFindsTheSecretOnDefaultSettings) {
    Arrive();
    EXPECT_FALSE(Tap("News"));
    ReachDryLand();
    EXPECT_THAT(Listed(), ElementsAre("news_tut_id"));
    double before = Varadodiz();

    ASSERT_TRUE(Tap("News"));
    ASSERT_TRUE(Tap("news_tut_id"));
    // Escape must not leave a story whose gift is still open; the claim button can be tapped right
    // afterwards.
    Hit(Key::Escape);
    EXPECT_FALSE(Tap("close")) << "a gift can't be passed by";
    ASSERT_TRUE(Tap("d_claim"));
    EXPECT_EQ(Varadodiz(), before + 1);
    ASSERT_TRUE(Tap("d_back"));
    int unread = Manager().GetUnreadCount();
    EXPECT_GE(unread, 5);
    ASSERT_TRUE(Tap("why_reboot"));
    EXPECT_EQ(Manager().GetUnreadCount(), unread - 1);
    Hit(Key::Escape);
    ASSERT_TRUE(Tap("w_close")) << "Escape leads back to the list";

    OpenTab("Help");
    EXPECT_THAT(Words(), Not(AnyOf(HasSubstr("Privacy policy"), HasSubstr("Feedback"))));
    ASSERT_TRUE(Tap("w_patch_notes"));
    EXPECT_THAT(Words(), AllOf(HasSubstr("The whole story can be played"), Not(HasSubstr("N/A"))));
    ASSERT_TRUE(Tap("w_close"));
    EXPECT_THAT(Words(), Not(AnyOf(HasSubstr("Forum"), HasSubstr("rewarded"))));
    ASSERT_TRUE(Tap("w_close"));

    LookAt(PORTAL_PLACE);
    // The wrong word comes first, so that the item is seen to be missing before it is won. The
    // right one has a leading blank, which must not spoil the match.
    for (auto [word, isRight] : {std::pair{"silk", false}, {" velvet", true}}) {
        ASSERT_TRUE(Tap("Code stand"));
        Every<TextField>().at(0)->SetText(word);
        ASSERT_TRUE(Tap("portal_code_confirm") && Tap("w_ok"));
        EXPECT_EQ(ItemInfo::FindItem("ach_roblox").OwnsAnyAmountOf(), isRight);
    }
    EXPECT_THAT(opened, IsEmpty());
    EXPECT_EQ(HttpExchange::UnderWay(), 0);

    // The service remembers the claim, also when this machine has forgotten the story.
    PlayerPrefsUtil::DeleteKey(GameNewsManager::NEWS_TUTORIAL_PREFSKEY);
    Close();
    Arrive();
    OpenStory("news_tut_id");
    EXPECT_FALSE(Tap("d_claim"));
    EXPECT_EQ(Varadodiz(), before + 1);
}

TEST_F(News, AStoryIsListedForItsAudienceAndFromItsDay) {
    // Testers and strangers fail by audience, phones by platform, devices by device and tomorrow
    // by date. The story players is listed although it names the phone platform, so an audience of
    // prod outweighs the platform, while phones, with the same platform and no audience, is left
    // out.
    ServeFile("news.txt", R"(
story tomorrow 2026-12-27
	title T
story plain 2026-01-09
	title T
story testers 2026-01-08
	title T
	audience beta
story players 2026-01-07
	title T
	audience prod
	platform phone
story strangers 2026-01-06
	title T
	audience nobody
story phones 2026-01-05
	title T
	platform phone
story devices 2026-01-04
	title T
	audience all
	device phone
story here 2026-01-03
	title T
	platform linux
)");
    StartProgram();
    GameNewsManager::LeaveTutorial();
    Arrive();
    EXPECT_THAT(Listed(), ElementsAre("plain", "players", "here"));
    clock.PassUtc(86400_s);
    Hit(Key::LeftShift);   // the player is still there
    EXPECT_THAT(Listed(), Contains("tomorrow"));
    EXPECT_TRUE((NewsItemData{.audience = "beta"}.IsMeantFor(false)));
    EXPECT_FALSE((NewsItemData{.audience = "prod"}.IsMeantFor(false)));
}

TEST_F(News, SpeakThePlayersLanguageAlsoAfterTheProfileWasDeleted) {
    for (const char* profile : {"first", "next"}) {
        SCOPED_TRACE(profile);
        StartProgram();
        Speaking german("de");
        GameNewsManager::LeaveTutorial();
        Arrive();
        EXPECT_THAT(Listed(), Contains("why_reboot"));
        const std::vector<NewsItemData>& stories = Manager().NewsItems();
        EXPECT_EQ(std::ranges::find(stories, "why_reboot", &NewsItemData::NewsId)->Title, "Wenn es langsamer wird");
        BackendLogin::DeletePlayer();
        Pass(1);
        Close();
    }
}

TEST_F(News, AStoryThatCannotBeReadIsSkipped) {
    ExpectError("Skipping news item");
    // Text that isn't JSON, an array in place of an object and a gift of the wrong type are
    // refused. An object without fields is accepted and gets a body that says there is no text.
    for (const char* body : {"not JSON", "[1]", R"({"gift_cubes": "many"})", ""})
        EXPECT_FALSE(NewsItemData::Read({"id", "Title", body, {}})) << body;
    std::optional<NewsItemData> story = NewsItemData::Read({"id", "Title", "{}", {}});
    EXPECT_THAT(story->Body, HasSubstr("No text"));
    story->SetViewed();
    EXPECT_TRUE(story->HasBeenViewed());
    story->ClearViewed();
    EXPECT_FALSE(story->HasBeenViewed());
}

TEST_F(News, AGiftIsPaidOnceWheneverTheGameIsKilled) {
    Arrive();
    double before = Varadodiz();
    GameNewsManager::LeaveTutorial();
    // The number sets how long a claim runs before the kill: the loop below counts from zero, so
    // it is one frame for time_away and two for events.
    for (auto [id, frames] : {std::pair{"time_away", 0}, {"events", 1}}) {
        SCOPED_TRACE(id);
        OpenStory(id);
        ASSERT_TRUE(Press("d_claim"));
        Press("d_claim");
        for (int i = 0; i <= frames; ++i) Frame();
        Kill();
        Arrive();
        OpenStory(id);
        // Not asserted, since the button may be there or not, depending on how far the claim got.
        // The balance must stand 2 higher either way, and += moves the mark for the next round.
        Tap("d_claim");
        EXPECT_EQ(Varadodiz(), before += 2);
        ASSERT_TRUE(Tap("d_back") && Tap("w_close"));
    }
}

TEST_F(News, TheFirstGiftWaitsForAPlayerWhoLeftItsStoryWithoutIt) {
    Arrive();
    double before = Varadodiz();
    OpenStory("news_tut_id");
    GameNewsManager::LeaveTutorial();   // a claim begins with this, and the game may end right after it
    Kill();
    Arrive();
    OpenStory("news_tut_id");
    ASSERT_TRUE(Tap("d_claim"));
    EXPECT_EQ(Varadodiz(), before + 1);
    Close();
    Arrive();
    EXPECT_THAT(Listed(), Not(Contains("news_tut_id")));
}

TEST_F(News, ThePlayerWaitsForTheStoriesThatTheFirstGiftBrings) {
    Arrive();
    OpenStory("news_tut_id");
    // The delay keeps the check running while the player is back at the list, which must not offer
    // the old story meanwhile.
    Trouble("TitleNews", {.delay = 3_s});
    ASSERT_TRUE(Tap("d_claim") && Tap("d_back"));
    EXPECT_FALSE(Tap("news_tut_id"));
    PassUntil([] { return !Manager().IsChecking(); });
    Pass(0.5);
    EXPECT_TRUE(Tap("why_reboot"));
}

TEST_F(News, WithoutALoginThePanelSaysSoAndCanBeClosed) {
    Trouble("Login", SILENCE);
    Open();
    OpenTree();
    OpenTab("Help");
    ASSERT_TRUE(Tap("w_news"));
    Pass(10, 0.25);
    EXPECT_THAT(Words(), HasSubstr("can't be fetched"));
    ASSERT_TRUE(Tap("w_close"));
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
}

TEST_F(News, AGiftWhoseStateIsUnknownIsNotOffered) {
    Arrive();
    Trouble("GetUserData", {.error = BackendErrorCode::UnknownError});
    ExpectError("confirm gift claim");
    ExpectError("A request failed");
    // While the request fails, the gift is neither offered nor called claimed, yet the story
    // counts as read. Once the trouble ends, opening it again offers the gift.
    OpenStory("news_tut_id");
    EXPECT_FALSE(Tap("d_claim"));
    EXPECT_THAT(Words(), Not(HasSubstr("You have claimed")));
    EXPECT_FALSE(Manager().HasCubeRewards()) << "the story was read";
    EXPECT_TRUE(Tap("d_back"));
    PassUntil([] { return !Manager().IsChecking(); });
    Pass(0.5);
    EXPECT_GT(Manager().GetUnreadCount(), 0) << "the other stories come without the gift, too";
    EndTrouble();
    EXPECT_TRUE(Tap("news_tut_id") && Tap("d_claim"));
}

TEST_F(News, PatchNotesComeInTheNearestLanguage) {
    const char* file =
        "<zh-CN>simple</zh-CN><other>x</other><en-US>a &amp; b</en-US><pt-BR>notas</pt-BR><es-ES>es</es-ES>";
    // A bare pt takes pt-BR, but es-419 doesn't take es-ES and zh-TW doesn't take zh-CN: another
    // region falls back to en-US, as does a missing language.
    for (auto [code, notes] :
         {std::pair{"pt", "notas"}, {"es-419", "a & b"}, {"zh-TW", "a & b"}, {"zh-CN", "simple"}, {"de", "a & b"}})
        EXPECT_EQ(PatchNotesController::NotesFor(file, code), notes) << code;

    // Refused are a tag left open, a document type that declares an entity, and notes of 1 << 20
    // characters, which is 1,048,576.
    ExpectError("Error deserializing patch notes");
    for (std::string broken :
         {std::string("<en-US>open"), std::string("<!DOCTYPE x [<!ENTITY a 'b'>]><en-US>&a;</en-US>"),
          "<en-US>" + std::string(1 << 20, 'x') + "</en-US>"})
        EXPECT_FALSE(PatchNotesController::NotesFor(broken, "en")) << broken.substr(0, 20);
}

TEST_F(News, PatchNotesShowOnlyADateThatThereIs) {
    // Leading zeros may be missing, but dashes and all three parts are needed, and the day must
    // exist: 2025-02-30 has the right form and still gives N/A.
    for (auto [date, isGood] : {std::pair{"2025-3-7", true},
                                {"2025/03/07", false},
                                {"2025-03", false},
                                {"2025-13-40", false},
                                {"2025-02-30", false}}) {
        (*Server::GlobalVars::vars)["notes_date"] = date;
        EXPECT_THAT(PatchNotesController::Details(), HasSubstr(isGood ? "2025" : "N/A")) << date;
    }
}

}   // namespace
