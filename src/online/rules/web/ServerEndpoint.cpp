#include "online/rules/web/ServerEndpoint.h"

#include "core/Settings.h"
#include "engine/base/Log.h"
#include "engine/net/Address.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "online/rules/web/ServerMono.h"

namespace game::Server {

using namespace engine;

namespace {

// Long enough for a save on a slow line. A transfer that hangs ends earlier, by the limit on stalling.
constexpr Duration LONGEST_TRANSFER = 1800_s;
constexpr size_t LARGEST_FILE = 64 << 20;

Lasting<Endpoint::Mode> mode = Endpoint::Mode::Prod;

std::string StageOf(std::string_view hostSetting, std::string_view stage) {
    const std::string& host = Setting(hostSetting);
    return host.empty() ? "" : fmt::format("{}{}{}/", host, host.ends_with('/') ? "" : "/", stage);
}

HttpRequest ToHttp(std::string method, Call call) {
    HttpRequest request{.method = std::move(method), .url = std::move(call.url), .body = std::move(call.json)};
    if (!call.endpoint.empty()) request.url = Endpoint::IsSetUp() ? Endpoint::url() + call.endpoint : "";
    request.headers = std::move(call.addHeaders);
    auto addUnlessGiven = [&](const char* name, std::string value) {
        if (std::ranges::none_of(request.headers,
                                 [&](const auto& given) { return ToLower(given.first) == ToLower(name); }))
            request.headers.emplace_back(name, std::move(value));
    };
    if (!request.body.empty()) addUnlessGiven("Content-Type", "application/json");
    if (call.includeAuthHeader)
        addUnlessGiven("Authorization", "Bearer " + (*Endpoint::idToken ? (*Endpoint::idToken)() : ""));
    return request;
}

void Fail(const Endpoint::Outcome& outcome, const std::string& reason, const std::string& reply = "") {
    LogWarning("[Server] A file wasn't transferred: {}", reason);
    if (outcome.onFail && !outcome.owner.IsGone()) outcome.onFail(reply.empty() ? reason : reason + ": " + reply);
}

// `keep` stores the reply, and answers what went wrong, or "".
void Transfer(HttpRequest request, Endpoint::Outcome outcome, std::function<std::string(const std::string&)> keep) {
    request.timeLimit = LONGEST_TRANSFER;
    request.maxReplyBytes = LARGEST_FILE;
    ServerMono::Send(std::move(request), outcome.owner, [=](const HttpResponse& response) {
        if (response.result != RequestResult::Success) return Fail(outcome, response.error, response.body);
        if (std::string fault = keep(response.body); !fault.empty()) return Fail(outcome, fault);
        if (outcome.onSuccess) outcome.onSuccess();
    });
}

}   // namespace

Endpoint::Mode Endpoint::CurrentMode() { return mode; }

void Endpoint::SetToProd() {
    LogInfo("Server.Endpoint.SetToProd()");
    mode = Mode::Prod;
}

void Endpoint::SetToDev() {
    LogInfo("Server.Endpoint.SetToDev()");
    mode = Mode::Dev;
}

std::string Endpoint::url() {
    return mode == Mode::Prod ? StageOf("api_host", "prod") : StageOf("api_host_dev", "dev");
}
std::string Global::api_url() { return StageOf("live_api_host", "dev"); }
std::string Global::websocket_url() { return StageOf("live_websocket_host", "dev"); }

// Bodies, replies and queries may hold tokens, and stay out of the log.
void Endpoint::Exchange(std::string method, Call call, Reader read, Reply<Json> failure) {
    std::string endpoint = WithoutSecrets(call.endpoint);
    HttpRequest request = ToHttp(std::move(method), std::move(call));
    LogInfo("Endpoint.Request() method: {}, endpoint: {}, url: {}, json: <redacted>", request.method, endpoint,
            WithoutSecrets(request.url));
    ServerMono::Send(std::move(request), failure.owner, [=](const HttpResponse& response) {
        auto fail = [&](const std::string& message, std::string_view logged) {
            LogWarning("webRequest.result: {}, {}", int(response.result), logged);
            if (failure.onFail) failure.onFail(response.result, message);
            if (failure.onFailDetailed && !failure.owner.IsGone()) failure.onFailDetailed(response.status, message);
        };
        if (response.result == RequestResult::ConnectionError) return fail("Connection Error", "Connection Error");
        if (response.result != RequestResult::Success) return fail(response.body, response.error);

        std::function<void()> handOver;
        try {
            if (response.body == "{}") handOver = read(std::nullopt);
            else if (std::optional<Json> json = Json::Parse(response.body)) handOver = read(json);
        } catch (const JsonError&) {
            handOver = nullptr;
        }
        if (handOver) handOver();
        else fail(UNREADABLE_REPLY, UNREADABLE_REPLY);
    });
}

void Endpoint::PutToStorage(std::string url, const std::string& fileName, Outcome outcome) {
    std::optional<std::string> bytes =
        IsPlainFileName(fileName) ? ReadFile(application().dataFolder / fileName) : std::nullopt;
    if (!bytes) return Fail(outcome, fmt::format("{} can't be read", fileName));
    HttpHeaders headers = {{"x-amz-server-side-encryption", "AES256"}, {"Content-Type", "application/octet-stream"}};
    Transfer({"PUT", std::move(url), headers, std::move(*bytes)}, outcome, [](const std::string&) { return ""; });
}

void Endpoint::GetFromStorage(std::string url, std::string newFileName, Outcome outcome) {
    Transfer({.url = std::move(url)}, outcome, [newFileName](const std::string& bytes) {
        bool isWritten = IsPlainFileName(newFileName) && WriteFile(application().dataFolder / newFileName, bytes);
        return isWritten ? "" : fmt::format("Exception caught in process: {} can't be written", newFileName);
    });
}

}   // namespace game::Server
