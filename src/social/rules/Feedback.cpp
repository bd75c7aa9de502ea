/*
 * Builds the addresses by which players can send mail, answer the survey or review the game,
 * counts the requests for a review, and fetches the patch notes. The addresses come from settings,
 * and an empty setting gives an empty address, which callers can take as "not offered". The count
 * of requests lives in the player's preferences, so it outlasts a session.
 */
#include "social/rules/Feedback.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/net/Json.h"
#include "engine/system/Browser.h"
#include "items/ItemLiterals.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/accounts/UserAccount.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/web/ServerMono.h"
#include "text/LocalizedUiText.h"

namespace game::Feedback {

using namespace engine;

namespace {

// HAS_REVIEWED only has to lie above MOST_REQUESTS: it is stored as a count that has already run
// out.
constexpr int MOST_REQUESTS = 3, HAS_REVIEWED = 99;

std::string AccountEmail(const char* missing) {
    std::string email = UserAccount::status().email;
    return email.empty() ? missing : email;
}

// The subject is inserted as it is, so callers must have escaped it.
std::string Mail(const std::string& escapedSubject) {
    return SupportAddress().empty() ? "" : fmt::format("mailto:{}?subject={}", SupportAddress(), escapedSubject);
}

// The catch belongs to the whole function, so a reply that is no JSON ends like a failed request:
// logged, and without a value.
std::optional<std::string> ReadNotes(const HttpResponse& response) try {
    if (response.result != RequestResult::Success) {
        LogError("Failed to fetch patch notes: {}", response.error);
        return {};
    }
    std::optional<Json> reply = Json::Parse(response.body);
    if (!reply) throw JsonError("the reply is no JSON");
    return (*reply)["notes"].Text();
} catch (const JsonError& fault) {
    LogError("Failed to parse patch notes JSON: {}", fault.what());
    return {};
}

}   // namespace

const std::string& SupportAddress() { return Setting("support_email"); }
const std::string& StorePage() { return Setting("store_page"); }

std::string MailUrl(std::string_view message) {
    std::string url = Mail(
        EscapeForUrl(fmt::format("Feedback-Quill-{}-linux | {} | {} | {}", Constants::VERSION, BackendLogin::playerId(),
                                 BackendLogin::playerInfo->TitleDisplayName, AccountEmail(""))));
    // The subject has already opened the query, so the text is joined with an ampersand. Without a
    // support address the result stays empty, whatever the message.
    return url.empty() || message.empty() ? url : url + "&body=" + EscapeForUrl(message);
}

std::string TesterMailUrl() {
    return Mail(EscapeForUrl(fmt::format("Alpha-Reboot-Feedback-Quill-{}-linux | {} | {}", Constants::VERSION,
                                         BackendLogin::playerId(), AccountEmail("no email")),
                             "+"));
}

std::string SurveyUrl() {
    if (Setting("survey").empty()) return "";
    const std::pair<const char*, std::string> answers[] = {
        {"survey_field_player", BackendLogin::playerId()},
        {"survey_field_reboots", std::to_string("stat_ascend"_item->OwnedInt())},
        {"survey_field_level", std::to_string(int(PlayerLevel::currentLevel()))},
        {"survey_field_version", Constants::VERSION}};
    std::string url = Setting("survey") + "?usp=pp_url";
    // A question whose field has no setting is left out, and the others are still filled in.
    for (const auto& [field, answer] : answers) {
        if (!Setting(field).empty())
            url += fmt::format("&{}={}", EscapeForUrl(Setting(field)), EscapeForUrl(answer, "+"));
    }
    return url;
}

bool CountReviewRequest() {
    if (StorePage().empty()) return false;
    // Stored counts of 0, 1 and 2 become 1, 2 and 3, and the player is asked; 3 becomes 4, and
    // they aren't. The cap is applied before the addition, so the count stops at 100 however often
    // this is called.
    int count = std::min(PlayerPrefsUtil::GetInt(PrefKey_TimesAsked), HAS_REVIEWED) + 1;
    PlayerPrefsUtil::SetInt(PrefKey_TimesAsked, count);
    return count <= MOST_REQUESTS;
}

void NeverAskForReview() { PlayerPrefsUtil::SetInt(PrefKey_TimesAsked, HAS_REVIEWED); }

void FetchLatestNotes(Owner owner, std::function<void(const std::string&)> then) {
    // Only the home route carries the language code; a host from the settings gets a fixed path
    // without it.
    const std::string& host = Setting("patch_notes_host");
    std::string url = host.empty() ? std::string(HomeRoutes::LATEST_PATCH_NOTES) + localization().Code()
                                   : host + "/api/public/patch-notes/latest";
    // A failed request and an unreadable reply both arrive at `then` as the fallback text, so it
    // needs no error case of its own.
    ServerMono::Send({.url = url, .timeLimit = 10_s}, owner, [then](const HttpResponse& response) {
        then(ReadNotes(response).value_or(LocalizedUiText::Get("tut_feedback_no_notes")));
    });
}

}   // namespace game::Feedback
