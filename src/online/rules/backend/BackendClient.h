#pragma once

#include "core/Singleton.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/home/HomeService.h"

namespace game {

// Sends a request to the backend as it is, without the guards of BackendGateway, and holds the session.
class BackendClient {
public:
    static constexpr engine::Duration TIME_LIMIT = engine::Duration::Seconds(45);

    static bool IsLoggedIn() { return !session->empty(); }
    static void BeginSession(const LoginResult& login) { session = login.PlayerId; }
    static void ForgetAllCredentials() { session->clear(); }

    template <class Request>
    static void Send(Request request, AnswerTo<Request> answer) {
        using Result = typename Request::Result;
        auto result = std::make_shared<Result>();
        auto work = [request = std::move(request), result](HomeService& service) {
            service.Transact([&] { *result = service.Serve(request); });
        };
        auto then = [answer = std::move(answer), result](const std::optional<BackendError>& error) {
            if (error) return answer.Fail(*error);
            answer.Succeed(*result);
        };
        HomeLink::Send({TypeName<Request>(), session, TIME_LIMIT, std::move(work), std::move(then)});
    }

private:
    inline static engine::Lasting<std::string> session;   // the id of the player
};

}   // namespace game
