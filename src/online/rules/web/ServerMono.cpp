#include "online/rules/web/ServerMono.h"

#include "core/Constants.h"
#include "core/PlayerPrefsUtil.h"
#include "engine/scene/Routine.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/home/HomeService.h"
#include "online/rules/web/ServerEndpoint.h"

namespace game {

using namespace engine;

namespace {

using Then = std::function<void(const HttpResponse&)>;

Routine AskHost(HttpRequest request, Then then) {
    HttpExchange exchange(std::move(request));
    co_await Until{[&] { return exchange.IsDone(); }};
    then(exchange.Response());
}

void AskHome(const HttpRequest& request, Then then) {
    auto response = std::make_shared<HttpResponse>();
    auto work = [=](HomeService& home) { *response = home.Answer(request); };
    auto tell = [=](const std::optional<BackendError>& error) {
        then(error ? HttpResponse{.result = RequestResult::ConnectionError, .error = error->Message} : *response);
    };
    HomeLink::Send({request.url, "", request.timeLimit, work, tell});
}

}   // namespace

void ServerMono::Send(HttpRequest request, Owner owner, Then then) {
    auto deliver = [owner, then = std::move(then)](const HttpResponse& response) {
        if (!owner.IsGone()) then(response);
    };
    if (request.url.starts_with(HomeRoutes::SCHEME)) AskHome(request, deliver);
    else StartRoutine(AskHost(std::move(request), deliver));
}

void ServerMono::ApplySavedDebugMenuSettings() {
    if (Constants::IsProduction()) return;
    try {
        Json saved = Json::Parse(PlayerPrefsUtil::GetString(SETTINGS_PREF_KEY)).value_or(Json());
        std::string mode = saved["endpointMode"].Text();
        if (mode == "0") Server::Endpoint::SetToProd();
        if (mode == "1") Server::Endpoint::SetToDev();
    } catch (const JsonError& fault) {
        LogWarning("[Server] The stage that the debug menu saved can't be read, and stays: {}", fault.what());
    }
}

}   // namespace game
