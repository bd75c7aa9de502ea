/*
 * Reports the player's progress to a web service and tells it when the access token changes.
 * UpdateStats and UpdateLinkedAccessToken both go through Send, which identifies the player by the
 * stored e-mail address and a token, while OpenOauthPage puts an address and a token into the link
 * it opens. Opening that page also sets a preference, without which token changes are not
 * reported. A change has to be reported while AccountTokens still holds the old token, because the
 * request carries both.
 */
#include "online/rules/accounts/LinkedRoles.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "economy/TimeManager.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/net/Crypto.h"
#include "engine/system/Browser.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "online/rules/accounts/AccountTokens.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/web/ServerMono.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* LINKED_PREF_KEY = "linked_discord_account";

std::string AddressOf(std::string_view path) {
    return fmt::format("{}/linked-roles{}", Setting("linked_roles_host"), path);
}
const char* Channel() { return Constants::IsProduction() ? "Stable" : "Beta"; }
const std::string& AccessToken() { return AccountTokens::Current().accessToken; }

int Rank(double owned) { return int(std::nearbyint(std::clamp(owned, 0.0, double(INT32_MAX)))); }

void Send(const char* method, std::string_view path, const std::string& token, const Json& body, Owner owner,
          std::function<void(const HttpResponse&)> then) {
    LogInfo("URL REQUEST {}", AddressOf(path));
    // Basic authentication takes a name and a password joined by a colon; here they are the e-mail
    // address and the token.
    HttpHeaders headers = {{"Content-Type", "application/json"},
                           {"Authorization", "Basic " + Base64(UserAccount::StoredEmail() + ":" + token)},
                           {"X-Distribution-Channel", Channel()}};
    ServerMono::Send({method, AddressOf(path), headers, body.ToString()}, owner, [then](const HttpResponse& response) {
        if (response.result == RequestResult::ConnectionError) LogWarning("Error While Sending: {}", response.error);
        else if (response.result == RequestResult::Success && response.body.empty())
            LogInfo("Received: Nothing (means it was successful)");
        else LogInfo("Received: status {}", response.status);   // the answer may repeat a token
        // UpdateLinkedAccessToken passes an empty function, and calling one would throw.
        if (then) then(response);
    });
}

std::string MessageIn(const HttpResponse& response) {
    if (response.result == RequestResult::ConnectionError) return LocalizedUiText::Get("sv_connection_error");
    std::string message = response.body;
    try {
        // Only a body that starts with a brace is read as JSON; other text is passed on as it
        // came. Both {"message":"Done"} and a plain Done give Done, while an empty text falls back
        // to Unreadable.
        if (message.starts_with('{')) {
            std::optional<Json> answer = Json::Parse(message);
            if (!answer) throw JsonError("it is no JSON");
            message = (*answer)["message"].Text();
        }
    } catch (const JsonError& fault) {
        LogWarning("The answer about roles can't be read: {}", fault.what());
        message.clear();
    }
    return message.empty() ? AccountService::Unreadable() : std::string(FirstCharacters(message, 600));
}

}   // namespace

bool LinkedRoles::IsSetUp() { return AccountService::IsSetUp() && !Setting("linked_roles_host").empty(); }

bool LinkedRoles::OpenOauthPage() {
    UserAccount::Status account = UserAccount::status();
    if (!IsSetUp() || !account.signedIn) return false;
    PlayerPrefsUtil::SetInt(LINKED_PREF_KEY, 1);
    return OpenUrl(AddressOf(fmt::format("?email={}&token={}&distribution={}", EscapeForUrl(account.email),
                                         EscapeForUrl(AccessToken()), Channel())));
}

// A fastest time of zero means that there is none yet and is sent as null, so it can't pass for a
// record of 0 seconds.
Json LinkedRoles::UserData() {
    BigNumber metabits = PlayerStatistics::TotalMetabits();
    Duration fastest = TimeManager::instance().statFastestTime2Sing;
    return Json::Object{
        {"dino_rank", Rank(ItemInfo::GetTotalDinoRanks())},
        {"metabits", Json::Object{{"Mantissa", metabits.Mantissa()}, {"Exponent", metabits.Exponent()}}},
        {"all_sharks_obtained", "achievement_shark_week"_item->owned() >= 1},
        {"all_hidden_achievements_obtained", Analytics::hasPlayerUnlockedAllSecretAchievements()},
        {"singularity_speedrun_time", fastest == Duration() ? Json() : Json(fastest.Seconds())},
        {"beyond_rank", Rank("stat_beyond_rank"_item->owned())}};
}

void LinkedRoles::UpdateStats(Owner owner, std::function<void(const std::string&)> tell) {
    // Here `tell` runs before the call returns; otherwise it runs when the reply arrives.
    if (!IsSetUp() || !UserAccount::status().signedIn) return tell(LocalizedUiText::Get("roles_sign_in_first"));
    Send("POST", "/update", AccessToken(), UserData(), owner,
         [tell](const HttpResponse& response) { tell(MessageIn(response)); });
}

void LinkedRoles::UpdateLinkedAccessToken(const std::string& newAccessToken) {
    if (!IsSetUp() || PlayerPrefsUtil::GetInt(LINKED_PREF_KEY) != 1) return;
    if (AccessToken().empty() || UserAccount::StoredEmail().empty()) return;
    // The new token goes into the header and the old one into the body, so the service can match
    // the two.
    Send("PATCH", "/refresh-token", newAccessToken, Json::Object{{"initial_access_token", AccessToken()}}, NOBODY, {});
}

}   // namespace game
