/*
 * Signs the player in by e-mail or through a provider's page, stores the tokens and renews them
 * before they expire. Both ways of signing in end in BeginSession, which replaces the Session and
 * hands the tokens to SaveUserTokens; a refresh keeps the Session and calls only the latter. A
 * provider takes two calls: SignInStart opens the page with a random key, and SignInTryGetCode
 * fetches a code with that key and trades it for tokens. RefreshIfDue drives the renewal, while
 * state() is worked out from the open attempt, the tokens and the preferences.
 */
#include "online/rules/accounts/UserAccount.h"

#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "core/TimeStamp.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/net/Address.h"
#include "engine/net/Crypto.h"
#include "engine/system/Browser.h"
#include "online/rules/accounts/AccountChecks.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/CrossplatformSave.h"
#include "online/rules/accounts/LinkedRoles.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/web/ServerMono.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;
using AccountService::Bearer;
using AccountService::Post;
using AccountService::ReplyFor;
using Server::Endpoint;

namespace {

using AuthProvider = UserAccount::AuthProvider;
using Outcome = UserAccount::Outcome;

constexpr const char* EMAIL = "user_account_email";
constexpr const char* PROVIDER = "user_account_auth_provider";
constexpr const char* EXPIRY = "user_account_tokenExpiresInUnixTime";   // 0: signed out
constexpr const char* SESSION_EXPIRED = "user_account_sessionExpired";

constexpr std::array REFRESH_BACKOFF_SECONDS = {2.0, 8.0, 30.0};
constexpr int REFRESH_MAX_ATTEMPTS = int(REFRESH_BACKOFF_SECONDS.size()) + 1;
constexpr double REFRESH_AHEAD = 10, CHECK_AHEAD = 60;   // seconds before the access token expires

// Lasts from a sign-in, or the start of the run, to the next sign-in or sign-out. Replies to an older one are dropped.
struct Session : Mortal {
    double tokenExpiresAt = 0;   // 0, so that each run begins with a refresh
    // The first bars a second refresh while one is under way. The second keeps RefreshIfDue quiet
    // until CheckTokenExpired clears it or a new Session begins.
    bool isWaitingRefreshToken = false, isResting = false;
    int refreshAttempt = 0;          // failures in a row
    std::optional<double> retryAt;   // real time
};
// Starts with a Session inside and is only ever refilled with emplace, so it can be dereferenced
// without a check, even when nobody is signed in.
Lasting<std::optional<Session>> session{std::in_place};

// A sign-in whose page is open in the browser. The service gives the provider's code to whoever knows the key.
struct Attempt {
    AuthProvider provider;
    std::string key;
};
// One attempt is kept at a time: opening another page replaces the key, and the code of the
// earlier page is no longer asked for.
Lasting<std::optional<Attempt>> attempt;
// Kept apart from the EMAIL preference, so that signing up alone doesn't change StoredEmail.
Lasting<std::string> unconfirmedEmail;

double Now() { return clocks().Utc().UnixSeconds(); }
bool HasRefreshToken() { return !AccountTokens::Current().refreshToken.empty(); }

// True means that the outcome has been told of the fault already, so the caller must return
// without calling it again.
bool IsRefused(const AccountChecks::Fault& fault, const Outcome& outcome) {
    if (fault) outcome.Fail(*fault);
    return fault.has_value();
}

// --- Tokens

struct TokenResponseData {
    AccountTokens tokens;
    int DateExpires = 0;

    static TokenResponseData FromJson(const Json& json) {
        return {{json["IdToken"].Text(), json["AccessToken"].Text(), json["RefreshToken"].Text()},
                json["DateExpires"].Int()};
    }
    // A missing refresh token is allowed, because SaveUserTokens then keeps the stored one.
    bool IsWhole() const { return !tokens.idToken.empty() && !tokens.accessToken.empty() && DateExpires > 0; }
};

void SaveUserTokens(TokenResponseData reply) {
    // Comes before Store, while the old access token is still the current one. Afterwards the new
    // token would be sent as the old one too.
    LinkedRoles::UpdateLinkedAccessToken(reply.tokens.accessToken);
    // Storing an empty refresh token would end all further refreshes, since HasRefreshToken would
    // be false.
    if (reply.tokens.refreshToken.empty()) reply.tokens.refreshToken = AccountTokens::Current().refreshToken;
    AccountTokens::Store(std::move(reply.tokens));
    (*session)->tokenExpiresAt = reply.DateExpires;
    // If the machine's clock is far ahead, every new token has expired already, and one request would follow the other.
    (*session)->isResting = Now() >= reply.DateExpires - REFRESH_AHEAD;
    PlayerPrefsUtil::SetInt(EXPIRY, reply.DateExpires);
    // Lifts the bar that RefreshToken sets for an expired session.
    PlayerPrefsUtil::SetInt(SESSION_EXPIRED, 0);
    PlayerPrefsUtil::Save();
    LogInfo("[CloudSave] Tokens saved, access token expires {}Z ({:.1f} min from now).",
            WriteIsoTime(TimePoint::UnixSeconds(reply.DateExpires)), (reply.DateExpires - Now()) / 60);
}

void BeginSession(AuthProvider provider, const TokenResponseData& reply, const Outcome& outcome) {
    // The new Session must exist before SaveUserTokens writes the expiry into it. The other way
    // round, the expiry would fall back to 0 and a needless refresh would follow.
    session->emplace();
    PlayerPrefsUtil::SetInt(PROVIDER, int(provider));
    SaveUserTokens(reply);
    // By now the tokens are stored, so a callback or listener that asks for status() finds the new
    // account.
    outcome.Succeed();
    UserAccount::OnSignInSuccess.Raise();
    CrossplatformSave::TrySendGUID();
}

void Report(const char* event, const std::string& details) {
    CrashReporter::Breadcrumb("auth", event, details);
    Analytics::LogCloudSaveEvent(event, details);
}

// The tokens stay where they are: sessionExpired() needs the refresh token, and without any tokens
// the account would look signed out instead of expired.
void MarkSessionExpired() {
    PlayerPrefsUtil::SetInt(SESSION_EXPIRED, 1);
    PlayerPrefsUtil::Save();
    LogWarning("[CloudSave] Refresh token REJECTED by server, session expired.");
    Report("refresh_rejected", "");
    UserAccount::OnSessionExpired.Raise();
}

void OnRefreshFailed(int64_t responseCode) {
    Session& now = **session;
    now.isWaitingRefreshToken = false;
    bool isRejected = responseCode == 400 || responseCode == 401;
    // Only 400 and 401 mean that the refresh token was refused. Any other failure is taken as
    // passing and is tried again.
    if (!isRejected && ++now.refreshAttempt < REFRESH_MAX_ATTEMPTS) {
        // The count is 1, 2 or 3 here, which gives waits of 2, 8 and 30 s; the fourth failure
        // gives up. REFRESH_MAX_ATTEMPTS is one more than the number of waits, which keeps the
        // index in range.
        now.retryAt = clocks().RealTime() + REFRESH_BACKOFF_SECONDS[size_t(now.refreshAttempt - 1)];
        return;
    }
    now.refreshAttempt = 0;
    // Without the rest, RefreshIfDue would still find the old expiry and send a new request in the
    // next frame.
    now.isResting = true;
    if (isRejected) return MarkSessionExpired();
    LogWarning("[CloudSave] Refresh gave up after {} transient failures ({}). Session NOT marked expired.",
               REFRESH_MAX_ATTEMPTS, responseCode);
    Report("refresh_transient_failed", fmt::format("code={}", responseCode));
}

void RefreshToken() {
    Session& now = **session;
    // RefreshIfDue may call this again while a request is under way. A refresh token that was
    // refused isn't sent again either.
    if (now.isWaitingRefreshToken || !HasRefreshToken() || UserAccount::sessionExpired()) return;
    now.isWaitingRefreshToken = true;
    // The planned retry is used up. If it stayed, RefreshIfDue would go by this past time even
    // after a success, and would refresh again and again.
    now.retryAt.reset();
    LogInfo("[CloudSave] Refreshing token, attempt {}/{}.", now.refreshAttempt + 1, REFRESH_MAX_ATTEMPTS);
    // The Session is captured by reference and is also the owner of the request, so a reply that
    // comes after it was replaced is dropped and never touches the old object.
    auto refreshed = [&now](const std::optional<TokenResponseData>& reply) {
        // The reply arrived but can't be used. 200 is neither 400 nor 401, so this is tried again
        // and doesn't end the session.
        if (!reply || !reply->IsWhole()) return OnRefreshFailed(200);
        now.isWaitingRefreshToken = false;
        now.refreshAttempt = 0;
        SaveUserTokens(*reply);
    };
    Json body = Json::Object{{"refreshToken", AccountTokens::Current().refreshToken}};
    Endpoint::StartPostRequest<TokenResponseData>(
        {.endpoint = "user-refresh-token", .json = body.ToString()},
        {&now, refreshed, {}, [](int64_t status, const std::string&) { OnRefreshFailed(status); }});
}

// --- Providers

// A provider's names for the service and for its page.
struct Provider {
    // captionSetting is the name of a setting, not the caption itself. identity, redirect and
    // responseType go into the page's address, and codeQuery is the endpoint that hands over the
    // code.
    const char *captionSetting, *identity, *redirect, *responseType, *codeQuery;
};
const Provider& ProviderOf(AuthProvider provider) {
    static constexpr Provider FIRST = {"sign_in_provider_1", "Google", "redirect_uri", "CODE", "google-oauth"};
    static constexpr Provider SECOND = {"sign_in_provider_2", "SignInWithApple", "apple_redirect_uri", "code",
                                        "apple-oauth"};
    // Anything but First gets SECOND, even None and Email, so callers should pass only the two
    // providers.
    return provider == AuthProvider::First ? FIRST : SECOND;
}

// Outside production sign_in_host is looked up as sign_in_host_dev, so each stage has its own
// settings.
std::string SettingOfStage(const std::string& name) {
    return Setting(Endpoint::CurrentMode() == Endpoint::Mode::Prod ? name : name + "_dev");
}
std::string ClientId() { return EscapeForUrl(SettingOfStage("sign_in_client_id")); }
// OAuth expects the same redirect_uri in the page's address and in the exchange of the code, so
// both take it from here.
std::string RedirectOf(AuthProvider provider) { return Endpoint::url() + ProviderOf(provider).redirect; }

// Needs BeginSession first, as the request is authorized and belongs to the new Session: an
// address that arrives after a later sign-in or sign-out isn't stored. If it fails, the player
// stays signed in with an empty address.
void TryGetUserInfoUsingTokens() {
    auto received = [](const std::optional<Json>& reply) {
        try {
            if (reply) PlayerPrefsUtil::SetString(EMAIL, (*reply)["email"].Text());
        } catch (const JsonError& fault) {
            LogWarning("[CloudSave] The account's e-mail address can't be read: {}", fault.what());
        }
    };
    Endpoint::StartGetRequest<Json>({.endpoint = "user-info-get", .includeAuthHeader = true}, {&**session, received});
}

// Answers a record without tokens if the reply can't be read.
TokenResponseData ReadProviderTokens(const std::string& body) {
    try {
        Json json = Json::Parse(body).value_or(Json());
        // The provider gives a lifetime in seconds, which becomes a point in time: 3600 received
        // at 1700000000 gives 1700003600. The clamp keeps the cast to int in range.
        double expires = std::clamp(Now() + json["expires_in"].Number(), 0.0, double(INT32_MAX));
        return {{json["id_token"].Text(), json["access_token"].Text(), json["refresh_token"].Text()}, int(expires)};
    } catch (const JsonError&) {
        return {};
    }
}

void StartGetTokensFromCode(const std::string& code, AuthProvider provider, const Outcome& outcome) {
    HttpRequest request{.method = "POST",
                        .url = SettingOfStage("sign_in_host") + "/oauth2/token/",
                        .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                        .body = fmt::format("grant_type=authorization_code&client_id={}&redirect_uri={}&code={}",
                                            ClientId(), EscapeForUrl(RedirectOf(provider)), EscapeForUrl(code))};
    // Captures copies, because the reply comes after the arguments of this call are gone.
    ServerMono::Send(std::move(request), NOBODY, [=](const HttpResponse& response) {
        if (response.result != RequestResult::Success) {
            LogWarning("[CloudSave] The provider's code wasn't exchanged: {}", response.error);
            return outcome.Fail(AccountService::Explain(response.result, response.error));
        }
        TokenResponseData reply = ReadProviderTokens(response.body);
        if (!reply.IsWhole()) {
            LogWarning("[CloudSave] The provider's reply holds no tokens that can be read");
            return outcome.Fail(AccountService::Unreadable());
        }
        PlayerPrefsUtil::SetString(EMAIL, "");   // the address that was typed before belongs to another account
        BeginSession(provider, reply, outcome);
        TryGetUserInfoUsingTokens();
    });
}

}   // namespace

// --- The account's state

UserAccount::State UserAccount::state() {
    // An open page hides even a signed-in account. The expired session is tested before signedIn,
    // because the access token may still hold when the refresh token is refused.
    if (*attempt) return State::AwaitsProvider;
    if (sessionExpired()) return State::SessionExpired;
    if (status().signedIn) return State::SignedIn;
    return HasRefreshToken() ? State::Expired : State::SignedOut;
}

UserAccount::Status UserAccount::status() {
    // Judged by the clock alone, without asking the service. Once the time is over the address is
    // left empty here too, though StoredEmail still has it.
    bool signedIn = !AccountTokens::Current().idToken.empty() && Now() <= PlayerPrefsUtil::GetInt(EXPIRY);
    return {signedIn, signedIn ? StoredEmail() : ""};
}

bool UserAccount::sessionExpired() { return HasRefreshToken() && PlayerPrefsUtil::GetInt(SESSION_EXPIRED) == 1; }
AuthProvider UserAccount::authProvider() { return AuthProvider(PlayerPrefsUtil::GetInt(PROVIDER)); }
std::string UserAccount::StoredEmail() { return PlayerPrefsUtil::GetString(EMAIL); }

// --- By e-mail

void UserAccount::SignIn(Text email, Text password, Outcome outcome) {
    if (IsRefused(AccountChecks::SignIn(email, password), outcome)) return;
    PlayerPrefsUtil::SetString(EMAIL, email);
    if (BackendLogin::IsLoggedIn()) BackendLogin::SavePlayerEmail();
    auto answered = [email, outcome](const std::optional<TokenResponseData>& reply) {
        if (!reply || !reply->IsWhole()) return outcome.Fail(LocalizedUiText::Get("sv_login_failed"));
        // Stored again, because the preference may have changed while the request was under way,
        // for example through SignOut.
        PlayerPrefsUtil::SetString(EMAIL, email);
        BeginSession(AuthProvider::Email, *reply, outcome);
    };
    Json body = Json::Object{{"email", email}, {"password", password}};
    Endpoint::StartPostRequest({.endpoint = "user-login", .json = body.ToString()},
                               ReplyFor<TokenResponseData>(outcome, answered));
}

void UserAccount::SignUp(Text email, Text password, Text password2, Outcome outcome) {
    if (IsRefused(AccountChecks::SignUp(email, password, password2), outcome)) return;
    // Only the address is kept. ConfirmSignUp is given the password again, since it signs in with
    // it.
    unconfirmedEmail = email;
    Post("user-register", {{"email", email}, {"password", password}}, Bearer::None, outcome);
}

void UserAccount::ConfirmSignUp(Text password, Text code, Outcome outcome) {
    // A copy, because SignIn runs only after the reply, when another SignUp may have changed
    // unconfirmedEmail.
    std::string email = unconfirmedEmail;
    using namespace AccountChecks;
    if (IsRefused(FirstOf({Filled({password + code}), Email(email)}), outcome)) return;
    // A confirmed code isn't reported yet: SignIn takes over the outcome, which hears only how the
    // whole chain ended.
    Post("user-confirm-code", {{"username", email}, {"confirmationCode", code}}, Bearer::None,
         {NOBODY, [=] { SignIn(email, password, outcome); }, std::bind_front(&Outcome::Fail, outcome)});
}

void UserAccount::ResendConfirmationCode(Text email, Outcome outcome) {
    if (IsRefused(AccountChecks::Email(email), outcome)) return;
    unconfirmedEmail = email;
    Post("user-resend-code", {{"username", email}}, Bearer::None, outcome);
}

void UserAccount::ForgotPassword(Text email, Outcome outcome) {
    if (IsRefused(AccountChecks::Email(email), outcome)) return;
    Post("user-forgot-password", {{"username", email}}, Bearer::None, outcome);
}

void UserAccount::ConfirmForgotPassword(Text email, Text password, Text password2, Text code, Outcome outcome) {
    if (IsRefused(AccountChecks::ConfirmForgotPassword(email, password, password2, code), outcome)) return;
    // Unlike ConfirmSignUp, this doesn't sign in afterwards; the player does so with the new
    // password.
    Post("user-confirm-forgot-password", {{"username", email}, {"newPassword", password}, {"confirmationCode", code}},
         Bearer::None, outcome);
}

void UserAccount::ChangePassword(Text email, Text newPassword, Text newPassword2, Outcome outcome) {
    if (IsRefused(AccountChecks::ChangePassword(email, newPassword, newPassword2), outcome)) return;
    // The address is only checked, not sent: the ID token tells the service whose password to
    // change.
    Post("user-change-password", {{"newPassword", newPassword}}, Bearer::IdToken, outcome);
}

// --- Through a provider

const std::string& UserAccount::CaptionOf(AuthProvider provider) {
    return Setting(ProviderOf(provider).captionSetting);
}

bool UserAccount::Offers(AuthProvider provider) {
    // An empty caption turns off one provider, an empty host both.
    return AccountService::IsSetUp() && !SettingOfStage("sign_in_host").empty() && !CaptionOf(provider).empty();
}

bool UserAccount::SignInStart(AuthProvider provider) {
    if (!Offers(provider)) return false;
    // Ties the page to this attempt: it goes out as `state`, and SignInTryGetCode later asks for
    // the code under the same key.
    std::string key = RandomHexDigits(32);
    std::string url = fmt::format(
        "{}/oauth2/authorize?identity_provider={}&redirect_uri={}&response_type={}&state={}&client_id={}"
        "&scope=email%20openid",
        SettingOfStage("sign_in_host"), ProviderOf(provider).identity, RedirectOf(provider),
        ProviderOf(provider).responseType, key, ClientId());
    LogInfo("[CloudSave] Signing in at {}", WithoutSecrets(url));
    // The attempt is recorded only once the page is open, so a failure leaves state() and any
    // earlier attempt as they were.
    if (!OpenUrl(url)) return false;
    *attempt = {provider, key};
    return true;
}

void UserAccount::SignInTryGetCode(Outcome outcome) {
    if (!*attempt) return outcome.Fail(LocalizedUiText::Get("sv_no_code"));
    // Used up before the request goes out, so a second call fails at once. After a failure the
    // player has to open the page again.
    Attempt made = *std::exchange(*attempt, std::nullopt);
    struct OAuthResponseData {
        std::string code;
        static OAuthResponseData FromJson(const Json& json) { return {json["code"].Text()}; }
    };
    auto received = [made, outcome](const std::optional<OAuthResponseData>& reply) {
        if (reply && !reply->code.empty()) StartGetTokensFromCode(reply->code, made.provider, outcome);
        else outcome.Fail(LocalizedUiText::Get("sv_no_code"));
    };
    Endpoint::StartGetRequest({.endpoint = fmt::format("{}?key={}", ProviderOf(made.provider).codeQuery, made.key)},
                              ReplyFor<OAuthResponseData>(outcome, received));
}

// Forgets only the key. An account that is signed in keeps its tokens and its Session.
void UserAccount::AbandonProvider() { attempt->reset(); }

// --- Leaving

void UserAccount::SignOut() {
    // Replaced first, so that the reply to a refresh still under way can't bring back the tokens
    // cleared below.
    session->emplace();
    AccountTokens::Store({});
    PlayerPrefsUtil::SetString(EMAIL, "");
    // An expiry of 0 keeps LoadSavedAccountInfo from reading the tokens in the next run, and a
    // provider of 0 is None.
    for (const char* key : {EXPIRY, PROVIDER, SESSION_EXPIRED}) PlayerPrefsUtil::SetInt(key, 0);
    PlayerPrefsUtil::Save();
    OnSignOut.Raise();
}

void UserAccount::Delete(Outcome outcome) {
    // Signs out only when the service has confirmed: the request needs the ID token, and after a
    // failure the player can try again.
    auto deleted = [outcome] {
        SignOut();
        outcome.Succeed();
    };
    Post("user-remove", {}, Bearer::IdToken, {NOBODY, deleted, std::bind_front(&Outcome::Fail, outcome)});
}

// --- Tokens

Routine UserAccount::LoadSavedAccountInfo() {
    // A keyring may ask the player for its password, so it is read only if tokens were stored.
    if (AccountService::IsSetUp() && PlayerPrefsUtil::GetInt(EXPIRY) != 0) co_await AccountTokens::Read();
}

void UserAccount::RefreshIfDue() {
    const Session& now = **session;
    if (now.isResting || !HasRefreshToken()) return;
    // A planned retry takes the place of the expiry, or the waits would be skipped. Otherwise a
    // token that expires at 1000 is renewed from 990 on, and the initial 0 makes the first call
    // refresh.
    if (now.retryAt ? clocks().RealTime() >= *now.retryAt : Now() >= now.tokenExpiresAt - REFRESH_AHEAD) RefreshToken();
}

void UserAccount::CheckTokenExpired() {
    if (PlayerPrefsUtil::GetInt(EXPIRY) == 0) return LogWarning("[CloudSave] tokenExpiresAt == 0 (never signed in).");
    Session& now = **session;
    // Ends the rest after a refresh was given up, so that the same Session can try again.
    now.isResting = false;
    // Goes by the stored expiry, since the Session's own is 0 before the first refresh. For a
    // token that expires at 1000 it acts after 940, earlier than RefreshIfDue, and it leaves a
    // planned retry to its time.
    if (!now.retryAt && Now() > PlayerPrefsUtil::GetInt(EXPIRY) - CHECK_AHEAD) RefreshToken();
}

}   // namespace game
