#pragma once

#include "online/rules/web/ServerEndpoint.h"

// What all requests to the service of accounts and cloud saves have in common.
namespace game::AccountService {

// Exactly one of the two functions is called, unless the owner has gone. A message is for the player, and may hold what
// the service or the player wrote: it is shown without tags.
struct Outcome {
    engine::Owner owner = {};
    std::function<void()> onSuccess = {};
    std::function<void(const std::string& message)> onFail = {};

    void Succeed() const;
    void Fail(const std::string& message) const;
};

inline bool IsSetUp() { return Server::Endpoint::IsSetUp(); }
bool IsWithinReach();

// A failure as the player reads it: in the words of the service if it refused the request, else in the player's
// language.
std::string Explain(engine::RequestResult result, const std::string& message);
std::string Unreadable();

// A reply that passes failures on to the outcome. `onSuccess` is called even if the outcome's owner has gone: a player
// who closes the panel is still signed in.
template <class Record>
Server::Reply<Record> ReplyFor(const Outcome& outcome, std::function<void(const std::optional<Record>&)> onSuccess) {
    return {engine::NOBODY, std::move(onSuccess), [outcome](engine::RequestResult result, const std::string& message) {
                outcome.Fail(Explain(result, message));
            }};
}

enum class Bearer { None, IdToken };
// Posts a request of which only success or failure counts.
void Post(std::string endpoint, const engine::Json::Object& body, Bearer bearer, Outcome outcome);

}   // namespace game::AccountService
