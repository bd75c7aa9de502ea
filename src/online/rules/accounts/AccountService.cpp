/*
 * Gives requests to the account service a common ending: an Outcome that is told of success, or of
 * failure in words fit for the player.
 */
#include "online/rules/accounts/AccountService.h"

#include "engine/base/Text.h"
#include "engine/net/Reachability.h"
#include "text/LocalizedUiText.h"

namespace game::AccountService {

using namespace engine;
using LocalizedUiText::Get;

void Outcome::Succeed() const {
    // A missing function is skipped, and so is one whose owner has gone.
    if (onSuccess && !owner.IsGone()) onSuccess();
}

void Outcome::Fail(const std::string& message) const {
    if (onFail && !owner.IsGone()) onFail(message);
}

bool IsWithinReach() { return engine::IsWithinReach(Server::Endpoint::url()); }

std::string Unreadable() { return Get("sv_unreadable_reply"); }

std::string Explain(RequestResult result, const std::string& message) {
    constexpr size_t LONGEST = 300;
    // This goes first, as without a service the result says nothing useful.
    if (!IsSetUp()) return Get("sv_no_service");
    if (result == RequestResult::ConnectionError) return Get("sv_connection_error");
    if (result != RequestResult::ProtocolError) return Unreadable();
    // A refusal made of blanks gets a text of our own.
    return Trim(message).empty() ? Get("sv_refused") : std::string(FirstCharacters(message, LONGEST));
}

void Post(std::string endpoint, const Json::Object& body, Bearer bearer, Outcome outcome) {
    // The reply's record is ignored, so even an empty one counts as success.
    Server::Endpoint::StartPostRequest(
        {.endpoint = std::move(endpoint), .json = Json(body).ToString(), .includeAuthHeader = bearer != Bearer::None},
        ReplyFor<Json>(outcome, [outcome](const auto&) { outcome.Succeed(); }));
}

}   // namespace game::AccountService
