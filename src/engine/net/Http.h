#pragma once

#include "engine/base/Time.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string method = "GET";
    std::string url;
    HttpHeaders headers;
    std::string body;

    Duration timeLimit = 10_s;    // for the whole exchange
    Duration stallLimit = 30_s;   // without a byte in either direction
    size_t maxReplyBytes = 1 << 20;
};

enum class RequestResult : uint8_t {
    InProgress,
    Success,
    ConnectionError,       // there was no whole answer in time
    ProtocolError,         // the status is 300 or above
    DataProcessingError,   // the reply is larger than allowed
};

struct HttpResponse {
    RequestResult result = RequestResult::InProgress;
    int64_t status = 0;
    std::string body;
    std::string error;   // what went wrong, without address or reply
};

// One request on its way, in the background; the request is given up when the object is destroyed. Certificates are
// checked, and without TLS only this machine is reached. A redirect to another host takes neither headers nor body
// along.
class HttpExchange {
public:
    explicit HttpExchange(HttpRequest request);
    HttpExchange(const HttpExchange&) = delete;
    ~HttpExchange();

    // To be asked once a frame: the call also checks the time limits, by the engine's real time.
    bool IsDone();
    const HttpResponse& Response() const { return response; }

    static int UnderWay();   // how many exchanges are on their way

    struct Transfer;

private:
    void GiveUp();

    std::shared_ptr<Transfer> transfer;   // null once the exchange is done
    HttpResponse response;
    double deadline, stallSeconds, lastProgressAt;
    int64_t lastProgress = 0;
};

}   // namespace engine
