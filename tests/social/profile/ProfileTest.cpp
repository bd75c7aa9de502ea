/*
 * Checks player profiles from the rules up to the taps. The first four tests call the avatar
 * table, name, badge and activity rules directly. The rest share a fixture that opens the game,
 * plays other players' parts through AtService and reads the outcome from widgets, statistics or
 * friend lists. Requests are answered only as time passes, so a step that needs an answer is
 * followed by Pass or PassUntil. Errors a test provokes are announced with ExpectError before the
 * step that raises them.
 */
#include <gmock/gmock.h>

#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "economy/TimeManager.h"
#include "engine/figures/Figure.h"
#include "engine/render/Mesh.h"
#include "gallery/widgets/RaceTimes.h"
#include "items/ItemSpriteResolver.h"
#include "items/ItemSprites.h"
#include "items/ProfileAvatarStoreCatalog.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/boards/RankList.h"
#include "social/profile/AvatarFigure.h"
#include "social/profile/NamePanels.h"
#include "social/profile/PlayerProfileCardDetailUI.h"
#include "social/profile/ProfilePanels.h"
#include "social/profile/ProfilePickers.h"
#include "social/rules/profile/Activity.h"
#include "social/rules/profile/Friends.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/PlayerNames.h"
#include "social/rules/profile/ProfileBadges.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "stores/rules/Artifacts.h"
#include "support/services/AmongOthers.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/ScrollViews.h"
#include "ui/panels/UIBasePanel.h"

namespace game {
namespace {

using namespace engine;
using namespace testing;
using Icons = ProfileIconManager;

TEST(AvatarTable, FindsAnAvatarByAnyOfItsValuesAndNamesEachFault) {
    AvatarTable table;
    // The entries clash on purpose. Frog claims "25" and "fern", which the earlier fern already
    // holds, a second fern follows, one id is empty, and the free value "lost" belongs to no
    // avatar.
    table.Build(
        {.registry =
             {{{"fern", "25", {}, {"old fern"}}, {"frog", "30", {}, {"25", "fern"}}, {"fern", "31"}, {"", "32"}}},
         .profileIcons = {{"30", "single"}},
         .profilePacks = {{"pack", {"fern", "frog"}}},
         .FreeAvatarValues = {"lost"}});
    // The id, the value and the alias all lead to the first entry that claimed them, so frog's
    // later claim on "25" changes nothing. The comparison minds upper and lower case, and an
    // unknown value gives an empty string.
    for (const char* value : {"fern", "25", "old fern"}) EXPECT_EQ(table.Canonicalize(value), "fern");
    EXPECT_EQ(table.Canonicalize("Fern"), "");
    // Frog is sold singly, through its value 30, and also in the pack; the single item wins. Fern
    // is only in the pack, so the pack unlocks it.
    EXPECT_EQ(table.ResolveAvatar("frog")->UnlockItemId, "single");
    EXPECT_EQ(table.ResolveAvatar("fern")->UnlockItemId, "pack");
    // ElementsAre fixes both the number and the order of the messages, so building has to go on
    // after a fault and report the rest.
    EXPECT_THAT(table.buildErrors,
                ElementsAre(HasSubstr("claimed by both"), HasSubstr("duplicate"), HasSubstr("empty stableId"),
                            HasSubstr("token 'fern'"), HasSubstr("free avatar value 'lost'")));
}

TEST(PlayerNames, AreRefusedForWordsDomainsAndMarks) {
    for (const char* name : {"Ada", "Dr.Who", "Classic_Bass", "Essex!!", "Émilie"})
        EXPECT_TRUE(PlayerNames::IsAcceptable(name)) << name;
    // Each name breaks a rule in its own way: too short, a word hidden in other letters, a digit
    // standing for a letter, a word set off by an underscore, a domain, and too many marks.
    // "Essex!!" and "Classic_Bass" above show that a word inside a longer one and two marks still
    // pass.
    for (const char* name : {"Al", "xXFuckXx", "b1tch", "big_ass", "win.com", "what?!?"})
        EXPECT_FALSE(PlayerNames::IsAcceptable(name)) << name;
}

TEST(ProfileBadges, AreCountedOverAllTiers) {
    // The expected counts fit a value read as three pairs of digits, each adding its number less
    // one and never less than zero. 30204 splits into 3, 2 and 4, giving 2 + 1 + 3 = 6; 20000
    // gives 1 + 0 + 0; 999999 gives 3 * 98 = 294.
    for (auto [value, count] : {std::pair(30204, 6), {10101, 0}, {20000, 1}, {999999, 294}})
        EXPECT_EQ(ProfileBadges::Count(value), count);
}

TEST(Activity, GoesByTheMinutesSinceTheLastMove) {
    using enum Activity::AVATAR_ACTIVE_STATE;
    FakeClocks clock;
    // The cases sit on the edges: exactly 5 minutes is already AFK and exactly 480 already SLEEP.
    // The wording has finer steps than the state, so two rows can share a state and differ in
    // words.
    for (auto [minutes, state, words] : {std::tuple(4.9, PLAYING, "at work"),
                                         {5, AFK, "a break"},
                                         {479, AFK, "away"},
                                         {480, SLEEP, "asleep"},
                                         {2160, SLEEP, "hibernating"}}) {
        // Stamps are minutes since the Unix epoch, not seconds, hence the division by 60 before
        // the age is taken off.
        double stamp = clocks().Utc().UnixSeconds() / 60 - minutes;
        EXPECT_EQ(Activity::StateOf(stamp), state) << minutes;
        EXPECT_THAT(Activity::GetActiveStatusString(stamp), HasSubstr(words));
    }
}

// Brings the player to the state most tests start from. Tests that need a moment before the login,
// or a scene of their own, call Open or OpenScene themselves instead of Arrive.
class Profile : public AmongOthers {
protected:
    void Arrive() {
        Open();
        OpenTree();
        // Waits for the friend list, not for a fixed time. The list gets an entry even for a
        // player who follows nobody yet, otherwise this would never end.
        PassUntil([] { return !Friends::friends->empty(); });
    }
    void ArriveAs(const std::string& name) {
        Arrive();
        // The name goes out only after Arrive has finished; the short pass afterwards leaves time
        // for the answer.
        OwnProfile::UpdatePlayerName(name);
        Pass(0.2);
    }
    // Includes inactive objects, so the board is found while its tab is hidden. The result is
    // dereferenced unchecked: a board must have been created first, for instance by opening the
    // profile card.
    static LeaderBoardManager& Levels() {
        return *ui().GetPanelContainer().GetInChildren<LeaderBoardManager>(Inactive::Include);
    }
};

TEST_F(Profile, EveryAvatarHasAPictureAndWhatTheStoreSellsOpensOne) {
    OpenWithoutScene();
    EXPECT_THAT(Icons::Table().buildErrors, IsEmpty());
    for (auto& [id, avatar] : Icons::Table().Defs())
        EXPECT_TRUE(ItemSpriteResolver::TryResolve(avatar.SpriteReference)) << id;
    for (auto& [id, item] : ItemInfo::items()) {
        // Ids ending in "_color" carry the same tag but sell card colours, as
        // store_profile_bg_color does in a later test, so no picture is expected for them.
        if (item->ContainsMetaTag(MetaTag::STORE_PROFILE_ICON) && !id.ends_with("_color"))
            EXPECT_NE(Icons::GetURLFromStoreID(id), "") << id;
    }
    for (const ProfileBadges::Row& row : ProfileBadges::Table())
        EXPECT_TRUE(ItemSpriteResolver::TryResolve(ItemSpriteReference::EventBadge(row.items[0]))) << row.statistic;
    // Without a predicate only the avatars open to everyone are listed. A predicate that accepts
    // everything must give the whole table, so no avatar is left out of the picker.
    EXPECT_GE(Icons::EnumerateAvailableAvatarValues({}).size(), 14);
    EXPECT_EQ(Icons::EnumerateAvailableAvatarValues([](auto&) { return true; }).size(), Icons::Table().Defs().size());

    ExpectError("whitespace");
    ExpectError("negative");
    ItemSpriteReference icon("atlas", "picture");
    ProfileAvatarStoreCatalog catalog{
        {{" spaced", 5, icon}, {"known", 5, icon}, {"paid for", -1, icon}, {"new", 7, icon}}};
    // Of the four offers only "new" is added: " spaced" and the negative price are refused with
    // the errors announced above, and "known" is already in the list. The result is the old item
    // followed by one costing 7.
    EXPECT_THAT(catalog.AppendMissingItemInfos({{.type = "known"}}),
                ElementsAre(_, testing::Field(&ItemDefinition::baseCost, Cry::MakeA(7))));
}

TEST_F(Profile, AnAvatarThatIsAFigureFillsTheMiddleOfItsPlace) {
    Open();
    for (auto& [id, avatar] : Icons::Table().Defs()) {
        Template figure = AvatarFigure(id);
        // Avatars that are plain pictures have no figure and give an empty template.
        if (!figure) continue;
        SceneObject& made = figure.Make(world().Active().Add("place"));
        const Figure& model = *made.GetInChildren<Figure>();
        const BoundingBox& bounds = model.Bounds();
        // Both opposite corners must lie 0.5 from the origin in world space. A wrong scale changes
        // both distances, while a shift along the diagonal makes one longer and the other shorter.
        // The fourth component 1 lets the matrix's translation take part.
        for (const Vector3& corner : {bounds.min, bounds.max})
            EXPECT_NEAR(glm::length(Vector3(model.object().WorldMatrix() * glm::vec4(corner, 1))), 0.5, 0.01) << id;
        made.Parent()->Destroy();
    }
}

TEST_F(Profile, TheIntroductionLeadsThroughNameAndPictureOnce) {
    OpenScene("tea");
    // Takes the name before the player asks for it, so that the longer entry below collides once
    // its spaces are gone.
    AtService([](HomeService& service) { Join(service, "TwentyCharactersLong"); });
    ASSERT_TRUE(Tap("Leaderboard"));
    Pass(2);
    ASSERT_TRUE(Tap("w_letsgo") && Tap("w_ok"));
    EXPECT_THAT(Field().Text(), MatchesRegex("Tardigrade[1-9][0-9][0-9]")) << "which OK takes at once";
    Field().SetText("Twenty Characters Long");
    ASSERT_TRUE(Tap("w_ok"));
    // Instead of being accepted, the taken name is replaced in the field by a suggestion: 16
    // letters and a number from 100 to 999, 19 characters in all.
    EXPECT_THAT(Field().Text(), MatchesRegex("TwentyCharacters[1-9][0-9][0-9]"));
    // The introduction offers no way out before a name is chosen, unlike the name panel after a
    // failed request in the next test.
    EXPECT_FALSE(Tap("close"));
    Field().SetText("Ada");
    ASSERT_TRUE(Tap("w_ok") && Tap("w_ok") && Tap("avatar 94") && Tap("w_ok"));
    EXPECT_TRUE(IsWritten("New researcher"));
    ASSERT_TRUE(Tap("w_ok"));
    // The tile is found by the value 94, but what gets stored is the avatar's id.
    EXPECT_EQ(HighScore::playerInfo().Profile.AvatarUrl, "frog");
    EXPECT_EQ(PlayerPrefsUtil::GetString("PlayerName"), "Ada");

    // A second change of name must not start the introduction again, so no panel may be open
    // afterwards.
    OwnProfile::UpdatePlayerName("Grace");
    Pass(1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
}

TEST_F(Profile, AFailingServiceLetsThePlayerOutAndShowsNothingAsChosen) {
    Arrive();
    ExpectError("told to fail");
    // From here on update requests fail with a connection error. Both halves of the test depend on
    // it: the name in the first, the picture in the second.
    Trouble("Update", {.error = BackendErrorCode::ConnectionError});
    InputName::Show(true).input->SetText("Ada");
    Pass(0.6);
    ASSERT_TRUE(Tap("w_ok"));
    // The typed name stays in the field after the failure, so the player needn't enter it again.
    EXPECT_EQ(Field().Text(), "Ada");
    EXPECT_TRUE(UIBasePanel::ActivePanel()->dismissOnBackgroundTouch);   // so the back key leads out too
    OwnProfile::OnNameChanged.Raise();                                   // on another machine
    Pass(1);
    ASSERT_TRUE(Tap("close"));

    PlayerProfilePickPicture::Show(false);
    Pass(0.6);
    ASSERT_TRUE(Tap("avatar 94"));
    // The picture was tapped but its saving failed, so the panel must still show the icon for an
    // empty id and not the frog.
    EXPECT_EQ(ui().Find<PlayerProfilePickPicture>()->currentImg->GetSprite(), Icons::GetIcon(""));
}

TEST_F(Profile, ColoursAndBoughtAvatarsReachTheOwnCard) {
    ArriveAs("Ada");
    for (bool isOutline : {false, true}) EXPECT_EQ(PlayerProfilePickColor::Swatches(isOutline, isOutline).size(), 110);
    // Only the background colour is owned, which is why "edit colalt" can't be tapped below while
    // "edit colmain" can.
    Item("store_profile_bg_color").SetOwned(1);
    // Announcing the bought pack is enough to put one of its birds on the card; no picture is
    // picked by hand.
    Artifacts::OnCosmeticChange.Raise(Item("store_icon_bird_pack"));
    ASSERT_TRUE(Tap("Profile") && Tap("w_edit_profile"));
    EXPECT_EQ(ui().Find<PlayerProfileCardDetailUI>()->avatar->GetSprite(), Icons::GetIcon("dove"));
    EXPECT_FALSE(Tap("edit colalt"));
    ASSERT_TRUE(Tap("edit colmain") && Tap("colour 2196F3") && Tap("w_ok"));
    EXPECT_EQ(UIBasePanel::ActivePanel()->panel->Get<Image>()->Style().top, Color::Hex(0x2196f3));
    // Reads the statistics back from the service, so the check below sees what was stored and not
    // just what the card shows.
    PlayerStatistics::GetPersonalStatistics();
    Pass(0.2);
    // The colour is kept as a plain number: 0x2196F3 is 33 * 65536 + 150 * 256 + 243 = 2201331.
    EXPECT_EQ(PlayerStatistics::FindStatByName("colmain")->Value, 2'201'331);
    BackendGateway::ForgetAllCredentials();
    ASSERT_TRUE(Tap("edit colmain") && Tap("colour F44336") && Tap("w_ok"));
    EXPECT_EQ(UIBasePanel::ActivePanel()->panel->Get<Image>()->Style().top, Color::Hex(0xf44336)) << "also offline";
}

TEST_F(Profile, OneFollowsAnotherFromTheLevelBoardOrByTheirId) {
    ArriveAs("Ada");
    std::string grace, alan;
    // Grace gets a level and statistics, Alan nothing but a name, so the rows below cover a friend
    // with a score and one without.
    AtService([&](HomeService& service) {
        grace = Join(service, "Grace");
        PostLevel(service, 12, "Grace||owl");
        service.Serve(UpdatePlayerStatisticsRequest{.Statistics = {{"dino", 7}, {"bdg_tea", 30204}}});
        alan = Join(service, "Alan");
    });
    ASSERT_TRUE(Tap("Profile") && Tap("w_tab_leaderboard") && Tap("row Grace"));
    EXPECT_TRUE(IsWritten("Level 12") && IsWritten("Rank 7"));
    int pages = 0;
    // Connected only after the level board has loaded, so the first page isn't counted. Following
    // people and filling the friends view must add nothing to the count.
    ScopedConnection reading = Levels().LeaderboardUpdated.Connect([&] { ++pages; });
    ASSERT_TRUE(Tap("w_follow") && Tap("w_ok"));
    PassUntil([&] { return Friends::IsFollowed(grace); });
    ASSERT_TRUE(Tap("close") && Tap("w_tab_friends") && Tap("a_add_friend"));
    // Written in lower case on purpose: the search has to find Grace anyway and notice that she is
    // followed already.
    Field().SetText("grace");
    ASSERT_TRUE(Tap("w_ok"));
    EXPECT_TRUE(IsWritten("already follow"));
    ASSERT_TRUE(Tap("w_ok"));
    SetClipboardText(alan + "\n");   // as a whole line is copied
    ASSERT_TRUE(Tap("w_paste") && Tap("w_ok") && Tap("w_ok"));
    Pass(1.5);
    // Friends with a level come first, Grace with 12 at the top and the player after her. Alan has
    // posted none, so he is last and shows a dash.
    EXPECT_THAT(Levels().list->Rows(),
                ElementsAre(testing::Field(&RankRowData::level, "12"), testing::Field(&RankRowData::isPlayer, true),
                            testing::Field(&RankRowData::score, "-")));
    ASSERT_TRUE(Tap("row Grace") && Tap("w_unfollow"));
    EXPECT_FALSE(Friends::IsFollowed(grace));
    EXPECT_EQ(pages, 0) << "the level board stays where the player was reading";
}

TEST_F(Profile, WithoutASharedServiceNobodyElseIsPromised) {
    // Has to happen before ArriveAs, which opens the game; without the settings each of these
    // pages must say that there is no service.
    std::filesystem::remove(folder / "settings.txt");
    ArriveAs("Ada");
    ASSERT_TRUE(Tap("Profile") && Tap("w_tab_leaderboard"));
    EXPECT_TRUE(IsWritten("No service"));
    ASSERT_TRUE(Tap("w_tab_friends"));
    EXPECT_TRUE(IsWritten("No service"));
    ASSERT_TRUE(Tap("w_tab_profile") && Tap("w_edit_profile") && Tap("edit name"));
    EXPECT_TRUE(IsWritten("No service") && !IsWritten("Other players"));
}

TEST_F(Profile, TheOwnCardTellsWhatTheGameKnows) {
    ArriveAs("Ada");
    for (auto [id, owned] : {std::pair{"stat_ascend", 44}, {"stat_dino_rank", 20}, {"stat_beyond_rank", 4}})
        Item(id).SetOwned(owned);
    Item("stat_total_player_level").SetOwned(36);
    ASSERT_TRUE(Tap("Profile"));
    EXPECT_TRUE(IsWritten("44") && IsWritten("Rank 20") && IsWritten("Rank 4"));
    EXPECT_TRUE(IsWritten("<sprite=101> 36") && !IsWritten("<sprite=3> 36")) << "a level is no amount of metabits";
    EXPECT_FALSE(IsWritten("Fastest singularity"));
    TimeManager::instance().statFastestTime2Sing = 3725_s;
    // The card is closed and opened again to take up the new time. 3725 seconds are 1 hour, 2
    // minutes and 5 seconds, and the seconds are dropped. While no time was set, the line was left
    // out altogether.
    ASSERT_TRUE(Tap("close") && Tap("Profile"));
    EXPECT_TRUE(IsWritten("Fastest singularity") && IsWritten("1h 2m"));
}

TEST_F(Profile, TheOwnCardNamesThePlayerEvenIfTheirRecordWasNotRead) {
    ArriveAs("Ada");
    // Empties the record that came with the login, so the card has to take the name from
    // elsewhere.
    BackendLogin::playerInfo = FriendInfo();
    ProfilePanels::ShowPlayerProfile(BackendLogin::playerId());
    Pass(1);
    EXPECT_THAT(ui().Find<PlayerProfileCardDetailUI>()->textName->Text(), HasSubstr("Ada"));
}

TEST_F(Profile, EveryBoardFollowsTheViewThatWasChosenLast) {
    OpenScene("tea");
    OwnProfile::UpdatePlayerName("Ada");
    Pass(1);
    ASSERT_TRUE(Tap("Leaderboard"));
    ProfilePanels::ShowPlayerProfile(BackendLogin::playerId());
    Pass(1);
    ASSERT_TRUE(Tap("w_tab_leaderboard") && Tap("close"));
    ASSERT_TRUE(Tap("Leaderboard"));
    // The level view was chosen on the profile card, yet the separately opened board follows it.
    // The tap below shows that the race text does appear once that view is chosen.
    EXPECT_FALSE(IsWritten("leads the race"));
    ASSERT_TRUE(Tap("l_research_race"));
    EXPECT_TRUE(IsWritten("leads the race"));
}

TEST_F(Profile, AFriendWithoutANameIsShownByTheirId) {
    ArriveAs("Ada");
    std::string stranger;
    // Logging in creates the account without giving it a name, so the id is all there is to show.
    AtService([&](HomeService& service) { stranger = service.Serve(LoginWithCustomIdRequest{"x", true}).PlayerId; });
    Friends::AddFriend(Friends::FriendIdType::PlayerId, stranger, false, false);
    ASSERT_TRUE(Tap("Profile") && Tap("w_tab_friends"));
    EXPECT_TRUE(IsWritten(stranger));
}

TEST_F(Profile, OwnAchievementsOfOtherWorldsCountAtOnce) {
    Arrive();
    ItemInfo::FindItem("stat_dino_ach_total").SetOwned(100);
    ItemInfo::FindItem("stat_dino_ach").SetOwned(40);
    // The profile carries an older count of 10 while the game itself knows 40. As the id is the
    // player's own, the local count must win.
    PlayerProfile profile{.PlayerId = BackendLogin::playerId(), .Statistics = {{PlayerStatistics::STAT_ACH_DINO, 10}}};
    EXPECT_THAT(ProfileFacts(profile).dinoAchievements, HasSubstr("40"));
}

TEST_F(Profile, TheAnswerForOneCardDoesNotShowOnTheNext) {
    Arrive();
    std::string grace, alan;
    AtService([&](HomeService& service) { grace = Join(service, "Grace"), alan = Join(service, "Alan"); });
    Friends::AddFriend(Friends::FriendIdType::PlayerId, grace, false, false);
    // The card opens for Alan while the request about Grace may still be under way. If her answer
    // were applied to whichever card is open, Alan would count as followed and the follow button
    // would be gone.
    ProfilePanels::ShowPlayerProfile(alan);
    Pass(2);
    EXPECT_TRUE(Tap("w_follow"));
}

TEST_F(Profile, ACardAtTheSideHasNoTabsAndTurnsToTheRaceInAnEvent) {
    OpenScene("tea");
    OwnProfile::UpdatePlayerAvatarUrl("penguin");
    PlayerStatistics::LogHighScoreStatistics({{"mission_complete", 3}, {"mission_total", 7}, {"mission_final", -95}});
    Pass(0.2);
    ProfilePanels::ShowPlayerProfileAtTheSide(BackendLogin::playerId());
    Pass(1);
    EXPECT_FALSE(Tap("w_tab_friends"));
    EXPECT_TRUE(FindLoadedObject("on the card"));
    // The side card starts on the ordinary facts; the mission figures posted above appear only
    // after ToggleStatus.
    EXPECT_FALSE(IsWritten("3/7"));
    ui().Find<PlayerProfileCardDetailUI>()->ToggleStatus();
    Pass(0.5);
    EXPECT_TRUE(IsWritten("3/7") && IsWritten("Finished!"));
    EXPECT_FALSE(IsWritten("Place #")) << "there is nobody to race";
}

TEST_F(Profile, TheLevelBoardCentresOnThePlayerAndDropsLateAnswers) {
    ArriveAs("Ada");
    // With 125 others there are more players than the 101 rows the list shows, so it has to pick
    // the part around the player.
    AtService([](HomeService& service) {
        for (int i = 0; i < 125; ++i)
            Join(service, fmt::format("player {}", i)), PostLevel(service, i < 25 ? 5 : -5, "");
    });
    ExpectError("told to fail");
    ASSERT_TRUE(Tap("Profile"));
    // The player's own statistics can't be posted from here on, and the board must load all the
    // same.
    Trouble("UpdateStatistics", {.error = BackendErrorCode::UnknownError});
    ASSERT_TRUE(Tap("w_tab_leaderboard"));
    const RankList& list = *Levels().list;
    ASSERT_EQ(list.Rows().size(), 101);
    auto own = std::ranges::find_if(list.Rows(), &RankRowData::isPlayer);
    // Scrolling runs from 1 at the top to 0 at the bottom. 101 rows leave 100 steps between them,
    // so row 25, for example, would belong at 0.75.
    EXPECT_NEAR(list.scroll->NormalizedPosition().y, 1 - float(own - list.Rows().begin()) / 100, 0.001);
    std::vector<RankRow*> rows = list.object().GetAllInChildren<RankRow>();
    // Row objects exist only for the part near the view, far fewer than the 101 entries. The
    // player's own row must be among them and have its centre inside the list.
    EXPECT_LT(rows.size(), 15);
    EXPECT_TRUE(std::ranges::any_of(rows, [&](const RankRow* row) {
        Rect area = RectOf(row->object()).AreaOnScreen();
        return row->object().name == "row Ada" && RectOf(list.object()).AreaOnScreen().Contains(area.Center());
    })) << "the player's own row is out of sight";

    // The slow top 100 is asked for and left at once for the friends tab. Its answer arrives
    // during the pass and must not replace the single friends row.
    Trouble("GetEntityLeaderboard", {.delay = 1_s});
    ASSERT_TRUE(Tap("leaderboard_top_100") && Tap("w_tab_friends"));
    Pass(1);
    EXPECT_EQ(list.Rows().size(), 1);
    EXPECT_TRUE(IsWritten("Nobody else"));

    EndTrouble();
    ASSERT_TRUE(Tap("w_tab_leaderboard") && Tap("leaderboard_top_100") && Tap("w_tab_leaderboard"));
    EXPECT_EQ(list.Rows().size(), 101) << "the tab leads back from the top 100";
}

TEST_F(Profile, ABoardThatWasOpenedBeforeTheLoginFillsWithIt) {
    Open();
    ASSERT_FALSE(BackendLogin::IsLoggedIn());
    LeaderBoardManager& board = LeaderBoardManager::AddTo(ui().GetPanelContainer());
    board.RefreshCurrentLeaderBoard();
    // Refreshing before the login ends in an error. No second refresh is called below, so the
    // board has to fill itself when the login comes.
    EXPECT_EQ(board.loadState, LeaderBoardManager::LoadState::Error);
    PassUntil([&] { return board.list->Rows().size() == 1; });
}

TEST_F(Profile, WhatOthersWriteIsOnlyText) {
    Arrive();
    RankRow& row = RankRow::AddTo(ui().GetPanelContainer());
    // Names and avatars come from other players and may hold anything: markup, a text key, a
    // picture path, a file path, excessive length, or broken UTF-8 with a line break.
    for (std::string hostile :
         {std::string("<size=900>big"), std::string("w_ok"), std::string("ui/icons/close"),
          std::string("../../etc/passwd"), std::string(10'000, 'W'), std::string("a\xff\xfe\n\xe2\x80")}) {
        row.Show({.name = hostile, .avatar = hostile});
        const std::string& shown = row.txtPlayer->Text();
        // Text that survives decoding and encoding unchanged is well-formed UTF-8; a stray or
        // cut-off byte would come back different.
        EXPECT_EQ(Encode(Decode(shown)), shown);
        EXPECT_LE(CharacterCount(shown), PlayerNames::LONGEST + 2);
        EXPECT_THAT(shown, Not(AnyOf(HasSubstr("<size"), HasSubstr("\n"), Eq("w_ok"))));
        EXPECT_EQ(row.avatar->GetSprite(), engine::FindSprite(Icons::DEFAULT_PICTURE));
    }
    EXPECT_THAT(ProfileFacts({.City = "<size=900>Oslo"}).city, AllOf(HasSubstr("Oslo"), Not(HasSubstr("<size"))));
    // Scores are matched to the names by position. "many" is no number for the mantissa, so the
    // entry counts as having no score at all.
    EXPECT_FALSE(
        CreateFriendEntryData({.Scores = {"1", "many", "3"}}, {"player_level", "mantissa", "exponent"}).HasScore);
}

TEST_F(Profile, ACardThatCannotBeReadSaysSo) {
    Arrive();
    ProfilePanels::ShowPlayerProfile("nobody");
    Pass(1);
    EXPECT_TRUE(IsWritten("can't be read"));
}

TEST_F(Profile, TheFixedFriendIsAskedForOnce) {
    GoOnline();
    std::string host;
    AtService([&](HomeService& service) { host = Join(service, "Host"); });
    OverrideSetting("fixed_friend", "Host");
    int failures = 0;
    ScopedConnection counting = Friends::OnFollowFail.Connect([&](const BackendError&) { ++failures; });
    // Both calls are made before any time passes, so the second one meets a request that is still
    // open. It must not lead to a failed follow, which OnFollowFail would count.
    Friends::TryToFriendGameDesigner();
    Friends::TryToFriendGameDesigner();
    PassUntil([&] { return Friends::IsFollowed(host); });
    EXPECT_EQ(failures, 0);
}

TEST_F(Profile, APlainStatisticIsReadInPagesAndTheFinalTimeIsDrawn) {
    ArriveAs("Ada");
    AtService([](HomeService& service) {
        for (int i = 0; i < 120; ++i)
            Join(service, fmt::format("player {}", i)),
                service.Serve(UpdatePlayerStatisticsRequest{.Statistics = {{"rp", 2000 - i}}});
    });
    LeaderBoardManager& board = LeaderBoardManager::AddTo(ui().GetPanelContainer());
    board.GetTopScores(50);
    // Turning back by 100 stops at the first place, whose score is 2000. Turning on by 100 starts
    // at place 101, held by player 100 with 2000 - 100 = 1900.
    for (auto [places, rank, score] : {std::tuple(-100, "1", "2,000"), {100, "101", "1,900"}}) {
        board.TurnPage(places);
        Pass(0.1);
        EXPECT_EQ(board.list->Rows().front().rank, rank);
        EXPECT_EQ(board.list->Rows().front().score, score);
    }

    board.SetLeaderBoardNewStat("mission_final");
    EXPECT_TRUE(IsWritten("Best time"));
    PlayerStatistics::LogHighScoreStatistic("mission_final", -95);
    PlayerStatistics::GetPersonalStatistics();
    SceneObject& chart = AddRect(ui().GetPanelContainer(), "chart").PlaceAt(CENTER, {0, 0}, {200, 300}).object();
    UILineRenderer& line = chart.Add<UILineRenderer>();
    line.missionTimes = chart.Add<LeadboardView>();
    Pass(0.2);
    std::vector<Vertex> corners = line.MakeMesh()->vertices;
    ASSERT_EQ(corners.size(), 4);
    // The line is a single four-cornered strip, and the middle of its last two corners is its end
    // regardless of thickness. It must reach the right edge at 200, at 285 of the 300 height.
    EXPECT_LT(glm::distance((corners[2].position + corners[3].position) / 2.f, Vector3(200, 285, 0)), 0.01);
    ASSERT_TRUE(Tap("row Final"));
    EXPECT_TRUE(IsWritten("Ada"));
}

}   // namespace
}   // namespace game
