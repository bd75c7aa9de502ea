#pragma once

#include "engine/base/Lasting.h"
#include "engine/base/Owner.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"

namespace game::Server {

using engine::RequestResult;

struct Call {
    std::string endpoint = {};   // a path below the stage's address, with its query
    std::string url = {};        // a whole address, for when there is no such path
    std::string json = {};
    bool includeAuthHeader = false;
    engine::HttpHeaders addHeaders = {};
};

// Either onSuccess is called or both of the others, once, unless the owner has gone. The reply "{}" is no record.
// A Record is a double, a string, a Json, or has `static Record FromJson(const Json&)`, which may throw a JsonError.
template <class Record>
struct Reply {
    engine::Owner owner = {};
    std::function<void(const std::optional<Record>&)> onSuccess = {};
    std::function<void(RequestResult, const std::string&)> onFail = {};
    std::function<void(int64_t status, const std::string&)> onFailDetailed = {};
};

// The client of the game's own web API. Its hosts are the settings "api_host" and "api_host_dev"; without one nothing
// is sent, and a request fails as a lost connection does.
class Endpoint {
public:
    enum class Mode : uint8_t { Prod, Dev };
    static constexpr const char* UNREADABLE_REPLY = "The reply could not be read as the expected record";

    static Mode CurrentMode();
    static void SetToProd();
    static void SetToDev();
    static bool IsSetUp() { return !url().empty(); }
    static std::string url();   // the address of the current mode, ending in "/"

    // Answers the token for the bearer header. The account service sets this.
    inline static engine::Lasting<std::function<std::string()>> idToken;

    template <class Record>
    static void StartGetRequest(Call call, Reply<Record> reply) {
        Request("GET", std::move(call), std::move(reply));
    }
    template <class Record>
    static void StartPostRequest(Call call, Reply<Record> reply) {
        Request("POST", std::move(call), std::move(reply));
    }
    template <class Record>
    static void StartDeleteRequest(Call call, Reply<Record> reply) {
        Request("DELETE", std::move(call), std::move(reply));
    }

    // Both storage functions move a file of the data folder to or from an address that carries its own permission.
    struct Outcome {
        engine::Owner owner = {};
        std::function<void()> onSuccess = {};
        std::function<void(const std::string& message)> onFail = {};
    };
    static void PutToStorage(std::string url, const std::string& fileName, Outcome outcome);
    static void GetFromStorage(std::string url, std::string newFileName, Outcome outcome);

    // --- Called by nobody today

    template <class Record>
    static void StartPutRequest(Call call, Reply<Record> reply) {
        Request("PUT", std::move(call), std::move(reply));
    }

private:
    // Reads a reply, and answers a function that passes the record on. Reading and passing on are apart because only a
    // throw while reading means that the reply is bad.
    using Reader = std::function<std::function<void()>(const std::optional<engine::Json>&)>;
    static void Exchange(std::string method, Call call, Reader read, Reply<engine::Json> failure);

    template <class Record>
    static Record Read(const engine::Json& json) {
        if constexpr (std::is_same_v<Record, engine::Json>) return json;
        else if constexpr (std::is_same_v<Record, double>) return json.Number();
        else if constexpr (std::is_same_v<Record, std::string>) return json.Text();
        else return Record::FromJson(json);
    }

    template <class Record>
    static void Request(std::string method, Call call, Reply<Record> reply) {
        auto read = [onSuccess = std::move(reply.onSuccess)](const std::optional<engine::Json>& json) {
            return std::bind_front(onSuccess, json ? std::optional(Read<Record>(*json)) : std::nullopt);
        };
        Exchange(std::move(method), std::move(call), read, {reply.owner, {}, reply.onFail, reply.onFailDetailed});
    }
};

// The addresses of the services of live events. Each is empty while the setting with its host is empty.
namespace Global {
std::string api_url();         // "live_api_host"
std::string websocket_url();   // "live_websocket_host"
}   // namespace Global

}   // namespace game::Server
