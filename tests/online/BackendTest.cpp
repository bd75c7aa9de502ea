/*
 * Drives the online side of the game against a service on the same machine: login and its retries,
 * the gateway that lets requests through or refuses them, posted statistics, leaderboards and gift
 * claims. The fixture can make requests of one kind fail, wait or stay unanswered, and it records
 * when they were sent. Tests set such trouble first, then let simulated time pass in small steps,
 * since answers arrive only while time passes. Trouble lasts until it is ended or replaced.
 * Killing and reopening the game shows what the save and the service remember between them.
 */
#include <gmock/gmock.h>

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "engine/net/Http.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/Claims.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/backend/SimLevel.h"
#include "online/rules/home/Database.h"
#include "online/rules/live/GlobalVars.h"
#include "prestige/rules/RealityReboot.h"
#include "save/SaveFile.h"
#include "save/SaveNotices.h"
#include "save/SaveSystem.h"
#include "social/profile/BackendErrorPanel.h"
#include "support/Goods.h"
#include "support/services/LoopbackService.h"
#include "support/services/Online.h"
#include "support/services/RecordingSink.h"

using namespace engine;
using namespace game;
using namespace testing;

namespace {

class Backend : public Online {
protected:
    // From now on, records when requests of this kind are sent, and lets them fail or wait as `trouble` says.
    void Watch(std::string part, HomeLink::Trouble trouble = {}) {
        sent.clear();
        *HomeLink::trouble = [=, this](std::string_view name) {
            if (name.find(part) == name.npos) return HomeLink::Trouble();
            sent.push_back(clocks().RealTime());
            return trouble;
        };
    }
    // The value the service holds, or nothing if it knows no such statistic. The last argument
    // lets the request through even when the player counts as idle. If no answer has come after
    // 0.1 seconds, at(0) throws.
    std::optional<int> AtService(const char* statistic) {
        Received<GetPlayerStatisticsResult> received;
        BackendGateway::GetPlayerStatistics({{statistic}}, received, true);
        Pass(0.1);
        const auto& found = received.results.at(0).Statistics;
        return found.empty() ? std::nullopt : std::optional(found[0].Value);
    }
    static std::string Guid() { return SaveSystem::save().customVars["kGuid"]; }
    // Counts the sockets among this process's open file descriptors, which Linux lists under
    // /proc/self/fd.
    static int OpenSockets() {
        return int(std::ranges::count_if(std::filesystem::directory_iterator("/proc/self/fd"),
                                         [](const auto& file) { return file.is_socket(); }));
    }

    // Times on the real clock at which watched requests went out, in order; Watch empties it.
    std::vector<double> sent;
};

}   // namespace

TEST_F(Backend, APlayerIsTheSameAfterARestartAndNothingLeavesTheMachine) {
    // Counted before the game opens, so that the check at the end sees any socket that the game
    // opened and kept.
    int sockets = OpenSockets();
    RecordingSink sink;
    Open("loader");
    PassUntil(BackendLogin::IsLoggedIn);
    std::string id = BackendLogin::playerId(), guid = Guid();
    EXPECT_THAT(guid, MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
    Calculator::GivePayment(Cry::MakeA(1e9));
    MeetNeeds(*"item_amino_acid"_item);
    EXPECT_TRUE(Calculator::BuyItem(*"item_amino_acid"_item));
    EXPECT_EQ(sink.Count("level_up group_id=item_amino_acid"), 1);
    Close();

    sink.Install();
    GoOnline();
    Pass(11, 0.1);
    AssendReset::BigResetWithoutTransition();
    Pass(21, 0.1);
    Close();

    sink.Install();
    Open("loader");
    PassUntil(BackendLogin::IsLoggedIn);
    EXPECT_EQ(BackendLogin::playerId(), id);
    EXPECT_EQ(sink.userId, id);
    EXPECT_EQ(AtService("reboot"), 1);
    // These belong to the player and not to a start, so three openings still log each of them
    // once, whereas the login below is logged three times.
    for (const char* once : {"=first_touch", "=preload", "=ad_consent_display", "=game_new", "group_id=reboot_1"})
        EXPECT_EQ(sink.Count(once), 1) << once;
    EXPECT_EQ(sink.Count("login playtime="), 3);
    EXPECT_LE(OpenSockets(), sockets);
    // The guid is what the player logs in with, so it may appear neither in the game's log nor in
    // what goes to the crash log.
    EXPECT_EQ(gameLog.Count(guid), 0);
    EXPECT_THAT(sink.crashLog, AllOf(Contains("key current_scene=main"), Each(Not(HasSubstr(guid)))));
    EXPECT_THAT(*ReadFile(folder / "memstats_prev.log"), HasSubstr("[MemStats] boot | t="));
}

// The id has to move and not be copied: afterwards the save holds it and the preferences no longer
// do.
TEST_F(Backend, TheIdOfAnOlderVersionMovesIntoTheSave) {
    PlayerPrefsUtil::SetString("kGuid", "old-id");
    GoOnline();
    EXPECT_EQ(Guid(), "old-id");
    EXPECT_FALSE(PlayerPrefsUtil::HasKey("kGuid"));
}

TEST_F(Backend, LogsInWhileTheFirstPanelHoldsTheGame) {
    OpenWithoutScene();
    // The hold has to live to the end of the test. With the game's time stopped, the login must
    // still get through.
    Lock::Hold stillness = clocks().StandStill();
    Pass(3.5, 0.1);
    EXPECT_TRUE(BackendLogin::IsLoggedIn());
}

TEST_F(Backend, FailedLoginsWaitLongerEachTimeAndTheFourthIsReported) {
    RecordingSink sink;
    Watch("Login", {.error = BackendErrorCode::ConnectionError});
    OpenWithoutScene();
    Pass(145, 0.05);
    std::vector<long> waits;
    for (size_t i = 1; i < sent.size(); ++i) waits.push_back(std::lround(sent[i] - sent[i - 1]));
    // The wait grows by 5 seconds each time and stays at 30 from the sixth on. The seven waits add
    // up to 135 seconds, which the 145 passed above cover, and the next attempt would come too
    // late to be counted.
    EXPECT_THAT(waits, ElementsAre(5, 10, 15, 20, 25, 30, 30));
    // Eight attempts fail, but a single report is made.
    EXPECT_THAT(sink.crashLog, Contains(HasSubstr("failed to log in")).Times(1));
}

TEST_F(Backend, ALateAnswerToALoginIsIgnored) {
    PlayerPrefsUtil::SetString("kGuid", "old-id");
    // The answer comes after 32 seconds, when the login has already given up, and the 37 seconds
    // passed below include its arrival. It must not log the player in behind the back of the next
    // attempt.
    Trouble("Login", {.delay = 32_s});
    OpenWithoutScene();
    Pass(37, 0.05);
    EXPECT_EQ(gameLog.Count("login timed out"), 1);
    EXPECT_FALSE(BackendLogin::IsLoggedIn());
    EXPECT_FALSE(BackendGateway::IsClientLoggedIn());
    EndTrouble();
    PassUntil(BackendLogin::IsLoggedIn, 2);
}

TEST_F(Backend, AnExpiredSessionLogsInOnceAndTheRequestIsRepeated) {
    GoOnline();
    Pass(10, 0.1);
    Received<GetTitleDataResult> received;
    Trouble("TitleData", {.error = BackendErrorCode::InvalidSessionTicket});
    BackendGateway::GetTitleData({}, received);
    Watch("Login");
    Pass(10, 0.1);
    // The caller notices nothing of the expired session: one login is made, the request is sent
    // again, and one result arrives without an error.
    EXPECT_THAT(sent, SizeIs(1));
    EXPECT_THAT(received.results, SizeIs(1));
    EXPECT_THAT(received.errors, IsEmpty());

    Watch("GetTime");
    Pass(310, 0.25);
    EXPECT_THAT(sent, SizeIs(1)) << "two logins have one poll of the time";
}

TEST_F(Backend, TheGatewayOpensAgainAfterTooManyFailedRetries) {
    ExpectError("without a session");
    GoOnline();
    Received<GetFriendsListResult> received;
    Trouble("Friends", {.error = BackendErrorCode::NotAuthenticated});
    // Four refusals in a row use up the retries. The first request is told that it isn't
    // authenticated, and the last error says that too many attempts failed.
    for (int i = 0; i < 4; ++i) BackendGateway::GetFriendsList({}, received);
    PassUntil([&] { return received.errors.size() == 4; });
    EndTrouble();
    // This one still finds the gateway closed and gets no result, although the trouble is over.
    // The one sent a second later succeeds, hence the single result at the end.
    BackendGateway::GetFriendsList({}, received);
    EXPECT_EQ(received.errors[0].Type, BackendError::ErrorType::NotAuthenticated);
    EXPECT_EQ(received.errors.back().Type, BackendError::ErrorType::ExceededAuthFails);
    Pass(1);
    BackendGateway::GetFriendsList({}, received);
    Pass(1);
    EXPECT_THAT(received.results, SizeIs(1));
}

TEST_F(Backend, RequestsAreRefusedWhileLoggedOutOrIdle) {
    Received<GetTimeResult> received;
    BackendGateway::GetTime({}, received);
    GoOnline();
    // After 901 seconds without input the player counts as idle. The plain request is refused, the
    // one with `true` passes, and a key press makes plain requests pass again: two errors and two
    // results in all.
    clock.PassUtc(901_s);
    BackendGateway::GetTime({}, received);
    BackendGateway::GetTime({}, received, true);
    Hit(engine::Key::F9);
    BackendGateway::GetTime({}, received);
    Pass(0.1);
    EXPECT_THAT(received.errors, ElementsAre(Field(&BackendError::Type, BackendError::ErrorType::NotLoggedIn),
                                             Field(&BackendError::Type, BackendError::ErrorType::PlayerInactive)));
    EXPECT_THAT(received.results, SizeIs(2));
}

TEST_F(Backend, OnlyRequestsThatWentOutAreCountedAndAFailedUnlinkKeepsTheSession) {
    // Sent before the login, so it is refused and not counted; of the two calls the printed list
    // shows one.
    BackendGateway::GetFriendLeaderboardLegacy({{"rp"}});
    GoOnline();
    BackendGateway::GetFriendLeaderboardLegacy({{"rp"}});
    BackendLogin::UnlinkStoreAccount();
    Pass(0.1);
    BackendGateway::PrintCalls();
    EXPECT_EQ(gameLog.Count("\n1 calls to GetFriendLeaderboardRequest"), 1);
    EXPECT_EQ(gameLog.Count("Store account unlink failed"), 1);
    EXPECT_TRUE(BackendLogin::IsLoggedIn());
}

TEST_F(Backend, ADeletedPlayerIsLoggedOutAndComesBackAsAnother) {
    GoOnline();
    std::string id = BackendLogin::playerId();
    BackendLogin::DeletePlayer();
    // Long enough for several login attempts, none of which may bring the player back. A new one,
    // with another id, comes only after the game is opened again.
    Pass(20, 0.1);
    EXPECT_FALSE(BackendGateway::IsClientLoggedIn());
    Close();
    GoOnline();
    EXPECT_NE(BackendLogin::playerId(), id);
}

TEST_F(Backend, PlayerDataCanOpenTheDebugTools) {
    GoOnline();
    BackendGateway::UpdateUserData({.Data = {{"debugEnabled", "false"}}});
    Pass(3, 0.1);
    EXPECT_TRUE(*Constants::ZUR_DEBUG_OVERRIDE);
}

TEST_F(Backend, ALockedFileHoldsUpNoFrame) {
    Database other(folder / "service.db");
    HomeLink::UseThread();
    // A second connection keeps the database locked while the game opens and runs its frames.
    // Requests are on their own thread here, so they run into the lock and fail while the frames
    // go on.
    other.Transact([&] {
        OpenWithoutScene();
        Pass(3.1, 0.1);
        WaitForNetwork([&] { return gameLog.Count("Login failed (ConnectionError)") > 0; });
    });
    // The first retry follows 5 seconds after the failure. By then the lock is released, so it has
    // to succeed.
    Pass(5.1, 0.1);
    WaitForNetwork(BackendLogin::IsLoggedIn);
}

TEST_F(Backend, AFileThatCannotBeUsedIsNamedToThePlayerOnce) {
    // A directory with the database's name can't be opened as a file, so every login fails. The
    // failures repeat, but the player gets one notice, which names the path.
    create_directory(folder / "service.db");
    OpenWithoutScene();
    Pass(60, 0.1);
    EXPECT_GT(gameLog.Count("Login failed (ConnectionError)"), 1);
    std::optional<SaveNotice> notice = SaveNotice::TakeNext();
    ASSERT_TRUE(notice);
    EXPECT_THAT(notice->details, HasSubstr((folder / "service.db").string() + ": unable to open"));
    EXPECT_FALSE(SaveNotice::TakeNext());
    EXPECT_EQ(Server::GlobalVars::Get("notes_url"), "patch_notes") << "no player's records are in it";
}

// --- Statistics

TEST(PackedStatistics, KeepSixDigitsAndTheirOrder) {
    // A value is packed as its power of ten times a million, plus its leading digits times
    // 100'000. 12345.6 is 1.23456e4 and gives 4'000'000 + 123'456. 0.5 is 5e-1 and gives
    // -1'000'000 + 500'000. 9'999'996 rounds up to ten times 1e6, so 6'000'000 + 1'000'000 gives
    // 7'000'000, which must still read as about 1e7.
    for (auto [value, packed] : {std::pair{12345.6, 4'123'456},
                                 {5.5, 550'000},
                                 {1e15, 15'100'000},
                                 {0.5, -500'000},
                                 {0, 0},
                                 {123'456'789, 8'123'457},
                                 {9'999'996, 7'000'000}}) {
        EXPECT_EQ(PlayerStatistics::encode(value), packed);
        EXPECT_NEAR(PlayerStatistics::decode(packed), value, value * 1e-5);
    }
    // Each part takes two decimal places: 3, 2 and 0 become 3 * 10'000 + 2 * 100 + 0. That is also
    // why two cat badges read as 200 below.
    EXPECT_EQ(PlayerStatistics::encodeBadge(3, 2, 0), 30'200);
}

TEST_F(Backend, OnlyChangedStatisticsArePostedAndNoneIsLostWithARequest) {
    ExpectError("A request failed");
    GoOnline();
    Calculator::GivePayment(Cry::MakeC(1e12));
    "ach_badge_cat_2_fix"_item->SetOwned(2);
    // The first posts are lost here. Their values must count as not yet posted, so that the next
    // one carries all 25 again.
    Trouble("UpdatePlayerStatistics", {.error = BackendErrorCode::ConnectionError});
    Pass(11, 0.1);
    Watch("UpdatePlayerStatistics");
    PlayerStatistics::SubmitProfileStats(1);
    PlayerStatistics::SubmitProfileStats(2);
    Pass(3, 0.1);
    EXPECT_THAT(sent, SizeIs(2));
    EXPECT_EQ(gameLog.Count("User stats updated: 25"), 1);
    EXPECT_EQ(gameLog.Count("User stats updated: "), 2);
    EXPECT_EQ(AtService("bdg_cat"), 200);
    EXPECT_EQ(AtService("playtime"), 0);
    EXPECT_EQ(AtService("current_varadodiz"), PlayerStatistics::Clamped(Calculator::bank().c));

    // Both 1e12 and 1e12 - 5 lie above what an int can hold, so the posted value stays the same
    // and isn't sent again. The rank is the one change, and it too is cut to the largest int.
    Calculator::GivePayment(Cry::MakeC(-5));
    "stat_dino_rank"_item->SetOwned(1e12);
    PlayerStatistics::SubmitProfileStatsNow();
    EXPECT_EQ(gameLog.Count("sending: 1 stats in 1 bundles"), 1);
    EXPECT_EQ(AtService("dino"), std::numeric_limits<int>::max());
}

TEST_F(Backend, TheLevelIsPostedByItselfToTheBoardOfThePlayersKind) {
    GoOnline();
    // This mark decides which board the level goes to, so it is set and read back before the level
    // changes.
    PlayerStatistics::LogHighScoreStatistic("is_beta", 1);
    PlayerStatistics::GetPersonalStatistics();
    "stat_total_player_level"_item->SetOwned(7);
    EXPECT_TRUE(PlayerLevel::LastBackendScoreUpdateIsStale());
    // Far enough for the next update to be due, but short of the 901 seconds after which the
    // player counts as idle and requests are refused.
    clock.PassUtc(620_s);
    Pass(1.5);
    EXPECT_FALSE(PlayerLevel::LastBackendScoreUpdateIsStale());

    Received<GetEntityLeaderboardResponse> board;
    BackendGateway::GetLeaderboard({"sim_xp_leaderboard_beta"}, board);
    Pass(0.1);
    EXPECT_EQ(
        SimLevel::TryParseLeaderboardEntry(board.results.at(0).Rankings.at(0), board.results[0].Columns)->playerLevel,
        7);
    // Deleting the statistic also has to take the player's entry off the board that is built from
    // it.
    BackendGateway::DeletePlayerStatisticFromLeaderboard(SimLevel::PLAYER_SIM_LEVEL_STAT_BETA);
    BackendGateway::GetLeaderboard({"sim_xp_leaderboard_beta"}, board);
    Pass(0.1);
    EXPECT_TRUE(board.results.at(1).Rankings.empty());
}

TEST_F(Backend, LevelEntriesAreWrittenAndReadByTheirColumns) {
    // The mantissa is scaled by 1e15, and halves go to the even neighbour: 2.5 becomes 2 and 3.5
    // becomes 4.
    EXPECT_EQ(SimLevel::ConvertMantissaToLong(2.5e-15), 2);
    EXPECT_EQ(SimLevel::ConvertMantissaToLong(3.5e-15), 4);
    std::string name;
    // An ü takes two bytes in UTF-8, so the part kept is 26 letters in 52 bytes. The cut has to
    // fall between letters, never inside one.
    for (int i = 0; i < 26; ++i) name += "ü";
    PlayerPrefsUtil::SetString("PlayerName", name + "too long");
    EXPECT_EQ(SimLevel::OwnStatistic(1, 1).Metadata, name + "||");

    // Joins the name and the icon with a comma to check both at once. Text without a separator is
    // a name without an icon, and with more than one separator the first part is the name and no
    // icon is taken.
    for (auto [metadata, parts] : {std::pair{"Ada||cat", "Ada,cat"}, {"Ada", "Ada,"}, {"A||da||cat", "A,"}, {"", ","}})
        EXPECT_EQ(SimLevel::GetDisplayNameFromSimStatMetadata(metadata) + "," +
                      SimLevel::GetAvatarIconFromSimStatMetadata(metadata),
                  parts);

    // Columns are found by name, whatever their order or case: 12 is the exponent, 3 the level and
    // 15 the mantissa.
    Columns columns = {"Exponent", "player_level", "MANTISSA"};
    EXPECT_THAT(SimLevel::TryParseLeaderboardEntry({.Scores = {"12", "3", "15"}}, columns),
                Optional(FieldsAre(12, 15, 3)));
    EXPECT_FALSE(SimLevel::TryParseLeaderboardEntry({.Scores = {"12", "3", "x"}}, columns));
    // The level is in the third column and has a score, but the exponent and mantissa are in the
    // fourth and fifth, where there are none. Such an entry is refused and not read past its end.
    EXPECT_FALSE(SimLevel::TryParseLeaderboardEntry({.Scores = {"12", "3", "15"}},
                                                    {"a", "b", "player_level", "exponent", "mantissa"}));
}

TEST_F(Backend, TheEndOfTheBeyondIsStampedWithTheServersTime) {
    clock.StartAt(TimePoint::Date(2040, 1, 1));   // more seconds than 32 bits hold
    GoOnline();
    Received<bool> hasEntry;
    Received<GetEntityLeaderboardResponse> board;
    BackendGateway::HasBeyondCompleteEntry(BackendLogin::playerId(), hasEntry);
    BackendGateway::UpdateBeyondCompleteStat();
    Pass(0.1);
    BackendGateway::HasBeyondCompleteEntry(BackendLogin::playerId(), hasEntry);
    BackendGateway::GetBeyondCompleteLeaderboard(board);
    Pass(0.1);
    EXPECT_THAT(hasEntry.results, ElementsAre(false, true));
    // The date is 2208988800 seconds after 1970. Comparing the first eight digits leaves 100
    // seconds for the time that passes in the test.
    EXPECT_THAT(board.results.at(0).Rankings.at(0).Scores, ElementsAre(StartsWith("22089888")));
}

TEST_F(Backend, ARefusalIsExplainedToThePlayer) {
    Open();
    PassUntil(BackendLogin::IsLoggedIn);
    BackendGateway::AddFriend({.FriendTitleDisplayName = "nobody"}, {.onError = ShowBackendErrorToPlayer});
    Pass(1);
    EXPECT_TRUE(Tap("w_ok"));
}

// --- Claims

TEST_F(Backend, AGiftIsPaidOnceWheneverTheGameIsKilled) {
    GoOnline();
    int paid = 0;
    // Both ways of marking a gift as taken go through the same three kills. Four of the six cases
    // pay 5, so the bank ends at 20.
    for (Gift::Mark mark : {Gift::Mark::PlayerData, Gift::Mark::Statistic}) {
        struct Case {
            const char* when;
            HomeLink::Trouble trouble;
            int frames;
            bool isPaid;
        };
        // Without a frame the claim never leaves the game, so nothing may be paid. With SILENCE
        // the mark is made but its answer is lost, and the gift has to be paid after a restart.
        for (auto [when, trouble, frames, isPaid] : {Case{"before the mark", {}, 0, false},
                                                     {"before its answer", SILENCE, 3, true},
                                                     {"afterwards", {}, 3, true}}) {
            SCOPED_TRACE(when);
            // Puts a statistic with the claim's own name at the service beforehand. It must not be
            // mistaken for the mark, or the case without a frame would be paid.
            PlayerStatistics::LogHighScoreStatistic(when, 5);
            Pass(0.1);
            Trouble("Update", trouble);
            Claims::Claim({mark, when, Reward::Kind::Varadodiz, 5});
            for (int i = 0; i < frames; ++i) Frame();
            paid += isPaid ? 5 : 0;
            // The first restart may still pay what was left open; the second must find nothing
            // more to pay.
            for (int restart = 0; restart < 2; ++restart) {
                Kill();
                GoOnline();
                EXPECT_EQ(Calculator::bank().c, paid);
            }
        }
    }
}

TEST_F(Backend, AClaimThatIsRepeatedOrRefusedPaysNothing) {
    GoOnline();
    Received<Gift> received;
    Gift logits{Gift::Mark::Statistic, "gift_logits", Reward::Kind::Logits, 3};
    Claims::Claim(logits, received);
    Claims::Claim(logits, received);
    Pass(0.1);
    // Makes the player idle, so the third claim is refused for another reason than the second,
    // which repeats the first. Settling afterwards must not pay either: 3 are owned, not 6 or 9.
    clock.PassUtc(1000_s);
    Claims::Claim(logits, received);
    Claims::SettleOpenClaims();
    Pass(0.1);
    EXPECT_EQ("stat_durire"_item->owned(), 3);
    EXPECT_THAT(received.results, SizeIs(1));
    EXPECT_THAT(received.errors, SizeIs(2));
}

TEST_F(Backend, AClaimWhoseAnswerWasLostSurvivesARefusedSecondTry) {
    GoOnline();
    Gift gift{Gift::Mark::PlayerData, "story", Reward::Kind::Varadodiz, 5};
    Trouble("UpdateUserData", SILENCE);
    Claims::Claim(gift);
    ExpectError("didn't answer in time");
    // Lets the unanswered claim run into its time limit. Nobody can tell at this point whether the
    // mark was made, so the claim has to stay open.
    Pass(46, 0.25);
    clock.PassUtc(1000_s);
    // Refused because the player is idle. That refusal says nothing about the first try and must
    // not discard it; the next login finds its mark and pays the 5.
    Claims::Claim(gift);
    Close();
    GoOnline();
    EXPECT_EQ(Calculator::bank().c, 5);
}
