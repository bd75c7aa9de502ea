/*
 * Sends tasks to the service as HTTP requests and hands their outcome to the queue. A request for
 * a picture brings back only an address, which RequestImageDownload then fetches as a second
 * exchange. Both routines end in a single call to the queue, for success or failure, unless
 * CancelAll stops them first. The address and the request ids come from the settings and are kept
 * out of the messages.
 */
#include "authoring/rules/services/Endpoint.h"

#include "authoring/rules/services/TasksQueue.h"
#include "authoring/rules/tree/ProjectFile.h"
#include "core/Settings.h"
#include "engine/base/EnumNames.h"
#include "engine/net/Address.h"
#include "engine/net/Http.h"
#include "engine/pictures/OutsidePicture.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

using TaskType = WebRequestTask::Type;

constexpr const char* ADDRESS = "tree_service";
// Indexed by the task's type, so the order must be that of the enum.
constexpr std::array REQUEST_IDS = {"tree_service_generators", "tree_service_research", "tree_service_description",
                                    "tree_service_image"};
constexpr Duration TIME_LIMIT = Duration::Seconds(Endpoint::WEB_REQUEST_TIMEOUT_SECONDS);

// The request's id is a key to the service, so messages show the body without it.
std::string RequestData(const WebRequestTask& task, bool withId) {
    return Json(Json::Object{{"m", task.type == TaskType::Image ? "0" : "2"},
                             {"k", withId ? Setting(REQUEST_IDS[size_t(task.type)]) : ""},
                             {"i", Json::Array(task.inputs.begin(), task.inputs.end())}})
        .ToString();
}

// The text that was asked for, or the address of the picture. Throws what went wrong.
std::string ResultOf(const WebRequestTask& task, const HttpResponse& response) {
    constexpr size_t LONGEST_QUOTE = 1000;
    if (response.result == RequestResult::ConnectionError)
        throw std::runtime_error(fmt::format("webRequest.result: {}, Connection Error with url: {}, json: {}",
                                             NameOf(response.result), WithoutSecrets(Setting(ADDRESS)),
                                             RequestData(task, false)));
    // Other failures quote the reply, cut to 1000 characters so that a long error page doesn't
    // flood the message.
    if (response.result != RequestResult::Success)
        throw std::runtime_error(
            fmt::format("{}, {}", NameOf(response.result), FirstCharacters(response.body, LONGEST_QUOTE)));

    // Only the first entry of the list is used: {"choices": [{"text": "Sun"}]} gives "Sun", and a
    // picture's address is taken from "data" and "url" in the same way. An empty list is an error,
    // since there would be no first entry.
    auto [list, field] = task.type == TaskType::Image ? std::pair("data", "url") : std::pair("choices", "text");
    Json reply = ParseJson(response.body);
    if (reply[list].Elements().empty()) throw JsonError(fmt::format("the reply has no \"{}\"", list));
    return reply[list].Elements().front()[field].Text();
}

}   // namespace

bool Endpoint::IsSetUp() { return !Setting(ADDRESS).empty(); }

Routine Endpoint::StartRequest(std::shared_ptr<WebRequestTask> task) {
    // A task that is cancelled within this second is never sent.
    co_await RealTime{1_s};
    // Both limits are 60 seconds, so a service that stays silent while it works isn't given up
    // earlier than one that sends slowly.
    auto exchange = std::make_shared<HttpExchange>(HttpRequest{.method = "POST",
                                                               .url = Setting(ADDRESS),
                                                               .headers = {{"Content-Type", "application/json"}},
                                                               .body = RequestData(*task, true),
                                                               .timeLimit = TIME_LIMIT,
                                                               .stallLimit = TIME_LIMIT});
    co_await exchange;
    std::string result;
    try {
        result = ResultOf(*task, exchange->Response());
    } catch (const std::runtime_error& error) {
        co_return queue.OnFail(task, error.what());
    }
    // This stands behind the try, so that an exception from the queue's own handling isn't
    // reported as a failed request.
    queue.OnComplete(task, result);
}

// The address is taken by value because the routine still needs it for its message after the wait.
Routine Endpoint::StartImageDownload(std::shared_ptr<WebRequestTask> task, std::string url) {
    auto exchange = std::make_shared<HttpExchange>(
        HttpRequest{.url = url, .timeLimit = TIME_LIMIT, .maxReplyBytes = OutsidePicture::MOST_BYTES});
    co_await exchange;
    const HttpResponse& response = exchange->Response();
    if (response.result != RequestResult::Success) co_return queue.OnFail(task, response.error);
    // A reply can arrive whole and still be no picture, so the task succeeds only once the bytes
    // are decoded.
    if (auto picture = OutsidePicture::Decode(response.body, task->nodeTitle))
        co_return queue.OnCompleteImageDownload(task, picture);
    queue.OnFail(task,
                 fmt::format("The picture can't be read, node: {}, url: {}", task->nodeTitle, WithoutSecrets(url)));
}

}   // namespace game::AITreeGen
