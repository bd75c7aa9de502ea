#include "core/PlayerPrefsUtil.h"
#include "debug/rules/ServiceTools.h"
#include "economy/TimeManager.h"
#include "engine/system/Browser.h"
#include "items/ItemInfo.h"
#include "online/rules/accounts/AccountChecks.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/LinkedRoles.h"
#include "online/rules/accounts/SaveBackupPrompt.h"
#include "save/DeleteSave.h"
#include "support/looks/Speaking.h"
#include "support/services/WithAccounts.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace game {
namespace {

using State = UserAccount::State;

TEST(AccountChecks, KnowAnEmailAddress) {
    for (const char* address : {"a@b.cd", "Ada.Love_lace+x@mail-1.example.ORG", "\"a b@c\"@d.ef", "a@[10.0.0.255]"})
        EXPECT_TRUE(AccountChecks::IsValidEmail(address)) << address;
    for (const char* address :
         {"", "abc", "@b.cd", "a@", "a@b", "a@b.c", "a..b@c.de", ".a@b.cd", "a.@b.cd", "a b@c.de", "a@b..cd", "a@-b.cd",
          "a@b.cd-", "a@b.cd\n", "\"\"@b.cd", "\"a\\\"@b.cd", "a@[1.2.3]", "a@b.abcdefghijklmnopqrstuvwxy"})
        EXPECT_FALSE(AccountChecks::IsValidEmail(address)) << address;
}

TEST(AccountChecks, LeaveAWrongAddressAsItWasTyped) {
    Speaking german("de");
    EXPECT_THAT(*AccountChecks::Email("ada"), testing::StartsWith("ada "));
}

class Account : public WithAccounts {
protected:
    Account() { OpenWithoutScene(); }

    void Restart() {
        Close();
        SetUpService();
        OpenWithoutScene();
        PassOnline(1);
    }
    size_t Refreshes() const { return Asked("POST", "user-refresh-token").size(); }
    void PassHours(double hours) { PassUtc(Duration::Seconds(hours * 3600)); }
};

TEST_F(Account, SendsNothingThatItCanTellIsWrong) {
    UserAccount::SignIn("", "", Noted());
    UserAccount::SignIn("abc", PASSWORD, Noted());
    UserAccount::SignIn(EMAIL, "1234567", Noted());
    UserAccount::SignUp(EMAIL, "short", PASSWORD, Noted());
    UserAccount::ChangePassword(EMAIL, "short", PASSWORD, Noted());
    UserAccount::ConfirmSignUp(PASSWORD, CODE, Noted());
    const char* SHORT = "Password should be 8 characters or longer.";
    EXPECT_THAT(outcomes, ElementsAre("All fields required.", "abc is not a valid e-mail.", SHORT,
                                      "Passwords do not match.", SHORT, " is not a valid e-mail."));
    Settle();
    EXPECT_TRUE(service.Requests().empty());
}

TEST_F(Account, StaysSignedOutUnlessTokensCome) {
    GoOnline();
    UserAccount::SignIn(EMAIL, "not the one", Noted());
    Settle();
    for (const char* body : {"{}", R"({"IdToken": "secret-half"})", R"({"IdToken": "secret-cut)"}) {
        Answer("POST", "user-login", {.body = body});
        UserAccount::SignIn(EMAIL, PASSWORD, Noted());
        Settle();
    }
    EXPECT_THAT(outcomes, ElementsAre("Wrong password", HasSubstr("Login Failed"), HasSubstr("Login Failed"),
                                      HasSubstr("could not be read")));
    EXPECT_EQ(UserAccount::state(), State::SignedOut);
    EXPECT_EQ(UserAccount::StoredEmail(), EMAIL);
    EXPECT_EQ(gameLog.Count(SECRET), 0);
}

TEST_F(Account, IsFoundInTheKeyringAtTheNextStartAndRefreshed) {
    PassOnline(1);
    EXPECT_EQ(keyring->reads, 0) << "a keyring may ask for its password";
    SignIn();
    std::string refreshToken = AccountTokens::Current().refreshToken, idToken = AccountTokens::Current().idToken;
    PassHours(5);
    Restart();
    EXPECT_EQ(UserAccount::status().email, EMAIL);
    EXPECT_NE(AccountTokens::Current().idToken, idToken);
    EXPECT_EQ(AccountTokens::Current().refreshToken, refreshToken) << "the reply had none";
    EXPECT_EQ(keyring->reads, 1);

    PassUtc(3585_s);
    PassOnline(3);
    EXPECT_EQ(Refreshes(), 1u);
    PassOnline(3);
    EXPECT_EQ(Refreshes(), 2u) << "ten seconds before the token expires";

    keyring->byFolder.clear();
    Restart();
    EXPECT_EQ(UserAccount::state(), State::SignedOut) << "whatever expiry is stored";
}

TEST_F(Account, IsSignedOutOnlyForAsLongAsTheKeyringStaysLocked) {
    SignIn();
    keyring->isLocked = true;
    Restart();
    EXPECT_EQ(UserAccount::state(), State::SignedOut);
    EXPECT_FALSE(AccountTokens::AreKept()) << "the player is told so";
    keyring->isLocked = false;
    Restart();
    EXPECT_EQ(UserAccount::state(), State::SignedIn);
}

TEST_F(Account, BacksOffAndRestsUntilTheWindowHasFocusAgain) {
    SignIn();
    PassOnline(125);   // past the first cloud check
    Answer("POST", "user-refresh-token", {503, "busy"});
    UserAccount::OnSessionExpired.Connect(&world().Persistent().Add("listener"), [] { ADD_FAILURE(); });
    PlayerPrefsUtil::SetInt("user_account_tokenExpiresInUnixTime", 1);
    UserAccount::CheckTokenExpired();
    Settle();
    EXPECT_EQ(UserAccount::state(), State::Expired);
    size_t attempts = 1;
    for (double delay : {2, 8, 30}) {
        PassOnline(delay - 0.5);
        EXPECT_EQ(Refreshes(), attempts);
        PassOnline(0.5);
        EXPECT_EQ(Refreshes(), ++attempts);
    }
    PassOnline(200);
    EXPECT_EQ(Refreshes(), 4u);
    AnswerRefreshes();
    world().SendFocus(false);
    world().SendFocus(true);
    Settle();
    EXPECT_EQ(UserAccount::state(), State::SignedIn);
}

TEST_F(Account, TriesAgainAtTheNextCloudCheckThoughItsTokenStillHolds) {
    SignIn();
    Answer("POST", "user-refresh-token", {503, "busy"});
    Restart();
    PassOnline(100);
    ASSERT_EQ(Refreshes(), 4u);
    AnswerRefreshes();
    PassOnline(25);
    EXPECT_EQ(Refreshes(), 5u);
}

TEST_F(Account, TheDebugMenuCanSpoilItsSessionAndSignsOutForAnotherStage) {
    SignIn();
    Answer("POST", "user-refresh-token", {401, "no"});
    ServiceTools::CloudSaveForceSessionExpired();
    Settle();
    EXPECT_EQ(UserAccount::state(), State::SessionExpired);
    EXPECT_TRUE(AccountTokens::Current().refreshToken.starts_with("invalid-"));

    ServerDebugMenu::SwitchTo(Server::Endpoint::Mode::Dev);
    EXPECT_EQ(UserAccount::state(), State::SignedOut);
}

TEST_F(Account, AsksNoMoreOnceItsRefreshTokenIsRejected) {
    SignIn();
    int told = 0;
    ScopedConnection listening = UserAccount::OnSessionExpired.Connect([&] { ++told; });
    Answer("POST", "user-refresh-token", {401, "no"});
    PassHours(2);
    PassOnline(60);
    world().SendFocus(false);
    world().SendFocus(true);
    Restart();
    EXPECT_EQ(UserAccount::state(), State::SessionExpired);
    EXPECT_EQ(Refreshes(), 1u);
    EXPECT_EQ(told, 1);

    EXPECT_EQ(SaveBackupPrompt::CurrentState(), SaveBackupPrompt::PromptState::SessionExpired);
    SaveBackupPrompt::SnoozeSessionExpired();
    PassHours(23.9);
    EXPECT_EQ(SaveBackupPrompt::CurrentState(), SaveBackupPrompt::PromptState::None);
    PassHours(0.1);
    EXPECT_EQ(SaveBackupPrompt::CurrentState(), SaveBackupPrompt::PromptState::SessionExpired);
    SignIn();
}

TEST_F(Account, IsNotRefreshedWithoutEndOnAClockThatIsAhead) {
    SignIn();
    Answer("POST", "user-refresh-token", {.body = R"({"IdToken": "a", "AccessToken": "b", "DateExpires": 1000})"});
    Restart();
    PassOnline(20);
    EXPECT_EQ(Refreshes(), 1u);
}

TEST_F(Account, StaysSignedOutWhenARefreshIsAnsweredLate) {
    SignIn();
    PassHours(2);
    UserAccount::CheckTokenExpired();
    UserAccount::SignOut();
    Settle();
    EXPECT_EQ(Refreshes(), 1u);
    EXPECT_EQ(UserAccount::state(), State::SignedOut);
    for (const auto& [name, secret] : keyring->byFolder.begin()->second) EXPECT_EQ(secret, "") << name;
}

TEST_F(Account, LeavesNoTokenBehindWhenThePlayerStartsOver) {
    SignIn();
    ASSERT_TRUE(DeleteSave::DeleteWithCubes());
    EXPECT_EQ(UserAccount::state(), State::SignedOut);
}

TEST_F(Account, FetchesAProvidersCodeUnderAKeyThatOnlyItsAttemptHas) {
    std::vector<std::string> pages;
    *browserStandIn = [&](const std::string& url) { return pages.push_back(url), true; };
    EXPECT_FALSE(UserAccount::SignInStart(UserAccount::AuthProvider::Second)) << "it has no name";
    OverrideSetting("sign_in_host", service.Url());
    OverrideSetting("sign_in_provider_2", "Orchard");
    service.On("POST", "/oauth2/token/",
               {.body = R"({"id_token": "secret-i", "access_token": "secret-a", "refresh_token": "secret-r",
                            "expires_in": 3600})"});
    Answer("GET", "user-info-get", {.body = R"({"email": "eve@example.org"})"});
    for (const char* reply : {"{}", R"({"code": ""})", R"({"code": "a&b"})"}) {
        Answer("GET", "apple-oauth", {.body = reply});
        ASSERT_TRUE(UserAccount::SignInStart(UserAccount::AuthProvider::Second));
        EXPECT_EQ(UserAccount::state(), State::AwaitsProvider);
        UserAccount::SignInTryGetCode(Noted());
        Settle();
    }
    EXPECT_THAT(outcomes, ElementsAre(HasSubstr("wasn't finished"), HasSubstr("wasn't finished"), "ok"));
    EXPECT_EQ(UserAccount::status().email, "eve@example.org");
    std::string key = Asked("GET", "-oauth").back().query.substr(4);
    EXPECT_THAT(pages[2], HasSubstr("&state=" + key + "&"));
    EXPECT_NE(pages[1], pages[2]);
    EXPECT_EQ(gameLog.Count(key) + gameLog.Count(SECRET), 0);
    ASSERT_EQ(Asked("POST", "/oauth2/token/").size(), 1u);
    EXPECT_THAT(Asked("POST", "/oauth2/token/")[0].body, testing::EndsWith("&code=a%26b"));
}

TEST_F(Account, IsSuggestedToPlayersWhoHaveSomethingToLose) {
    auto isDue = [] { return SaveBackupPrompt::CurrentState() == SaveBackupPrompt::PromptState::NeedsBackup; };
    for (auto [reboots, seconds, due] : {std::tuple{3, 999.0, false}, {4, 359, false}, {4, 360, true}}) {
        ItemInfo::FindItem("stat_ascend").SetOwned(reboots);
        TimeManager::instance().totalTimePlayed = Duration::Seconds(seconds);
        EXPECT_EQ(isDue(), due) << reboots << " reboots, " << seconds << " s";
    }
    for (int days : {3, 3, 14, 14}) {
        SaveBackupPrompt::MarkPromptShown();
        SaveBackupPrompt::MarkPromptDismissed();
        PassUtc(Duration::Seconds(days * 86'400 - 1));
        EXPECT_FALSE(isDue());
        PassUtc(1_s);
        EXPECT_TRUE(isDue());
    }
    SaveBackupPrompt::MarkPromptShown();
    PassUtc(Duration::Seconds(-1e8));
    EXPECT_TRUE(isDue()) << "it was shown while the clock was ahead";
    OverrideSetting("api_host", "");
    EXPECT_FALSE(isDue());
    SetUpService();
    SignIn();
    EXPECT_FALSE(isDue());
}

TEST_F(Account, EarnsRolesInTheChat) {
    OverrideSetting("linked_roles_host", service.Url());
    *browserStandIn = [](const std::string&) { return true; };
    auto update = [&](Reply reply) {
        service.On("POST", "/linked-roles/update", reply);
        LinkedRoles::UpdateStats(NOBODY, Noted().onFail);
        Settle();
    };
    update({});
    EXPECT_FALSE(LinkedRoles::OpenOauthPage());
    EXPECT_TRUE(service.Requests().empty());
    SignIn();
    update({.body = R"({"message": "Well done"})"});
    update({500, "Plain words"});
    update({.body = "{broken"});
    update({.body = "half of it", .manner = Reply::Manner::Cut});
    EXPECT_THAT(outcomes, ElementsAre(HasSubstr("sign in first"), "Well done", "Plain words",
                                      HasSubstr("could not be read"), HasSubstr("can't be reached")));
    EXPECT_THAT(Asked("POST", "/update")[0].headers["authorization"],
                testing::StartsWith("Basic YWRhQGV4YW1wbGUub3JnOn"));

    for (auto [owned, sent] : {std::pair{2.5, 2}, {3.5, 4}, {1e12, INT32_MAX}}) {
        ItemInfo::FindItem("stat_beyond_rank").SetOwned(owned);
        EXPECT_EQ(LinkedRoles::UserData()["beyond_rank"].Int(), sent);
    }
    EXPECT_TRUE(LinkedRoles::UserData()["singularity_speedrun_time"].IsNull());

    EXPECT_TRUE(LinkedRoles::OpenOauthPage());
    std::string before = AccountTokens::Current().accessToken;
    PassHours(1);
    Settle();
    ASSERT_EQ(Asked("PATCH", "/refresh-token").size(), 1u);
    EXPECT_THAT(Asked("PATCH", "/refresh-token")[0].body, HasSubstr(before));
    EXPECT_EQ(gameLog.Count(SECRET), 0);
}

}   // namespace
}   // namespace game
