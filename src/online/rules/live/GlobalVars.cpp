/*
 * Fetches a table of texts from the home service, keeps it in memory for lookups by key, and
 * raises an event when the request ends. A component starts the first request at or shortly after
 * the start of its scene, and its failure handler starts another after a lost connection. The
 * request for the service's clock stands apart and raises its own events.
 */
#include "online/rules/live/GlobalVars.h"

#include "core/GameScene.h"
#include "engine/base/LocalTime.h"
#include "engine/motion/Tween.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/web/ServerEndpoint.h"

namespace game {

using namespace engine;
using namespace Server;

namespace {

struct Data {
    std::optional<GlobalVars::Map> data;

    static Data FromJson(const Json& json) {
        // A null `data` gives an empty optional, not an empty table, so OnGotGlobalVars can tell
        // the two apart.
        if (json["data"].IsNull()) return {};
        GlobalVars::Map variables;
        for (const auto& [key, value] : json["data"].Members()) variables[key] = value.Text();
        return {variables};
    }
};

}   // namespace

std::string GlobalVars::Get(std::string_view key) {
    auto found = vars->find(key);
    return found == vars->end() ? "" : found->second;
}

void GlobalVars::GetGlobalVars() {
    Endpoint::StartGetRequest<Data>(
        {.url = HomeRoutes::GLOBAL_VARIABLES},
        {.onSuccess = [](const std::optional<Data>& reply) { OnGotGlobalVars(reply.value_or(Data()).data); },
         .onFail = [](RequestResult result,
                      const std::string& error) { onFailedToGetGlobalVars.Raise(result, error); }});
}

void GlobalVars::OnGotGlobalVars(std::optional<Map> data) {
    if (data) vars = std::move(*data);
    else LogWarning("Server.GetGlobalVars() globalVarsData.data == null");
    // Raised without data too, so listeners can't take it as a sign that the table has changed.
    onGotGlobalVars.Raise();
}

void Timer::StartGetRequest() {
    auto tell = [](std::optional<double> unixNow) {
        onGotServerDataTime.Raise(LocalTime(TimePoint::UnixSeconds(unixNow.value_or(0))));
    };
    auto fail = [](RequestResult, const std::string& message) { onFailToGetServerDateTime.Raise(message); };
    Endpoint::StartGetRequest<double>({.url = HomeRoutes::TIME}, {NOBODY, tell, fail});
}

void StartServer::OnStart() {
    if (GameScene::IsEventScene()) InitServer();
    else CallLater(*this, 4_s, [this] { InitServer(); });
}

void StartServer::InitServer() {
    // Connected before the first request, so that its failure is heard. Repeated requests report
    // to the same handler, which keeps them going ten seconds after each lost connection.
    GlobalVars::onFailedToGetGlobalVars.Connect(this, [this](RequestResult result, const std::string& error) {
        LogWarning("StartServer.FailedGetGlobalVarsCallback() result: {}, error: {}", int(result), error);
        if (result != RequestResult::ConnectionError) return;
        CallLater(*this, 10_s, [] {
            LogInfo("StartServer.FailedGetGlobalVarsCallback() retrying get global vars...");
            GlobalVars::GetGlobalVars();
        });
    });
    GlobalVars::GetGlobalVars();
}

}   // namespace game
